/** Where a task's or question's picture and its text stand, such as "center" and "bottom-middle". */
export interface ContentStyle {
  mainContentPosition: string;
  textContentPosition: string;
}
