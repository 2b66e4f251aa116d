/** Actions of a tile's context menu that its board carries out. */
export enum ContextMenuDeference {
  CreateTaskPanel = 0,
}
