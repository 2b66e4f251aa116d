/** What a menu entry's command learns of the click. */
export interface MenuEntryClick {
  originalEvent: Event;
  index: number;
  item: MenuEntry;
}

/** An entry of a menu or breadcrumb, in the form that the kit's menus take, too. */
export interface MenuEntry {
  label?: string;
  /** A class of the icon loader. */
  icon?: string;
  /** What a click does, where the label alone doesn't say it. */
  title?: string;
  disabled?: boolean;
  /** Absent: a click does nothing. */
  command?: (click: MenuEntryClick) => void;
}
