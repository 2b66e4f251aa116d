// Writes the application's icons into assets/icons: `node scripts/icons.mjs`, after a change of the tables below.
// The icons are committed, so nothing runs this at build time.
//
// Most are files of @material-symbols/svg-400 under the name that the application uses; a few are put together from
// several of them. All are drawn in black (the application colours them), except those whose name says a colour.
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

/**
 * Resolving package.json finds the package wherever Node would look for it. ES modules have no
 * `require` of their own, hence createRequire.
 */
const source = join(dirname(createRequire(import.meta.url).resolve('@material-symbols/svg-400/package.json')), 'rounded');
/**
 * Starts from the place of this script, so the folder from which it is called doesn't matter.
 */
const target = join(dirname(fileURLToPath(import.meta.url)), '../assets/icons');

/**
 * These colours are written into the files. Drawings without a fill are black, the default of SVG.
 */
const BLUE = '#0f70b7';
const ORANGE = '#ee751a';
const RED = '#d32f2f';
const GREY = '#51606b';

/** Icons that carry the same name in both places. */
const same = `
  accessible account_tree add add_circle align_vertical_bottom align_vertical_center align_vertical_top api arrow_back
  arrow_forward assignment_turned_in attachment audio_file autorenew border_style brush calculate calendar_clock cancel
  captive_portal category check check_box check_box_outline_blank check_circle chevron_left chevron_right circle close
  code content_copy content_cut content_paste create_new_folder credit_card crop dangerous database delete delete_forever
  delete_sweep devices draft drag_handle drive_folder_upload edit edit_square error face first_page fit_screen
  fluid folder folder_open folder_shared fullscreen gesture grid_3x3 group group_add groups home image image_arrow_up
  indeterminate_check_box info ink_eraser integration_instructions key label last_page link link_off lock lock_clock lock_open logout manage_history
  merge mic more_horiz move new_label password perm_media place_item preview public qr_code question_mark
  quiz redo refresh remove reorder repeat replay restore_from_trash rotate_left rotate_right route save schedule school
  search select_check_box send settings shift smart_display sort square stadia_controller storefront swap_horiz table_rows task_alt text_to_speech undo universal_local upload upload_file variable_add
  variable_insert video_file view_column visibility visibility_off voice_over_off volume_off volume_up warning wb_sunny
  web_asset weight widgets
`;

/** Our name: the name in the icon set. */
const renamed = {
  bolt: 'bolt-fill',
  arrow_down: 'arrow_downward',
  arrow_up: 'arrow_upward',
  'arrow-bracket-in': 'login',
  'arrow-bracket-out': 'logout',
  audio: 'music_note',
  auto: 'hdr_auto',
  avatar: 'account_circle',
  blur: 'blur_on',
  boxed_columns: 'view_column',
  boxed_rows: 'table_rows',
  calendar: 'calendar_month',
  cancel_circle: 'cancel',
  captive_portal_konva: 'captive_portal',
  chart_bar: 'bar_chart',
  chart_bar_disabled: 'bar_chart_off',
  check_konva: 'check',
  'chevron-down': 'keyboard_arrow_down',
  'chevron-up': 'keyboard_arrow_up',
  code_konva: 'code',
  cog: 'settings',
  'color-palette': 'palette',
  copy: 'content_copy',
  create_from_template: 'dashboard_customize',
  deselectAll: 'deselect',
  desktop: 'desktop_windows',
  edit_square_konva: 'edit_square',
  email: 'mail',
  enumerate: 'format_list_numbered',
  eye: 'visibility',
  face_censored: 'domino_mask',
  favorite_marked: 'star-fill',
  favorite_outline: 'star',
  file_download: 'download',
  file_upload: 'upload',
  filter: 'filter_alt',
  generic_file: 'draft',
  grid: 'grid_view',
  grid_4: 'window',
  grid_6: 'view_module',
  hamburger: 'menu',
  hand: 'pan_tool',
  highlight_alt: 'ink_selection',
  image_cam_add: 'add_a_photo',
  image_filter: 'filter_vintage',
  link_add: 'add_link',
  list_check: 'checklist',
  measure: 'straighten',
  media_pool_pdf_file: 'picture_as_pdf',
  music_add: 'music_note_add',
  navigate_before: 'chevron_left',
  navigate_next: 'chevron_right',
  ocr: 'document_scanner',
  page_content: 'article',
  panel: 'call_to_action',
  password_reset: 'lock_reset',
  paste_template: 'content_paste_go',
  pdf: 'picture_as_pdf',
  picture: 'image',
  pixelized: 'background_grid_small',
  pause: 'pause-fill',
  play: 'play_arrow-fill',
  policy_management: 'shield_person',
  poll: 'ballot',
  progress: 'progress_activity',
  pulse: 'ecg',
  reset_all: 'restart_alt',
  restore: 'history',
  selectAll: 'select_all',
  send_mail: 'forward_to_inbox',
  shape: 'shapes',
  skip_next: 'skip_next-fill',
  skip_previous: 'skip_previous-fill',
  stadia_controller_konva: 'stadia_controller',
  stop: 'stop-fill',
  tagesschau: 'newspaper',
  text: 'title',
  thumbtack: 'keep',
  'thumbtack-slash': 'keep_off',
  transcribe: 'text_to_speech',
  user: 'person',
  users: 'group',
  video: 'movie',
  video_cam: 'videocam',
  video_pause_circle: 'pause_circle',
  video_play_circle: 'play_circle',
  voice_over: 'record_voice_over',
};

