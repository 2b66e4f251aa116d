/*
 * Shows a learning path as one tile and reports a click on it once its sound has ended. The id is
 * turned into the path and its panel content, which the template draws; while they load there is
 * no tile, and if loading fails a plain button stands in. Mouse and keyboard both end in the same
 * opening step, which shares the record of the last touched tile with the base class, so that a
 * tile overtaken by another one stays silent to its listeners.
 */
import { ChangeDetectionStrategy, Component, ElementRef, computed, forwardRef, inject, input, output, viewChild } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { catchError, firstValueFrom, map, of, switchMap } from 'rxjs';
import { LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import { LearningPathPanelDisplayComponent } from '../../grid/allocations/learning-path-panel-display.component';
import type { PanelColor } from '../../model/board/panel-color';
import type { UnitProgress } from '../../model/learning-paths/unit-progress';
import { LearningTile } from './learning-tile';
import { LearningUnitProgressBarComponent } from './learning-unit-progress-bar.component';

/** A learning path that is a unit of another one. */
@Component({
  selector: 'learningpath-learning-path-panel',
  imports: [LearningPathPanelDisplayComponent, LearningUnitProgressBarComponent],
  template: `
    @if (face(); as face) {
      <learningpath-learning-path-panel-display
        [learningPath]="face.path"
        [learningPathPanel]="face.content"
        [colorPalette]="colorPalette()"
        [label]="label()"
        [locked]="locked()"
        (click)="open()"
      />
      @if (viewedPercent() > 0) {
        <learningpath-learning-unit-progress-bar class="progress" [percent]="viewedPercent()" />
      }
      @if (progress()?.completed) {
        <div class="completed"><img src="./assets/icons/check_circle.svg" alt="Mark that the unit is completed" /></div>
      }
    } @else if (face() === null) {
      <button
        #fallback
        type="button"
        class="tile touchable"
        [attr.aria-label]="label()"
        [attr.aria-disabled]="locked() || null"
        [style.--normal]="colorPalette().normal"
        (click)="open()"
      >
        <span class="name">{{ name() }}</span>
      </button>
    }
  `,
  styleUrl: './learning-tile.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [{ provide: LearningTile, useExisting: forwardRef(() => LearningPathPanelComponent) }],
})
export class LearningPathPanelComponent extends LearningTile {
  private readonly learningPathService = inject(LearningPathService);
  private readonly learningpathBridge = inject(LearningPathBridge);

  readonly learningPathId = input.required<number>();
  readonly colorPalette = input.required<PanelColor>();
  readonly progress = input<UnitProgress>();
  readonly panelClicked = output<void>();

  /**
   * Without any progress this is 0, and the template then leaves the bar out.
   */
  protected readonly viewedPercent = computed(() => this.progress()?.viewedPercent ?? 0);

  /** `null`: the path can't be read. Its own screen says so, and offers to try again. */
  protected readonly face = toSignal(
    toObservable(this.learningPathId).pipe(
      switchMap((id) =>
        this.learningPathService.getLearningPathById(id, [], []).pipe(
          switchMap((path) =>
            this.learningPathService.getLearningPathPanelContentOrDefault(path).pipe(map((content) => ({ path, content }))),
          ),
          catchError(() => of(null)),
        ),
      ),
    ),
  );

  /**
   * Reading `ElementRef` yields the host element of the display instead of its component instance,
   * so that the button inside can be looked up.
   */
  private readonly display = viewChild(LearningPathPanelDisplayComponent, { read: ElementRef<HTMLElement> });
  private readonly fallback = viewChild<ElementRef<HTMLElement>>('fallback');
  private isOpening = false;
  /**
   * Undefined until `face` has a first result, since the template draws neither variant before
   * that. `open` relies on this to ignore early calls.
   */
  readonly button = computed<HTMLElement | undefined>(
    () => this.display()?.nativeElement.querySelector('button') ?? this.fallback()?.nativeElement,
  );

  /**
   * An empty name counts as none, hence `||`. The path's own name steps in, or an empty text while
   * the path is loading or unreadable.
   */
  protected override shownName(): string {
    return this.name() || (this.face()?.path.name ?? '');
  }

  /**
   * The inherited version clicks the button and is done at once. Here the promise lasts until the
   * sound has ended and the click has been reported, so a caller can wait for both.
   */
  override onKeyboardClick(): Promise<void> {
    return this.open();
  }

  /** Who is led on hears first where to. */
  protected async open(): Promise<void> {
    const button = this.button();
    // Whoever touches again means the same: it would cut off the sound.
    if (!button || this.isOpening) return;
    // Has to come before the wait: a tile touched during the sound then replaces this one as the
    // last touched, and the check below notices it.
    this.panelTouch.markAsTouched(button);
    this.isOpening = true;
    // The flag is cleared even if playing fails, otherwise the tile would ignore every later
    // touch. A failure still leaves the method here, so nothing is emitted. Without a readable
    // path `play` is called with undefined.
    await firstValueFrom(this.learningpathBridge.audio.play(this.face()?.content.audioContent)).finally(() => (this.isOpening = false));
    // The sound may have ended because somebody touched another tile or left the path.
    if (this.panelTouch.wasTouchedLast(button) && !this.destroyRef.destroyed) this.panelClicked.emit();
  }
}
