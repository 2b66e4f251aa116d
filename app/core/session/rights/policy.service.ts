/*
 * Reads and writes policy rules over HTTP and turns the answers into the model's rules. The
 * current user's rules go through a cache, which a successful post or delete invalidates; the list
 * of all rules is requested without it.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';
import { fromPolicyRuleDtos } from '../../../model/mappers/policy-rule.mapper';
import type { PolicyRuleAnswer, PolicyRuleRequest } from '../../../model/mappers/records/policy-rule.record';
import type { PolicyRule } from '../../../model/users/policy-rule';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { ValueCache } from '../../platform/cache/value-cache';
import { CoreHttpService } from '../../platform/http/core-http.service';

/** The rules that allow or forbid, as the core service keeps them. */
@Injectable({ providedIn: 'root' })
export class PolicyService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly ownRules = new ValueCache<PolicyRule[]>(10);

  getAllRules(): Observable<PolicyRule[]> {
    return this.readRules('policies/rules');
  }

  getRulesForCurrentUser(): Observable<PolicyRule[]> {
    return this.ownRules.get(this.readRules('user/me/rules'));
  }

  postRule(request: PolicyRuleRequest): Observable<void> {
    // Invalidated before the caller gets its value, so a refresh that follows the write doesn't
    // meet the old rules. A failed request skips this step and leaves the cache as it was.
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

  /** Rules that can't be read are left out: without any, what they forbid would be allowed. */
  private readRules(path: string): Observable<PolicyRule[]> {
    return this.coreHttpService.get<PolicyRuleAnswer[]>(path).pipe(map(fromPolicyRuleDtos));
  }
}