/** The drawing of an icon of the set, as the path data of its only element. */
function drawing(name) {
  // A suffix such as "-fill" belongs to the file name, so the tables can ask for the filled
  // variant directly. A name that the set lacks throws here.
  const svg = readFileSync(join(source, `${name}.svg`), 'utf8');
  // Matches only paths that have `d` as their single attribute, which is all that gets carried
  // over.
  const paths = [...svg.matchAll(/<path d="([^"]+)"\/>/g)];
  // With none or several paths, part of the drawing would be lost silently. As all drawings are
  // read before the target folder is emptied, throwing here leaves the existing icons untouched.
  if (paths.length !== 1) throw new Error(`${name}: expected one path`);
  return paths[0][1];
}

/**
 * `attributes` is put directly before `d=`, so it has to end with a space unless it is empty.
 */
const path = (name, attributes = '') => `<path ${attributes}d="${drawing(name)}"/>`;
/**
 * The trailing space separates the fill from the `d` that follows.
 */
const coloured = (name, colour) => path(name, `fill="${colour}" `);

/** Scales a drawing so that its corner (fromX, fromY) comes to lie on (toX, toY). */
function placed(name, scale, [fromX, fromY], [toX, toY], bold = 0) {
  // SVG scales first and moves afterwards, so the move has to make up for the scaled corner. For a
  // badge with scale 0.46, from (800, -160) to (920, -40), x is 920 - 368 = 552 and y is -40 +
  // 73.6, rounded to 34. The badge's point 800 then lies at 552 + 368 = 920.
  const move = `translate(${Math.round(toX - fromX * scale)} ${Math.round(toY - fromY * scale)}) scale(${scale})`;
  // A stroke around the shape makes up for lines that become thin when scaled down. It is scaled
  // as well: 60 on a badge of scale 0.46 ends up 27.6 wide, half of it outside the shape.
  const stroke = bold ? `stroke="currentColor" stroke-width="${bold}" ` : '';
  return path(name, `${stroke}transform="${move}" `);
}

/** An icon with a small one at its lower right. */
const badged = (name, badge) => placed(name, 0.72, [120, -840], [60, -900]) + placed(badge, 0.46, [800, -160], [920, -40], 60);

/** An icon in a frame, for the boxes that hold a content. */
const boxed = (name) => path('check_box_outline_blank') + placed(name, 0.62, [480, -480], [480, -480], 30);

/** Letters as lines on a field of 4 by 6. */
const letters = {
  4: 'M3 6V0L0 4h4',
  B: 'M0 0h2.5a1.5 1.5 0 0 1 0 3H0h2.5a1.5 1.5 0 0 1 0 3H0z',
  E: 'M4 0H0v6h4M0 3h3',
  K: 'M0 0v6M4 0 0 3.5M1.5 2.5 4 6',
  M: 'M0 6V0l2 3 2-3v6',
  O: 'M2 0h0a2 2 0 0 1 2 2v2a2 2 0 0 1-4 0V2a2 2 0 0 1 2-2z',
  P: 'M0 6V0h2.5a1.75 1.75 0 0 1 0 3.5H0',
  V: 'M0 0l2 6 2-6',
  W: 'M0 0l1 6 1-4 1 4 1-6',
  X: 'M0 0l4 6M4 0 0 6',
};

/**
 * Draws text centred on a point; every character needs an entry in `letters`, which has only those
 * used below.
 */
function lettering(text, height, centreX, centreY, colour) {
  // The letters are 6 units high, so a height of 270 gives a scale of 45.
  const scale = height / 6;
  // Each letter takes 4 units and a gap of 1.6, and the last has no gap. "MKV" at height 200 is (3
  // * 5.6 - 1.6) * 33.33 = 507 wide, so around 480 it starts at 227.
  const left = centreX - ((text.length * 5.6 - 1.6) * scale) / 2;
  const lines = [...text].map(
    (letter, index) =>
      `<path transform="translate(${Math.round(left + index * 5.6 * scale)} ${Math.round(centreY - height / 2)}) scale(${scale.toFixed(1)})" d="${letters[letter]}"/>`,
  );
  // The width of the line is in units of the letters and grows with their scale: at 45 it becomes
  // 49.5. The ends and corners are round.
  return `<g fill="none" stroke="${colour}" stroke-width="1.1" stroke-linecap="round" stroke-linejoin="round">${lines.join('')}</g>`;
}

