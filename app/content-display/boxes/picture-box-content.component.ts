/*
 * Draws a picture box as a button whose geometry, border and visibility depend on whether it is
 * active. A box with a sound emits playAudio when touched and becomes active through isPlaying,
 * which the parent sets; a box without one keeps its own flag and a timer. From that one active
 * state follow the frame's look, the hiding of a transparent picture and the choice between
 * resting and grown geometry.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, input, output, signal } from '@angular/core';
import { BoxedContentStyleResolver } from '../../core/resources/boxed-contents/boxed-content-style-resolver';
import type { PanelSettings } from '../../model/board/panel-settings';
import { boxCss } from '../../model/boxed-contents/box-frame';
import type { AudioContent } from '../../model/contents/audio-content';
import type { BoxLocation } from '../../model/contents/box-location';
import type { BoxedPictureContent } from '../../model/contents/boxed-picture-content';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import { AudioIconComponent } from './audio-icon.component';
import { type BoxGeometry, boxGeometry, boxLevel } from './box-style';

/** How long (milliseconds) a box without a sound stays grown after a touch. */
const growthTime = 6000;

/** A small picture on the page's picture. It grows while its sound plays; without a sound, for a while when it is touched. */
@Component({
  selector: 'frontend-picture-box-content',
  imports: [AudioIconComponent, SecureSrcDirective],
  template: `
    @if (pictureBox().pictureContent; as picture) {
      <button type="button" [attr.aria-label]="label()" [style]="style()" (click)="touch($event)">
        <img alt="" [secureSrc]="picture.filePath" [style.visibility]="isPictureHidden() ? 'hidden' : null" />
        @if (pictureBox().audioContent) {
          <frontend-audio-icon [state]="state()" />
        }
      </button>
    }
  `,
  styleUrl: './picture-box-content.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.active]': 'isActive()' },
})
export class PictureBoxContentComponent {
  private readonly boxedContentStyleResolver = inject(BoxedContentStyleResolver);

  readonly pictureBox = input.required<BoxedPictureContent>();
  readonly panelSettings = input<PanelSettings>();
  /** The box's sound plays. */
  readonly isPlaying = input(false);
  readonly playAudio = output<AudioContent>();

  private readonly wasTouched = signal(false);
  /**
   * The timer of the latest touch, kept so that another touch or the destruction of the component
   * can cancel it.
   */
  private shrinking?: ReturnType<typeof setTimeout>;

  private readonly frame = computed(() =>
    this.boxedContentStyleResolver.resolve(this.pictureBox().style, this.panelSettings()?.boxedContentStyle),
  );
  protected readonly isActive = computed(() => (this.pictureBox().audioContent ? this.isPlaying() : this.wasTouched()));
  protected readonly state = computed(() => (this.isActive() ? this.frame().active : this.frame().normal));
  protected readonly isPictureHidden = computed(() => this.pictureBox().transparencyMode && !this.isActive());
  /**
   * An empty transcription also falls back to the general word, so the button keeps a name for
   * screen readers.
   */
  protected readonly label = computed(() => this.pictureBox().audioContent?.transcriptionData?.text || 'Bild');

  protected readonly style = computed(() => {
    const { location, scaling } = this.pictureBox();
    const { borderSize } = this.state();
    // The scaling is the share that is added: 0.25 makes the box 1.25 times as large.
    const geometry = this.isActive() ? grownGeometry(location, borderSize, scaling + 1) : boxGeometry(location, borderSize);
    const level = this.isActive() ? {} : boxLevel(this.pictureBox());
    return { ...geometry, ...level, ...boxCss(this.state(), this.frame().borderRadius) };
  });

  constructor() {
    // A pending timer would otherwise outlive the component and still write to its signal.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.shrinking));
  }

  protected touch(event: Event): void {
    // The page around it plays and pauses when it is touched.
    event.stopPropagation();
    const { audioContent } = this.pictureBox();
    if (audioContent) {
      this.playAudio.emit(audioContent);
      // wasTouched stays untouched: isActive doesn't look at it while there is a sound.
      return;
    }
    this.wasTouched.set(true);
    // Without this the timer of an earlier touch would shrink the box before the time of the new
    // one is over.
    clearTimeout(this.shrinking);
    this.shrinking = setTimeout(() => this.wasTouched.set(false), growthTime);
  }
}

/** Grown around its centre; in the shift, the border counts in percent. */
function grownGeometry({ x, y, width, height }: BoxLocation, borderSize: number, growth: number): BoxGeometry {
  // Half of what the box gains, so that it grows equally to both sides. Length 20, border 3 and
  // growth 1.25 give (20.06 * 1.25 - 20) / 2 = 2.5375.
  const shift = (length: number) => plain(((length + (2 * borderSize) / 100) * growth - length) / 2);
  // Position and size must use the same growth, or the centre would wander. Unlike in the shift,
  // the border enters the size in pixels: 20% with border 3 becomes (20% + 6px) * 1.25.
  return {
    top: `calc(${plain(y)}% - ${shift(height)}%)`,
    left: `calc(${plain(x)}% - ${shift(width)}%)`,
    width: `calc((${plain(width)}% + ${2 * borderSize}px) * ${plain(growth)})`,
    height: `calc((${plain(height)}% + ${2 * borderSize}px) * ${plain(growth)})`,
  };
}

/** CSS reads "1e-7", but some engines refuse it in expressions. */
function plain(value: number): number {
  // Four decimals are kept, and Number drops trailing zeros: 2.50004 becomes 2.5, and 0.0000001
  // becomes 0 instead of an exponent.
  return Number(value.toFixed(4));
}
