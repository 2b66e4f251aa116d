/** Entries of the tab's session storage. */
export const SessionKeys = {
  /** How this tab logged in, a `LoginType`. */
  LoginType: 'login_type',
  QrUser: 'qr_user',
  QrKey: 'qr_key',
  QrIv: 'qr_iv',
  QrUserGuid: 'qr_user_guid',
  /** The card's owner has gone, and is logged out once his answers have arrived. */
  QrLeaving: 'qr_leaving',
  /** The board that the side navigation leads back to. */
  GridId: 'GridId',
  /** The boards passed through on the way to a staff screen whose address doesn't name them. */
  WayBack: 'WayBack',
  /** The area in which somebody is, a `NavigationOrigin`. */
  Area: 'Area',
  /** The board that was created just now and never saved: cancelling its editor takes it away again. */
  NewGridId: 'NewGridId',
  /** Panels that were created just now and never saved: cancelling their editor takes them away again. */
  NewPanelIds: 'NewPanelIds',
  /** What a screen was told beside its address, on the way over the login. */
  StateBeforeLogin: 'StateBeforeLogin',
  /** The board for whose missing colour template everything was loaded anew. */
  GridWithoutTemplate: 'GridWithoutTemplate',
  /** Where a participant is on a learning path, and how he got there. */
  LearningPathWay: 'learning_path_way',
} as const;

export enum LoginType {
  QrCode = 'qr-code',
  Keycloak = 'kc',
}
