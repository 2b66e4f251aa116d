/** Keys whose file is named like the key, with "_" for "-". */
const regular = `
  add add-circle sort api arrow-up arrow-down align-vertical-bottom align-vertical-center align-vertical-top
  arrow-back arrow-forward assignment-turned-in save audio audio-file autorenew auto avatar blur border-style
  boxed-audio boxed-video boxed-picture brush calculate captive-portal category chart-bar chart-bar-disabled
  check check-box check-box-outline-blank check-circle chevron-left chevron-right close code cog content-copy
  content-cut content-paste create-from-template create-new-folder crop delete delete-sweep delete-forever
  school draft dangerous desktop devices drag-handle drive-folder-upload edit edit-dadez-blue edit-dadez-orange
  edit-square email enumerate face face-censored favorite-outline favorite-marked file-download filter fluid
  folder folder-open folder-shared upload file-upload first-page gesture grid-add grid-4 grid-6 shape
  grid-delete group-add groups group grid hamburger home highlight-alt indeterminate-check-box info
  integration-instructions label last-page link-add link link-off logout lock-clock manage-history measure
  media-pool-audio-file media-pool-document-file media-pool-folder media-pool-picture-file media-pool-video-file
  media-pool-pdf-file merge mic mic-red more-horiz move music-add music-settings navigate-before navigate-next
  new-label page-content-add page-content-delete page-content-edit page-content panel-add panel-delete
  panel-edit password password-reset perm-media pixelized policy-management pause credit-card panel pdf-colored
  pdf personal-recycle-bin picture place-item play public pulse public-recycle-bin list-check qr-code question-mark
  quiz refresh remove reorder replay restore restore-from-trash rotate-left rotate-right route send-mail preview
  schedule select-check-box settings shift smart-display square storefront stop swap-horiz table-rows tagesschau
  task-alt text text-to-speech transcribe undo user upload-file users variable-add variable-insert video
  video-file view-column visibility visibility-off voice-over voice-over-off video-cam video-cam-red
  image-cam-add image-filter image-settings video-play-circle video-pause-circle volume-off warning volume-up
  key reset-all redo weight search cancel attachment docx pptx xlsx generic-file universal-local web-asset
  stadia-controller selectAll deselectAll calendar fullscreen repeat image-arrow-up ocr copy eye cutout-image yt
  boxed-rows boxed-columns wb-sunny widgets paste-template bolt database lock lock-open send
`;

/** Key: file, for all others. */
const irregular: Record<string, string> = {
  'group-avatar': 'grid_edit',
  position: 'grid_3x3',
  survey: 'poll',
  thumbtrack: 'thumbtack',
  'thumbtrack-slash': 'thumbtack-slash',
  'chevron-up': 'chevron-up',
  'chevron-down': 'chevron-down',
  'inherited-rule': 'inheritedRule',
  'inherited-group': 'inheritedGroup',
  'inheritance-self-and-children': 'account_tree',
  'inheritance-only-children': 'only_children',
  'color-palette': 'color-palette',
  'arrow-in': 'arrow-bracket-in',
  'arrow-out': 'arrow-bracket-out',
};

/** The file in assets/icons (without ".svg") that each class `custom-icon-<key>` shows. */
export function iconFilesByKey(): Record<string, string> {
  // The text starts and ends with a line break, so without trim the first and last keys would be
  // empty and would make a rule for the bare class "custom-icon-". A run of blanks and line breaks
  // counts as one separator, so keys may stand on any line in any order. A key listed twice ends
  // up as one entry, because the object built from the pairs holds each key once.
  const keys = regular.trim().split(/\s+/);
  // replaceAll changes each hyphen: "align-vertical-top" becomes "align_vertical_top", where
  // replace would stop after the first. Keys without a hyphen, such as "home" or "selectAll", name
  // their file unchanged, capitals included. The irregular entries are spread last, so they win
  // over a regular key of the same name. That table is also the place for files that keep their
  // hyphen: by the rule "chevron-up" would look for "chevron_up", but its entry leads to
  // "chevron-up". Each call builds a new object, so a caller that changes it doesn't affect the
  // next.
  return { ...Object.fromEntries(keys.map((key) => [key, key.replaceAll('-', '_')])), ...irregular };
}
