/** How opening a board changes the way back. */
export enum NavigationMode {
  /** The board left behind is where "back" leads. */
  NAVIGATION_PUSH = 0,
  /** One step back. */
  NAVIGATION_POP = 1,
  /** The board is the start of a new way. */
  NAVIGATION_CLEAR = 2,
  /** The way back stays as it is. */
  NAVIGATION_SLEEP = 3,
}
