/*
 * Puts single values into the plain objects that requests carry.
 */
import { Injectable } from '@angular/core';
import type { GridDesign } from '../../model/board/grid-design';

/** Only the signatures so far. */
@Injectable({ providedIn: 'root' })
export class RequestMapperService {
  fromGridDesign(_design: GridDesign): unknown {
    throw new Error('Not built yet');
  }

  fromName(name: string): unknown {
    return { name };
  }

  fromLinkId(linkedPanelId: number, overridePanelContent: boolean, panelAction: string | undefined): unknown {
    return { linkedPanelId, overridePanelContent, panelAction };
  }

  /**
   * Has the same shape as the result of `fromLinkId`, but with `linkedPanelId` null and no
   * override, so that one receiver can read both.
   */
  fromUnlink(panelAction: string | undefined): unknown {
    return { linkedPanelId: null, overridePanelContent: false, panelAction };
  }
}
