/*
 * Turns objects of the model into plain records. A favorite is reduced to `gridId` and `name`, so
 * whatever else it carries stays out of the result.
 */
import { Injectable } from '@angular/core';
import type { Favorite } from '../../model/favorites/favorite';
import type { PolicyRuleRequest } from '../../model/mappers/records/policy-rule.record';
import type { PolicyRule } from '../../model/users/policy-rule';

/** Only the signatures so far. */
@Injectable({ providedIn: 'root' })
export class DtoMapperService {
  fromFavorite({ gridId, name }: Favorite): unknown {
    return { gridId, name };
  }

  fromRule(_rule: PolicyRule): PolicyRuleRequest {
    throw new Error('Not built yet');
  }
}
