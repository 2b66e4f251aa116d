/** Where an editor goes after saving. */
export enum EditorExitTarget {
  PageEditor = 0,
  PagePreview = 1,
  Grid = 2,
  LearningManagement = 3,
  CalendarEventManagement = 4,
  CalendarManagement = 5,
  None = 6,
}
