import { type Fields, copyWith } from '../copy-with';
import type { LayoutContent } from './layout-content';

/** One page of a panel, or the content of its tile. */
export class PanelContentDescriptor {
  constructor(
    /** Seconds until the player moves on; absent: the panel's `pageInterval`; 0: never. */
    readonly interval: number | null | undefined,
    /** Place among the panel's pages. */
    readonly order: number,
    /** When the page is shown; null or absent: always. */
    readonly displayTimeString: string | null | undefined,
    /** Absent: the panel's setting. */
    readonly boxedContentAutoplay: boolean | null | undefined,
    /** Absent: the panel's setting. */
    readonly enableTaskPictureZoom: boolean | undefined,
    /** Colours of the tile while this page is shown; all three absent: the panel's own. */
    readonly overridePanelColor_Normal: string | undefined,
    readonly overridePanelColor_Hover: string | undefined,
    readonly overridePanelColor_Down: string | undefined,
    readonly layoutContent: LayoutContent,
  ) {}

  /** Some stored content could not be read: the page can be shown, but not saved. */
  get isIncomplete(): boolean {
    return this.layoutContent.cells.some((cell) => cell.content.isIncomplete);
  }

  with(changes: Partial<Omit<Fields<PanelContentDescriptor>, 'isIncomplete'>>): PanelContentDescriptor {
    return copyWith<PanelContentDescriptor>(this, changes);
  }
}
