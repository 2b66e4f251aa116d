/*
 * Wraps an element of the page as a ReachableTile, with a fixed place and name, and hands its
 * activation to the press function it was given.
 */
import type { ReachablePanel, ReachableTile } from './interaction.service';

/** A button, or a text field, that people are led to like a tile of a board. */
export class ButtonTile implements ReachableTile {
  private readonly place: ReachablePanel;

  constructor(
    private readonly press: (element: HTMLElement) => void,
    readonly element: HTMLElement,
    place: Pick<ReachablePanel, 'row' | 'column' | 'name' | 'sound'>,
  ) {
    this.place = { ...place, panelContentDescriptors: [] };
  }

  panel(): ReachablePanel {
    return this.place;
  }

  /**
   * Being async, it turns an error thrown by press into a rejected promise.
   */
  async onKeyboardClick(): Promise<void> {
    this.press(this.element);
  }

  onMagicClick(): Promise<void> {
    return this.onKeyboardClick();
  }

  /**
   * The row is not compared: a tile that differs in nothing else still counts as alike.
   */
  isLike(other: ButtonTile | undefined): boolean {
    const { column, name, sound } = this.place;
    return this.element === other?.element && column === other.place.column && name === other.place.name && sound === other.place.sound;
  }
}
