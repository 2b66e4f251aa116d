export enum ConfirmDialogResult {
  ACCEPT,
  REJECT,
  /** Only of questions with three answers: nothing of the whole operation is done. */
  CANCEL,
}
