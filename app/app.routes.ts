/*
 * Maps addresses to screens, nearly all of them loaded on demand. Two builders make most routes:
 * `board` sets the login guard and an early start of the import, and `screen` adds the control
 * kit's theme and the question about unsaved changes before it hands over to `board`. When an
 * address matches, `canMatch` starts the import, then guards and resolvers run, and then the
 * router asks the same loader for the component. Options given to a builder replace its defaults
 * property by property, so a list of guards in a route is the whole list.
 */
import type { Type } from '@angular/core';
import type { Route, Routes } from '@angular/router';
import { GridComponent } from './grid/grid.component';
import { unsavedChangesGuard } from './core/dialogs/unsaved-changes';
import { kitThemeGuard } from './shell/theme/kit-theme';
import { homeBoardGuard } from './core/boards/home-board.guard';
import { AuthGuard } from './core/session/identity/auth.guard';
import { accessibilityResolver, gridPrefetch, settingsResolver } from './core/session/route-resolvers';
import { deviceConsoleGuard, forgetDevicePin } from './core/platform/terminal/device-console.guard';

/**
 * Loaders yield the component class itself, not the module, so each one ends by picking the class
 * from its module.
 */
type ScreenLoader = () => Promise<Type<unknown>>;

/**
 * The empty list replaces `AuthGuard`, because `board` spreads the options over its defaults.
 * Leaving `canActivate` out would keep the login. The early import stays, since `canMatch` isn't
 * touched.
 */
const forEverybody: Partial<Route> = { canActivate: [] };
/**
 * Resolvers finish before the screen is shown, and this result arrives as its input
 * `areSettingsLoaded`. Renaming the key means renaming that input in each screen whose route uses
 * it.
 */
const settings = { areSettingsLoaded: settingsResolver };
/**
 * Kept apart from `settings` because some routes need only one of them. A route has a single
 * `resolve` object, so those that need both spread them into one; the different keys keep them
 * from overwriting each other.
 */
const accessibility = { isAccessibilityLoaded: accessibilityResolver };

/**
 * Four routes share this loader and differ in their `data`: `panel/7/content/edit` gives
 * `pageMode` true and `isLearningUnit` false, while `learning-management/edit/7` gives the
 * reverse. The editor learns from these inputs what it is editing, so a new route to it has to set
 * both.
 */
const editor: ScreenLoader = () => import('./editor/screen/editor.component').then((m) => m.EditorComponent);
/**
 * Serves the address with and without a board. Without one, the screen has no `gridId` and its
 * route resolves no settings. The two are separate routes, so by the router's default the
 * component is created anew on the way from one to the other.
 */
const learningManagement: ScreenLoader = () =>
  import('./learning-paths/contents/learning-management.component').then((m) => m.LearningManagementComponent);
/**
 * Used for pages of a board, of a calendar view and of the preview in learning management; only
 * the first passes `isLearningUnit` as false. Going from one panel to the next within the same
 * route keeps the component by default and changes its inputs, so it can't rely on being created
 * once per panel.
 */
const pages: ScreenLoader = () => import('./page/panel-pages.component').then((m) => m.PanelPagesComponent);

