/*
 * Shows a panel as a tile with its usual content, a symbol and the learner's progress, and emits
 * the panel's id when it is pressed. Two independent loads start from that id: one fetches the
 * panel's data for the name and the spoken contents, the other creates the content display inside
 * the button. Until the display has been filled, the name stands in its place. The base class
 * builds the label and the reachable panel from what is overridden here.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  ViewContainerRef,
  computed,
  effect,
  forwardRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { catchError, from, of, switchMap } from 'rxjs';
import { PANEL_CONTENT_DISPLAY } from '../../core/boards/panel-content-display';
import { PanelService } from '../../core/boards/panel.service';
import { LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import type { PanelColor } from '../../model/board/panel-color';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import type { LearningUnit, LearningUnitReferenceType } from '../../model/learning-paths/learning-path';
import type { UnitProgress } from '../../model/learning-paths/unit-progress';
import { IconComponent } from '../../shell/icon/icon.component';
import { LearningTile } from './learning-tile';
import { LearningUnitProgressBarComponent } from './learning-unit-progress-bar.component';

/** A panel that somebody learns with, or that holds others. It looks as on its board. */
@Component({
  selector: 'learningpath-learning-unit-panel',
  imports: [IconComponent, LearningUnitProgressBarComponent],
  template: `
    <button
      #button
      type="button"
      class="tile touchable"
      [attr.aria-label]="label()"
      [attr.aria-description]="progress()?.completed ? 'Geschafft' : null"
      [attr.aria-disabled]="locked() || null"
      [style.--normal]="colorPalette().normal"
      [style.--hover]="colorPalette().hover"
      [style.--down]="colorPalette().down"
      (click)="open()"
    >
      <ng-container #display />
      @if (!hasFace()) {
        <span class="name">{{ name() }}</span>
      }
      <frontend-icon class="symbol" [name]="symbol()" [size]="25" />
    </button>
    @if (percent() > 0) {
      <learningpath-learning-unit-progress-bar class="progress" [percent]="percent()" />
    }
    @if (progress()?.completed) {
      <div class="completed"><img src="./assets/icons/check_circle.svg" alt="Mark that the unit is completed" /></div>
    }
  `,
  styleUrl: './learning-tile.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [{ provide: LearningTile, useExisting: forwardRef(() => LearningUnitPanelComponent) }],
})
export class LearningUnitPanelComponent extends LearningTile {
  private readonly panelService = inject(PanelService);
  private readonly learningpathBridge = inject(LearningPathBridge);
  private readonly loadDisplay = inject(PANEL_CONTENT_DISPLAY);

  readonly panelId = input.required<number>();
  readonly referenceType = input.required<LearningUnitReferenceType>();
  readonly colorPalette = input.required<PanelColor>();
  readonly progress = input<UnitProgress>();
  readonly subUnits = input<readonly LearningUnit[]>([]);
  /** The panel's id. */
  readonly navigate = output<number>();

  /**
   * With tasks, score and viewed share count half each: 80 scored and 50 viewed give 40 + 25 = 65.
   * Without tasks only the viewed share counts. Missing progress gives 0, which hides the bar.
   */
  protected readonly percent = computed(() => {
    const { hasTasks = false, scorePercent = 0, viewedPercent = 0 } = this.progress() ?? {};
    return hasTasks ? scorePercent / 2 + viewedPercent / 2 : viewedPercent;
  });
  /**
   * Either sign is enough for the grid: being a subfolder, even an empty one, or having units
   * below it.
   */
  protected readonly symbol = computed(() => (this.referenceType() === 'subfolder' || this.subUnits().length ? 'grid' : 'page_content'));
  /** Not while it is on its way, nor when somebody has deleted the panel since. */
  protected readonly hasFace = signal(false);

  /**
   * The error is caught inside `switchMap`, so a panel that can't be read gives undefined and a
   * later id is still loaded. Caught outside, the first failure would end the stream.
   */
  private readonly shownPanel = toSignal(
    toObservable(this.panelId).pipe(switchMap((id) => this.panelService.getById(id).pipe(catchError(() => of(undefined))))),
  );
  private readonly buttonRef = viewChild.required<ElementRef<HTMLElement>>('button');
  /**
   * The inherited `onKeyboardClick` clicks this element, so keys and pointers both arrive in
   * `open`.
   */
  readonly button = computed(() => this.buttonRef().nativeElement);
  private readonly display = viewChild.required('display', { read: ViewContainerRef });

  constructor() {
    super();
    effect((onCleanup) => {
      // Both signals are read here, before anything asynchronous, because an effect tracks only
      // what it reads while it runs. A new id therefore starts the whole loading again.
      const panelId = this.panelId();
      const view = this.display();
      const showing = from(this.loadDisplay())
        .pipe(
          switchMap((display) => {
            // The container adds to what it holds, so the display of the former id has to go first
            // or both would be visible.
            view.clear();
            const componentRef = view.createComponent(display);
            return this.learningpathBridge.fillRequiredContentDisplayValues.request({ componentRef, panelId });
          }),
        )
        .subscribe({ next: () => this.hasFace.set(true), error: () => this.hasFace.set(false) });
      // A changed id or a destroyed tile cancels the running load, so a late answer for the old
      // panel can't create a display or set `hasFace`.
      onCleanup(() => showing.unsubscribe());
    });
  }

  /**
   * Marks the tile first, so that another one still playing its sound finds it is no longer the
   * last touched and doesn't open afterwards.
   */
  protected open(): void {
    this.panelTouch.markAsTouched(this.button());
    this.navigate.emit(this.panelId());
  }

  protected override shownName(): string {
    return this.name() || (this.shownPanel()?.name ?? '');
  }

  /**
   * Empty until the panel has been loaded. The base class asks for these only while the tile is
   * unlocked.
   */
  protected override contents(): PanelContentDescriptor[] {
    return this.shownPanel()?.panelContentDescriptors ?? [];
  }
}
