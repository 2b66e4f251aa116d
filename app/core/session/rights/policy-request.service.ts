import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { wireTargetTypes } from '../../../model/mappers/policy-rule.mapper';
import type { PolicyRuleRequest } from '../../../model/mappers/records/policy-rule.record';
import { Approval, type Inheritance, type PolicyTargetType, SubjectType } from '../../../model/options/policy-enums';
import type { PolicyRule, PolicyTarget, TargetType } from '../../../model/users/policy-rule';
import { PolicyActionTable, type PolicyActionValue } from '../../../model/users/policy-tables';
import { DtoMapperService } from '../../resources/mappers/dto-mapper.service';
import { PolicyHierarchyService } from './policy-hierarchy.service';
import { PolicyService } from './policy.service';
import type { RightsMarks, PolicyTableNode } from './rights-table-row';
import { isAbout, targets } from './rule-checks';

/** Writes what was changed in the rights editor back as rules: for each subject one that allows and one that forbids. */
@Injectable({ providedIn: 'root' })
export class PolicyRequestService {
  private readonly policyService = inject(PolicyService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly dtoMapper = inject(DtoMapperService);

  /** Replaces the rules of all rows' subjects on the target. Where that fails, the former rules are put back. */
  async buildRequests(
    rows: readonly PolicyTableNode[],
    rules: readonly PolicyRule[],
    target: PolicyTarget,
    icons: RightsMarks,
  ): Promise<void> {
    const former = rows.flatMap((row) => this.getRulesForSubject(row, rules, target)).filter(({ id }) => !!id);
    const deleted: PolicyRule[] = [];
    const unsaved = new Set(rows.map(({ data }) => data.id));
    try {
      await all(former.map((rule) => this.delete(rule).then(() => deleted.push(rule))));
      await all(
        rows.map(async (row) => {
          const requests = [true, false].map((isAllowing) => this.buildRequestForRule(row, target, icons, isAllowing));
          await all(requests.filter(({ actions }) => actions.length > 0).map((request) => this.post(request)));
          unsaved.delete(row.data.id);
        }),
      );
    } finally {
      // Without its forbidding rules the target would stand open to them.
      await this.putBack(deleted.filter((rule) => [...unsaved].some((id) => isAbout(rule, id))));
      this.policyHierarchyService.refreshRules().catch(() => undefined); // logged with the request
    }
  }

  /** Takes all rules of the subject off the target, or none when that fails. */
  async deleteRulesBySubjectId(subjectId: string, targetId: number, targetType: TargetType, rules: readonly PolicyRule[]): Promise<true> {
    const ofSubject = rules.filter((rule) => !!rule.id && isAbout(rule, subjectId) && targets(rule, targetId, targetType));
    const deleted: PolicyRule[] = [];
    try {
      await all(ofSubject.map((rule) => this.delete(rule).then(() => deleted.push(rule))));
    } catch (error) {
      await this.putBack(deleted);
      throw error;
    }
    return true;
  }

  /**
   * The rule no longer says anything about these actions. What else it says goes on; where that fails, all of it does.
   * @param instead what it says in place of that
   */
  async takeActionsOffRule(
    rule: PolicyRule,
    taken: readonly PolicyActionValue[],
    instead: readonly PolicyActionValue[] = [],
  ): Promise<void> {
    const request = this.dtoMapper.fromRule(rule);
    const actions = [...request.actions.filter((action) => !taken.includes(action)), ...instead];
    await this.delete(rule);
    if (!actions.length) return;
    try {
      await this.post({ ...request, actions });
    } catch (error) {
      await this.putBack([rule]);
      throw error;
    }
  }

  /** Somebody who only looks at boards, whether he accompanies learners or not. */
  isViewer({ roles }: { roles: readonly { name: string }[] }): boolean {
    const names = new Set(roles.map(({ name }) => name));
    return names.has('Betrachter') && (roles.length === 1 || (roles.length === 2 && names.has('Bildungsbegleiter')));
  }

  buildRequestForRule(row: PolicyTableNode, target: PolicyTarget, icons: RightsMarks, isAllowing: boolean): PolicyRuleRequest {
    return {
      actions: this.buildActions(row, icons, isAllowing),
      approval: this.getApprovalType(isAllowing),
      inheritance: this.getInheritanceType(row),
      targetType: this.mapTargetType(target.targetType),
      targetId: target.targetId,
      subjectId: row.data.id,
      subjectType: this.isUser(row) ? SubjectType.User : SubjectType.Group,
    };
  }

  /** The actions that the editor has marked as allowed, or as forbidden. */
  buildActions(row: PolicyTableNode, icons: RightsMarks, isAllowing: boolean): PolicyActionValue[] {
    const mark = isAllowing ? 'custom-icon-check' : 'custom-icon-cancel';
    return PolicyActionTable.map(({ value }) => value).filter((action) => icons[row.data.id]?.[action] === mark);
  }

  mapTargetType(targetType: TargetType): PolicyTargetType {
    return wireTargetTypes[targetType];
  }

  isUser(row: PolicyTableNode): boolean {
    return row.data.roles.length > 0;
  }

  getApprovalType(isAllowing: boolean): Approval {
    return isAllowing ? Approval.Allow : Approval.Deny;
  }

  getInheritanceType(row: PolicyTableNode): Inheritance {
    return row.data.ruleStatus.inheritRule;
  }

  doesRuleForSubjectExist(row: PolicyTableNode, rules: readonly PolicyRule[], target: PolicyTarget): boolean {
    return this.getRulesForSubject(row, rules, target).length > 0;
  }

  getRulesForSubject(row: PolicyTableNode, rules: readonly PolicyRule[], target: PolicyTarget): PolicyRule[] {
    return rules.filter((rule) => isAbout(rule, row.data.id) && targets(rule, target.targetId, target.targetType));
  }

  private delete(rule: PolicyRule): Promise<void> {
    return firstValueFrom(this.policyService.deleteRule(rule.id));
  }

  private post(request: PolicyRuleRequest): Promise<void> {
    return firstValueFrom(this.policyService.postRule(request));
  }

  private async putBack(rules: readonly PolicyRule[]): Promise<void> {
    await all(rules.map((rule) => this.post(this.dtoMapper.fromRule(rule)))).catch((error: unknown) =>
      console.error('Rules could not be put back:', error),
    );
  }
}

/** Waits for every one, also when some fail, so that nothing happens behind the caller's back; then fails like the first. */
async function all(work: Promise<unknown>[]): Promise<void> {
  const failure = (await Promise.allSettled(work)).find(({ status }) => status === 'rejected');
  if (failure) throw (failure as PromiseRejectedResult).reason;
}
