/*
 * Turns a box description into inline styles on its host element. The resolver gets the box's own
 * style and that of the panel settings, and its result feeds both the position and the state.
 * Templates can read frame and state through the exported name, for instance to style what lies
 * inside the box.
 */
import { Directive, computed, inject, input } from '@angular/core';
import { BoxedContentStyleResolver } from '../../core/resources/boxed-contents/boxed-content-style-resolver';
import type { BoxedContentStyle } from '../../model/boxed-contents/boxed-content-style';
import type { BoxLocation } from '../../model/contents/box-location';
import { DisplayState } from '../display-state';
import { boxLevel, boxStyle } from './box-style';

/** Puts an element onto the picture as a box, in the frame of the box, its panel or the system. */
@Directive({ selector: '[onPicture]', exportAs: 'onPicture', host: { '[style]': 'style()' } })
export class OnPictureDirective {
  private readonly boxedContentStyleResolver = inject(BoxedContentStyleResolver);
  private readonly page = inject(DisplayState);

  readonly onPicture = input.required<{ location: BoxLocation; style?: BoxedContentStyle | null; order?: number }>();
  /** The box plays. */
  readonly isActive = input(false);

  readonly frame = computed(() =>
    this.boxedContentStyleResolver.resolve(this.onPicture().style, this.page.panelSettings()?.boxedContentStyle),
  );
  /**
   * Switches between the two looks of the same resolved frame, so a change of isActive needs no
   * new resolving.
   */
  readonly state = computed(() => (this.isActive() ? this.frame().active : this.frame().normal));
  /**
   * The order of the spreads counts: where two of them set the same property, the later one wins.
   */
  protected readonly style = computed(() => ({
    position: 'absolute',
    ...boxLevel(this.onPicture()),
    ...boxStyle(this.onPicture().location, this.frame(), this.isActive()),
  }));
}
