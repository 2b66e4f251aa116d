/** The screen from which a page or an editor was opened. */
export enum NavigationOrigin {
  GRID = 0,
  LEAERNING_UNIT = 1,
  CALENDAR_VIEW = 2,
  LEARNING_MANAGEMENT = 3,
  CALENDAR_MANAGEMENT = 4,
  POLICY_MANAGEMENT = 5,
  USER_MANAGEMENT = 6,
  GRID_MANAGEMENT = 7,
  DEVICE_CONSOLE = 8,
  ADMIN_CONSOLE = 9,
  PAGE_PREVIEW = 10,
  LEARNING_PATH = 11,
}
