/**
 * Dialogs that one staff room opens for another, though the rooms don't know each other. Each is loaded when it is opened:
 * `dialogs.open(roomDialogs.linkSurvey, { header: … })`.
 */
export const roomDialogs = {
  /** Gives the survey that stands on a page, and its name there. */
  linkSurvey: () => import('../surveys/linking/link-survey-dialog.component').then((m) => m.LinkSurveyDialogComponent),
  /** Gives the sign-in list that stands on a page, and its name there. */
  pickList: () => import('../lists/page-content/list-dialog.component').then((m) => m.ListDialogComponent),
};
