import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';

/** Each of these rooms belongs to staff. They don't know each other; what several need lies below them, in `editing`. */
const rooms = ['editor', 'board-editor', 'media-pool', 'users', 'calendars', 'lists', 'surveys', 'learning-paths', 'templates', 'admin'];
/** Editors of pages and of tasks draw on it; players do without. */
const staffScreens = ['canvas', 'editing', ...rooms];
const contents = ['tasks', 'widgets', 'content-display'];
const players = ['grid', 'page', 'calendar-view', 'learning'];
/** What pages show can also be shown elsewhere: it knows how to describe itself to a page, and nothing else of it. */
const innardsOfPages = 'content-display(?!/cell-kinds)';
/** Who may know whom: each folder of the application lists the folders it must not import from. */
const layers = {
  model: ['core', 'shell', 'staff-kit', 'audio', 'interaction', ...contents, ...players, ...staffScreens],
  core: ['shell', 'staff-kit', 'audio', 'interaction', ...contents, ...players, ...staffScreens],
  audio: ['interaction', ...contents, ...players, ...staffScreens],
  shell: ['interaction', ...contents, ...players, ...staffScreens],
  'staff-kit': ['interaction', ...contents, ...players, ...staffScreens],
  interaction: [...contents, ...players, ...staffScreens],
  'content-display': [...players, ...staffScreens],
  tasks: [innardsOfPages, ...players, ...staffScreens],
  widgets: [innardsOfPages, ...players, ...staffScreens],
  grid: ['page', 'calendar-view', 'learning', ...staffScreens],
  page: ['grid', 'calendar-view', 'learning', ...staffScreens],
  'calendar-view': ['page', 'learning', ...staffScreens],
  learning: ['page', 'calendar-view', ...staffScreens],
  // Widgets can't be drawn there; they are described.
  canvas: ['widgets(?!/shared)', 'tasks', 'content-display', ...players, 'editing', ...rooms],
  editing: rooms,
  ...Object.fromEntries(rooms.map((room) => [room, rooms.filter((other) => other !== room)])),
};

/**
 * What the oldest browsers that the build supports don't know yet: Safari 16.4 (many iPads stay at iPadOS 16), Firefox 112,
 * Chrome and Edge 111. `app/older-browsers.ts` adds some more functions, which can be used.
 */
const newerFunctions = [
  { object: 'Response', property: 'json' },
  { object: 'URL', property: 'parse' },
  ...[
    'caretPositionFromPoint',
    'computedStyleMap',
    'cookieStore',
    'currentCSSZoom',
    'devicePixelContentBoxSize',
    'getCoalescedEvents',
    'getComposedRanges',
    'getHTML',
    'getPredictedEvents',
    'getSetCookie',
    'hidePopover',
    'parseHTMLUnsafe',
    'requestClose',
    'requestVideoFrameCallback',
    'setHTMLUnsafe',
    'setSinkId',
    'showPopover',
    'startViewTransition',
    'togglePopover',
    'wakeLock',
  ].map((property) => ({ property })),
];
const tooNew = 'Older browsers lack it: do without, or add it to app/older-browsers.ts.';

export default tseslint.config(
  { ignores: ['dist/', '.angular/', 'node_modules/', 'playwright-report/', 'test-results/', 'assets/', '.data/'] },
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended],
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@typescript-eslint/no-unused-private-class-members': 'error',
      eqeqeq: ['error', 'always', { null: 'ignore' }],
    },
  },
  {
    files: ['app/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/component-selector': [
        'error',
        { type: 'element', prefix: ['frontend', 'widget', 'learningpath', 'dadez-ui', 'ui', 'app'], style: 'kebab-case' },
      ],
      '@angular-eslint/directive-selector': 'off',
      '@angular-eslint/no-output-native': 'off',
      '@angular-eslint/prefer-on-push-component-change-detection': 'off',
    },
  },
  {
    files: ['app/**/*.spec.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        ...[
          'AssignmentExpression > MemberExpression.left > Identifier.object[name=/^(navigator|window|globalThis|URL|console)$/]',
          'AssignmentExpression > MemberExpression.left > MemberExpression.object[property.name="prototype"]',
          'CallExpression[callee.object.name="Object"][callee.property.name="assign"] > Identifier.arguments:first-child[name=/^(navigator|window|globalThis|URL|console)$/]',
        ].map((selector) => ({ selector, message: 'Other tests would meet it, too: use replaceMembers or vi.stubGlobal.' })),
      ],
    },
  },
  {
    files: ['app/**/*.ts'],
    // These two ask first whether it is there.
    ignores: ['**/*.spec.ts', 'app/shell/toast/toast.component.ts', 'app/shell/theme/kit-rehearsal.component.ts'],
    rules: {
      'no-restricted-globals': ['error', ...['requestIdleCallback', 'cancelIdleCallback'].map((name) => ({ name, message: tooNew }))],
      'no-restricted-properties': ['error', ...newerFunctions.map((each) => ({ ...each, message: tooNew }))],
    },
  },
  {
    files: ['app/**/*.html', 'backend/sites/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
    rules: {
      // A label around these belongs to the field inside.
      '@angular-eslint/template/label-has-associated-control': [
        'error',
        { controlComponents: ['p-checkbox', 'p-datepicker', 'p-radiobutton', 'p-select'] },
      ],
    },
  },
  // One rule for each depth, so that app/core/tasks isn't taken for app/tasks.
  ...Object.entries(layers).flatMap(([folder, strangers]) =>
    ['', '*/', '*/*/', '*/*/*/'].map((subfolders, depth) => ({
      files: [`app/${folder}/${subfolders}*.ts`],
      // The list names the dialogs that a room opens for another; each loads on demand.
      ignores: ['**/*.spec.ts', 'app/editing/room-dialogs.ts'],
      rules: {
        'no-restricted-imports': [
          'error',
          {
            patterns: strangers.map((stranger) => ({
              regex: `^(\\.\\./){${depth + 1}}${stranger}/`,
              message: `app/${folder} must not know app/${stranger}.`,
            })),
          },
        ],
      },
    })),
  ),
);
