/*
 * Builds the bodies of requests that change what is stored, by passing models or single values on
 * to the mapper functions of the model layer. It keeps no state and sends nothing itself; the
 * caller does that with the result.
 */
import { Injectable } from '@angular/core';
import type { GridDesign } from '../../../model/board/grid-design';
import type { PanelContentDescriptor } from '../../../model/board/panel-content-descriptor';
import { toContentDescriptorRequest } from '../../../model/mappers/content-descriptor.mapper';
import { toGridDesignRequest } from '../../../model/mappers/grid-design.mapper';
import { toPanelLinkRequest, toPanelNameRequest } from '../../../model/mappers/panel.mapper';
import type { ContentDescriptorRequest } from '../../../model/mappers/records/content-descriptor.record';
import type { GridDesignRequest } from '../../../model/mappers/records/grid-design.record';
import type { PanelLinkRequest, PanelNameRequest } from '../../../model/mappers/records/panel.record';
import type { UserUpdateRequest } from '../../../model/mappers/records/user.record';
import { toUserUpdateRequest } from '../../../model/mappers/user.mapper';
import type { UserDetails } from '../../../model/users/user-details';

/** Bodies of requests that change something. */
@Injectable({ providedIn: 'root' })
export class RequestMapperService {
  fromGridDesign(design: GridDesign): GridDesignRequest {
    return toGridDesignRequest(design);
  }

  /** Fails for a page that could not be read whole: it must not be saved. */
  fromContentDescriptor(descriptor: PanelContentDescriptor): ContentDescriptorRequest {
    return toContentDescriptorRequest(descriptor);
  }

  /**
   * A body with the name alone, so renaming a panel does not need the rest of it.
   */
  fromName(name: string): PanelNameRequest {
    return toPanelNameRequest(name);
  }

  /**
   * Without `panelAction` the mapper gets undefined for it.
   */
  fromLinkId(linkedPanelId: number, overridePanelContent: boolean, panelAction?: string): PanelLinkRequest {
    return toPanelLinkRequest(linkedPanelId, overridePanelContent, panelAction);
  }

  /** Removes a link, or makes the panel lead back or home. */
  fromUnlink(panelAction?: string): PanelLinkRequest {
    // Null in place of a panel's id means no link. The same mapper as in `fromLinkId` is used, so
    // setting and removing a link give bodies of one type.
    return toPanelLinkRequest(null, false, panelAction);
  }

  /**
   * Takes the details of an existing user; the body for a new one has another type and comes from
   * `DtoMapperService`.
   */
  fromUser(user: UserDetails): UserUpdateRequest {
    return toUserUpdateRequest(user);
  }
}