/** Parameters and `data` reach a screen as inputs of the same name. */
export const AppRoutes: Routes = [
  // Nearly everybody starts with a board: it comes with the application, not after it.
  {
    path: 'menu/:gridId',
    component: GridComponent,
    canActivate: [AuthGuard],
    resolve: { isGridRequested: gridPrefetch, ...settings, ...accessibility },
  },
  board('menu', () => import('./grid/home.component').then((m) => m.DadezHomeComponent), {
    canActivate: [homeBoardGuard],
    canMatch: [],
    resolve: accessibility,
  }),
  board('menu/:gridId/:panelId', pages, { resolve: { ...settings, ...accessibility }, data: { isLearningUnit: false } }),
  screen('grid/:gridId/edit', () => import('./board-editor/grid-editor.component').then((m) => m.GridEditorComponent)),
  board('calendar-view/:calendarViewId/:gridId/:panelId', pages, {
    resolve: { ...settings, ...accessibility },
    data: { isLearningUnit: true },
  }),
  board(
    'calendar-view/:calendarViewId/:gridId',
    () => import('./calendar-view/calendar-view.component').then((m) => m.CalendarViewComponent),
    { resolve: { ...settings, ...accessibility } },
  ),
  screen('panel/:panelId/edit', editor, { data: { pageMode: false, isLearningUnit: false } }),
  screen('panel/:panelId/content/edit', editor, { data: { pageMode: true, isLearningUnit: false } }),
  screen('user-management', () => import('./users/user-management.component').then((m) => m.UserManagementComponent)),
  screen('calendar-management', () => import('./calendars/calendar-management.component').then((m) => m.CalendarManagementComponent)),
  screen('calendar-event-management/:calendarId', () =>
    import('./calendars/calendar-event-management.component').then((m) => m.CalendarEventManagementComponent),
  ),
  screen('learning-management', learningManagement),
  screen('learning-management/:gridId', learningManagement, { resolve: settings }),
  board('learning-management/preview/:panelId', pages, { resolve: { ...settings, ...accessibility }, data: { isLearningUnit: true } }),
  screen('learning-management/edit/:panelId', editor, { data: { pageMode: false, isLearningUnit: true } }),
  screen('learning-management/edit/:panelId/content', editor, { data: { pageMode: true, isLearningUnit: true } }),
  screen('system-management', () =>
    import('./admin/system-management/system-management.component').then((m) => m.SystemManagementComponent),
  ),
  screen('grid/:gridId/recycle-bin', () =>
    import('./board-editor/recycle-bin/panel-recycle-bin.component').then((m) => m.PanelRecycleBinComponent),
  ),
  screen('grid-view-editor/:gridId', () =>
    import('./board-editor/view-entries/grid-view-entry-editor.component').then((m) => m.GridViewEntryEditorComponent),
  ),
  screen('policy-management', () => import('./editing/rights/policy-management.component').then((m) => m.PolicyManagementComponent)),
  screen('panel-templates', () => import('./templates/panel-template.component').then((m) => m.PanelTemplateComponent)),
  screen('device-console', () => import('./admin/device-console/device-console.component').then((m) => m.DeviceConsoleComponent), {
    canActivate: [AuthGuard, deviceConsoleGuard, kitThemeGuard],
    canDeactivate: [forgetDevicePin],
  }),
  screen('admin-console', () => import('./admin/terminals/admin-console.component').then((m) => m.AdminConsoleComponent)),
  board('imprint', () => import('./shell/info-pages/imprint.component').then((m) => m.ImprintComponent), forEverybody),
  board('privacy', () => import('./shell/info-pages/privacy.component').then((m) => m.PrivacyComponent), forEverybody),
  screen('statistic-console', () => import('./admin/statistics/statistic.component').then((m) => m.StatisticComponent)),
  screen('survey-management', () => import('./surveys/management/survey-management.component').then((m) => m.SurveyManagementComponent), {
    resolve: settings,
  }),
  screen('surveys/create', () => import('./surveys/editor/survey-create.component').then((m) => m.SurveyCreateComponent), {
    resolve: settings,
  }),
  screen('surveys/edit/:surveyId', () => import('./surveys/editor/survey-edit.component').then((m) => m.SurveyEditComponent), {
    resolve: settings,
  }),
  screen('survey-evaluation/:surveyId', () =>
    import('./surveys/evaluation/survey-evaluation.component').then((m) => m.SurveyEvaluationComponent),
  ),
  screen('list-management', () => import('./lists/list-management.component').then((m) => m.ListManagementComponent)),
  board('qr-login', () => import('./shell/info-pages/qr-login.component').then((m) => m.QrLoginComponent), forEverybody),
  screen('media-pool', () => import('./media-pool/media-pool-page.component').then((m) => m.MediaPoolPageComponent)),
  screen('editing-history/panel/:panelId', () =>
    import('./board-editor/history/editing-history.component').then((m) => m.EditingHistoryComponent),
  ),
  screen('panel-marketplace', () =>
    import('./templates/marketplace/panel-marketplace-page.component').then((m) => m.PanelMarketplacePageComponent),
  ),
  screen('learning-path/create', () =>
    import('./learning-paths/editor/create-learning-path.component').then((m) => m.CreateLearningPathComponent),
  ),
  screen('learning-path/edit/:learningPathId', () =>
    import('./learning-paths/editor/edit-learning-path.component').then((m) => m.EditLearningPathComponent),
  ),
  screen('learning-path/edit-panel/:learningPathId', () =>
    import('./learning-paths/panel/edit-learning-path-panel.component').then((m) => m.EditLearningPathPanelComponent),
  ),
  screen('learning-path-management', () =>
    import('./learning-paths/management/learning-path-management.component').then((m) => m.LearningPathManagementComponent),
  ),
  board(
    'learning-path/show/:learningPathId',
    () => import('./learning/path/show-learning-path.component').then((m) => m.ShowLearningPathComponent),
    { resolve: { ...settings, ...accessibility } },
  ),
  { path: '', pathMatch: 'full', redirectTo: 'menu' },
];

/** A screen made of controls. For logged-in people, unless `options` says otherwise; it asks before changes are lost. */
function screen(path: string, load: ScreenLoader, options: Partial<Route> = {}): Route {
  // Because `options` comes last, a route that passes only `resolve` keeps all guards, whereas
  // `device-console` has to repeat `AuthGuard` and `kitThemeGuard` beside its own guard. Its
  // `canDeactivate` likewise holds `forgetDevicePin` alone.
  return board(path, load, { canActivate: [AuthGuard, kitThemeGuard], canDeactivate: [unsavedChangesGuard], ...options });
}

/** A board or page: quick to open, since it does without the control kit. */
function board(path: string, load: ScreenLoader, options: Partial<Route> = {}): Route {
  // The spread has to stay at the end, or callers couldn't change the defaults. The home screen,
  // for example, passes `canMatch: []`: its import then waits until `homeBoardGuard` has let the
  // navigation through, instead of starting beside it.
  return {
    path,
    loadComponent: load,
    canActivate: [AuthGuard],
    // The router loads a screen only after its guards and resolvers; this starts it beside them.
    canMatch: [() => startLoading(load)],
    ...options,
  };
}

/** Errors are left to the router, which asks for the same module again. */
function startLoading(load: ScreenLoader): true {
  // Nobody waits for this promise, so without the `catch` a failed import would surface as an
  // unhandled rejection, besides the failure that the router meets when it loads the component.
  // The loaded module isn't kept here: the second call of `load` gets it from the browser's own
  // record of modules, or joins the import still under way.
  load().catch(() => undefined);
  // The answer comes at once, whatever becomes of the import. Anything but true would make the
  // router pass over this route and try the ones after it.
  return true;
}
