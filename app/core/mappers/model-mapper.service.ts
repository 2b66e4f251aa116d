/*
 * Names the model type that each kind of answer is to become. The answers come in as `unknown`, so
 * the compiler knows nothing of their shape and a caller gets no hint when it passes the wrong
 * one. A call throws at once, before anything is returned, so callers can't rely on a value.
 */
import { Injectable } from '@angular/core';
import type { Grid } from '../../model/board/grid';
import type { NameTreeNode } from '../../model/board/name-tree-node';
import type { Panel } from '../../model/board/panel';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import type { Favorite } from '../../model/favorites/favorite';
import type { PolicyRule } from '../../model/users/policy-rule';

/** Only the signatures so far. */
@Injectable({ providedIn: 'root' })
export class ModelMapperService {
  fromGridResponse(_answer: unknown): Grid {
    throw new Error('Not built yet');
  }

  fromPanelResponse(_answer: unknown): Panel {
    throw new Error('Not built yet');
  }

  fromContentDescriptorResponse(_answer: unknown): PanelContentDescriptor {
    throw new Error('Not built yet');
  }

  fromNameTreeResponse(_answer: unknown): NameTreeNode {
    throw new Error('Not built yet');
  }

  fromFavoriteResponse(_answer: unknown): Favorite {
    throw new Error('Not built yet');
  }

  fromRuleResponse(_answer: unknown): PolicyRule {
    throw new Error('Not built yet');
  }
}
