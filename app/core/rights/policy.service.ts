import { Injectable, inject } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';
import { readEach } from '../../model/mappers/reading';
import type { PolicyRuleRequest } from '../../model/mappers/records/policy-rule.record';
import { PolicyRule } from '../../model/users/policy-rule';
import { mapToVoid } from '../cache/map-to-void';
import { ValueCache } from '../cache/value-cache';
import { CoreHttpService } from '../http/core-http.service';
import { ModelMapperService } from '../mappers/model-mapper.service';

type RuleAnswer = Parameters<ModelMapperService['fromRuleResponse']>[0];

/** The rules that allow or forbid, as the core service keeps them. */
@Injectable({ providedIn: 'root' })
export class PolicyService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelMapper = inject(ModelMapperService);
  private readonly ownRules = new ValueCache<PolicyRule[]>(10);

  getAllRules(): Observable<PolicyRule[]> {
    return this.readRules('policies/rules');
  }

  getRulesForCurrentUser(): Observable<PolicyRule[]> {
    return this.ownRules.get(this.readRules('user/me/rules'));
  }

  postRule(request: PolicyRuleRequest): Observable<void> {
    return this.coreHttpService.postData('policies/rules', request).pipe(
      tap(() => this.ownRules.invalidate()),
      mapToVoid(),
    );
  }

  deleteRule(id: number): Observable<void> {
    return this.coreHttpService.delete(`policies/rules/${id}`).pipe(
      tap(() => this.ownRules.invalidate()),
      mapToVoid(),
    );
  }

  /**
   * A rule that can't be read (its target was deleted, say) is left out. Failing for it would leave the user without any
   * rules, and what they forbid would be allowed.
   */
  private readRules(path: string): Observable<PolicyRule[]> {
    return this.coreHttpService
      .get<RuleAnswer[]>(path)
      .pipe(map((answer) => readEach(answer, 'policy rules', (record) => this.readRule(record))));
  }

  private readRule(record: NonNullable<RuleAnswer>): PolicyRule {
    const rule = this.modelMapper.fromRuleResponse(record);
    // A newer service may know more than this application.
    if (!rule.approvalType || !rule.inheritanceType) throw new Error('Unknown approval or inheritance');
    const { id, actions, approvalType, inheritanceType, target, subject } = rule;
    return new PolicyRule(id, actions.filter(Boolean), approvalType, inheritanceType, target, subject);
  }
}