/**
 * At height 270 around -330 the letter reaches from -465 to -195, in the lower half of the sheet.
 */
const document = (letter) => path('draft') + lettering(letter, 270, 480, -330, 'currentColor');
/**
 * The triangle ends at -530 and the letters begin at -420, so they don't touch. Four letters such
 * as "WEBM" are 693 wide and still fit into the box of 840.
 */
const video = (extension, colour) =>
  `<rect x="60" y="-820" width="840" height="680" rx="90" fill="${colour}"/>` +
  '<path fill="#fff" d="M400-750v220l180-110z"/>' +
  lettering(extension, 200, 480, -320, '#fff');

/**
 * Each value is the inside of an SVG as a string; the element around it is added when the files
 * are written. The names become file names.
 */
const composed = {
  bookmark_red: coloured('bookmark-fill', RED),
  boxed_audio: boxed('volume_up'),
  boxed_picture: boxed('landscape'),
  boxed_video: boxed('play_arrow'),
  cutout_image: badged('image', 'content_cut'),
  docx: document('W'),
  edit_dadez_blue: coloured('edit', BLUE),
  edit_dadez_orange: coloured('edit', ORANGE),
  grid_add: badged('grid_view', 'add'),
  grid_delete: badged('grid_view', 'close'),
  grid_edit: badged('grid_view', 'edit'),
  image_settings: badged('image', 'settings'),
  inheritedGroup: badged('group', 'arrow_downward'),
  inheritedRule: badged('person', 'arrow_downward'),
  // Drawn large: black would be all that one sees.
  media_pool_audio_file: coloured('audio_file', GREY),
  media_pool_document_file: coloured('description', GREY),
  media_pool_folder: coloured('folder-fill', BLUE),
  media_pool_picture_file: coloured('image', GREY),
  media_pool_video_file: coloured('video_file', GREY),
  mic_red: coloured('mic', RED),
  music_settings: badged('music_note', 'settings'),
  // A tree whose top is only hinted at: the rule holds for what lies below.
  only_children:
    '<path d="M180-860h600v80H180zM440-780h80v110h-80zM200-670h560v70H200zM200-620h70v120h-70zM690-620h70v120h-70z" opacity=".4"/>' +
    '<rect x="80" y="-510" width="310" height="390" rx="50"/><rect x="570" y="-510" width="310" height="390" rx="50"/>',
  page_content_add: badged('article', 'add'),
  page_content_delete: badged('article', 'close'),
  page_content_edit: badged('article', 'edit'),
  panel_add: badged('call_to_action', 'add'),
  panel_delete: badged('call_to_action', 'close'),
  panel_edit: badged('call_to_action', 'edit'),
  pdf_colored: coloured('picture_as_pdf', RED),
  personal_recycle_bin: badged('delete', 'person'),
  pptx: document('P'),
  public_recycle_bin: badged('delete', 'public'),
  video_cam_red: coloured('videocam', RED),
  video_mkv_colored: video('MKV', '#22702a'),
  video_mov_colored: video('MOV', '#6b3fa0'),
  video_mp4_colored: video('MP4', BLUE),
  video_webm_colored: video('WEBM', '#8a4b00'),
  video_wmv_colored: video('WMV', '#00696b'),
  xlsx: document('X'),
  yt: `<rect x="60" y="-780" width="840" height="600" rx="140" fill="${RED}"/><path fill="#fff" d="M390-630v300l260-150z"/>`,
};

/**
 * Maps each file name to its content. Should a name occur in several tables, the later one wins:
 * `composed` over `renamed` over `same`. Without trim, the line breaks around `same` would give
 * empty names, and reading ".svg" would fail.
 */
const icons = {
  ...Object.fromEntries(
    same
      .trim()
      .split(/\s+/)
      .map((name) => [name, path(name)]),
  ),
  ...Object.fromEntries(Object.entries(renamed).map(([name, original]) => [name, path(original)])),
  ...composed,
};

// Emptying the folder removes icons whose names have left the tables. It also removes whatever was
// put there by hand, so each icon has to come from a table. With `force`, a folder that doesn't
// exist yet is no error.
rmSync(target, { recursive: true, force: true });
mkdirSync(target, { recursive: true });
for (const [name, content] of Object.entries(icons)) {
  // The view box runs from -960 to 0 in height, which is why the y coordinates above are negative:
  // -960 is the top edge and 0 the bottom. The drawings fill a field of 960, shown at 48 pixels
  // unless the page sets another size.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="48" height="48" viewBox="0 -960 960 960">${content}</svg>\n`;
  writeFileSync(join(target, `${name}.svg`), svg);
}
// Counts names after merging, so one that occurs in two tables counts once.
console.log(`${Object.keys(icons).length} icons written to assets/icons`);
