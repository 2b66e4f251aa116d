/*
 * Gives callers one injectable place that builds the bodies for creating records. A model goes
 * unchanged to a mapper function of the model layer, whose result is returned as it is. Nothing is
 * kept between calls, so their order does not matter.
 */
import { Injectable } from '@angular/core';
import type { Favorite } from '../../../model/favorites/favorite';
import { toFavoriteRequest } from '../../../model/mappers/favorite.mapper';
import { toPolicyRuleRequest } from '../../../model/mappers/policy-rule.mapper';
import type { FavoriteRequest } from '../../../model/mappers/records/favorite.record';
import type { PolicyRuleRequest } from '../../../model/mappers/records/policy-rule.record';
import type { UserCreateRequest } from '../../../model/mappers/records/user.record';
import { toUserCreateRequest } from '../../../model/mappers/user.mapper';
import type { PolicyRule } from '../../../model/users/policy-rule';
import type { UserDraft } from '../../../model/users/user-details';

/** Bodies of requests that create something. */
@Injectable({ providedIn: 'root' })
export class DtoMapperService {
  /**
   * The narrowed type lets a caller pass an object with just these two fields.
   */
  fromFavorite(favorite: Pick<Favorite, 'gridId' | 'name'>): FavoriteRequest {
    return toFavoriteRequest(favorite);
  }

  fromUser(user: UserDraft): UserCreateRequest {
    return toUserCreateRequest(user);
  }

  fromRule(rule: PolicyRule): PolicyRuleRequest {
    return toPolicyRuleRequest(rule);
  }
}
