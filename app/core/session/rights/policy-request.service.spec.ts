/*
 * Checks how rights editor marks become rule requests, and what is left in the store when saving
 * fails. An in-memory store stands in for the policy service, so the tests compare the rules that
 * remain after deletes, posts and putting back. The injected service and the store are made anew
 * for each test, and each test fills the store itself before it saves.
 */
import { TestBed } from '@angular/core/testing';
import { type Observable, defer, of, throwError } from 'rxjs';
import type { PolicyRuleRequest } from '../../../model/mappers/records/policy-rule.record';
import { Approval, Inheritance, SubjectType } from '../../../model/options/policy-enums';
import { PolicyRule, PolicySubject, PolicyTarget, TargetType } from '../../../model/users/policy-rule';
import { PolicyActionTable, PolicyApprovalTable, PolicyInheritanceTable } from '../../../model/users/policy-tables';
import { DtoMapperService } from '../../resources/mappers/dto-mapper.service';
import { PolicyHierarchyService } from './policy-hierarchy.service';
import { PolicyRequestService } from './policy-request.service';
import { PolicyService } from './policy.service';
import type { PolicyTableNode } from './rights-table-row';

const target = new PolicyTarget(7, TargetType.Panel, '');
const [deny] = PolicyApprovalTable;
const [self] = PolicyInheritanceTable;
const readAction = PolicyActionTable[1];

function forbidding(id: number, userId: string, on = target): PolicyRule {
  return new PolicyRule(id, [readAction], deny, self, on, new PolicySubject(userId, '', undefined, ''));
}

/**
 * Fills just the fields that the tested methods read, hence the cast. One role makes the row a
 * user; an empty list makes it a group.
 */
function row(id: string, roles = [{ name: 'Betrachter' }]): PolicyTableNode {
  return { data: { id, roles, groups: [], ruleStatus: { inheritRule: Inheritance.SelfAndChildren } } } as unknown as PolicyTableNode;
}

/** Keeps rules like the core service; refuses new ones for whom it is told to. */
class FakePolicies {
  rules: { id: number; subjectId?: string; approval: Approval }[] = [];
  refusedSubject = '';

  deleteRule(id: number): Observable<void> {
    // Deferred, so the list changes on subscription, as with a real request, and a throw inside
    // reaches the caller as an error of the observable.
    return defer(() => {
      if (id === 0) throw new Error('No rule 0');
      this.rules = this.rules.filter((rule) => rule.id !== id);
      return of(undefined);
    });
  }

  postRule({ subjectId, approval, actions }: PolicyRuleRequest): Observable<void> {
    return defer(() => {
      // Refuses only requests that include "Delete". Putting back goes through the mapper below,
      // which yields "Read", so it succeeds for the same subject.
      if (subjectId === this.refusedSubject && actions.includes('Delete')) return throwError(() => new Error('refused'));
      this.rules.push({ id: 100 + this.rules.length, subjectId, approval });
      return of(undefined);
    });
  }
}

describe('PolicyRequestService', () => {
  let policies: FakePolicies;
  let requests: PolicyRequestService;

  beforeEach(() => {
    policies = new FakePolicies();
    // The hierarchy stub has to return a promise, because `buildRequests` calls `catch` on the
    // result of `refreshRules`.
    TestBed.configureTestingModule({
      providers: [
        { provide: PolicyService, useValue: policies },
        { provide: PolicyHierarchyService, useValue: { refreshRules: () => Promise.resolve() } },
        {
          provide: DtoMapperService,
          useValue: { fromRule: (rule: PolicyRule) => ({ subjectId: rule.subject.userId, approval: Approval.Deny, actions: ['Read'] }) },
        },
      ],
    });
    requests = TestBed.inject(PolicyRequestService);
  });

  it('replaces the rules of each changed subject by one that allows and one that forbids', async () => {
    policies.rules = [1, 2, 3].map((id) => ({ id, approval: Approval.Deny }));
    const otherTarget = new PolicyTarget(7, TargetType.Calendar, '');
    // Rule 3 lies on another target and must survive. Rule 0 must be filtered out before deletion,
    // since the store throws for that id.
    const rules = [forbidding(1, 'anna'), forbidding(2, 'ben'), forbidding(3, 'anna', otherTarget), forbidding(0, 'anna')];
    const icons = { anna: { Read: 'custom-icon-check', Update: 'custom-icon-cancel', Delete: 'custom-icon-inherited-rule' } };
    await requests.buildRequests([row('anna'), row('ben')], rules, target, icons);
    // Rules 1 and 2 are gone. Anna gets one rule for "Read" and one for "Update"; the inherited
    // mark on "Delete" yields none. Ben has no marks, so nothing is posted for him.
    expect(policies.rules).toMatchObject([{ id: 3 }, { subjectId: 'anna', approval: 1 }, { subjectId: 'anna', approval: 0 }]);
    expect(requests.buildRequestForRule(row('anna'), target, icons, true)).toEqual({
      actions: ['Read'],
      approval: 1,
      inheritance: 1,
      targetType: 1,
      targetId: 7,
      subjectId: 'anna',
      subjectType: SubjectType.User,
    });
    expect(requests.buildRequestForRule(row('group', []), target, icons, true).subjectType).toBe(SubjectType.Group);
  });

  it('puts the former rules back where new ones are refused, and still fails', async () => {
    policies.rules = [
      { id: 1, subjectId: 'anna', approval: Approval.Deny },
      { id: 2, subjectId: 'ben', approval: Approval.Deny },
    ];
    policies.refusedSubject = 'anna';
    const icons = { anna: { Delete: 'custom-icon-cancel' }, ben: { Delete: 'custom-icon-check' } };
    // Not awaited here: the rejection is expected below. It arrives only after the putting back
    // has finished, so the store can be compared right after it.
    const saving = requests.buildRequests([row('anna'), row('ben')], [forbidding(1, 'anna'), forbidding(2, 'ben')], target, icons);
    await expect(saving).rejects.toThrow('refused');
    // Ben's new rule was accepted and stays, so his former one is not restored. Anna's comes last
    // because putting back starts once all posts have settled.
    expect(policies.rules).toMatchObject([
      { subjectId: 'ben', approval: Approval.Allow },
      { subjectId: 'anna', approval: Approval.Deny },
    ]);
  });

  it.each([
    [['Betrachter'], true],
    [['Bildungsbegleiter', 'Betrachter'], true],
    [['Bildungsbegleiter'], false],
    [['Betrachter', 'Bearbeiter'], false],
    [[], false],
  ])('tells by the roles %s who only looks', (names, isViewer) => {
    expect(requests.isViewer({ roles: names.map((name) => ({ name })) })).toBe(isViewer);
  });
});
