/*
 * Shows the stops of a gradient and turns every edit into a new list, which it emits and never
 * keeps. The parent has to hand that list back through the input, or nothing moves. Pointer and
 * key moves both end in one method that rounds and limits the percentage. The only state of its
 * own is the index of the stop being dragged, which stays valid because the list is sorted only on
 * release.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { Button } from 'primeng/button';
import type { GradientColor } from '../../model/board/grid-background';
import { AdvancedColorPickerComponent } from '../../staff-kit/color-picker/advanced-color-picker.component';
import { DisplayGridService } from '../preview/display-grid.service';

const FEWEST_STOPS = 2;
const MOST_STOPS = 10;

/** The colours of a gradient, and a bar on which each is dragged to its place. */
@Component({
  selector: 'frontend-gradient-stops',
  imports: [AdvancedColorPickerComponent, Button],
  templateUrl: './gradient-stops.component.html',
  styleUrl: './gradient-stops.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GradientStopsComponent {
  private readonly displayGridService = inject(DisplayGridService);

  readonly stops = input.required<readonly GradientColor[]>();
  readonly stopsChange = output<GradientColor[]>();

  protected readonly canDelete = computed(() => this.stops().length > FEWEST_STOPS);
  protected readonly canAdd = computed(() => this.stops().length < MOST_STOPS);
  protected readonly barBackground = computed(() => this.displayGridService.generateSliderBackgroundString(this.stops()));
  /**
   * An index into the list, undefined while nothing is dragged. Index 0 is a valid stop, so
   * compare with undefined and don't test for truth.
   */
  private readonly draggedStop = signal<number | undefined>(undefined);

  protected onGradientColorChange(index: number, color: string): void {
    this.change(index, { color });
  }

  protected deleteGradientColor(index: number): void {
    this.stopsChange.emit(this.stops().filter((_, other) => other !== index));
  }

  protected addGradientColor(): void {
    this.stopsChange.emit(this.displayGridService.addGradientColor(this.stops()));
  }

  /** The knob keeps the pointer, wherever that goes. */
  protected onKnobMouseDown(event: PointerEvent, index: number, bar: Element): void {
    (event.target as Element).setPointerCapture(event.pointerId);
    // Has to be set before the call of drag, which ignores events while no stop is held. Pressing
    // alone thus already moves the stop to the pointer.
    this.draggedStop.set(index);
    this.drag(event, bar);
  }

  protected drag(event: PointerEvent, bar: Element): void {
    const index = this.draggedStop();
    if (index !== undefined) this.moveTo(index, this.displayGridService.calculateSliderValue(event, bar));
  }

  /** While it is dragged a stop may pass others; only now they change places. */
  protected release(): void {
    // Without this a release with no drag before it would emit a list that nobody changed.
    if (this.draggedStop() === undefined) return;
    this.draggedStop.set(undefined);
    // Sorts a copy, as the input's list is readonly. Stops with equal percentages keep their
    // order.
    this.stopsChange.emit([...this.stops()].sort((a, b) => a.percentage - b.percentage));
  }

  /** Keys stop at the neighbours, so that the order stays. */
  protected moveByKey(event: Event, index: number, step: number): void {
    event.preventDefault();
    const [before, { percentage }, after] = [this.stops()[index - 1], this.stops()[index], this.stops()[index + 1]];
    // The ends of the bar stand in for a missing neighbour. With stops at 10 and 11, a step of 1
    // takes the first to 11, and a further one asks for 12 and gets 11 again.
    this.moveTo(index, Math.min(after?.percentage ?? 100, Math.max(before?.percentage ?? 0, percentage + step)));
  }

  private moveTo(index: number, percentage: number): void {
    // Limits first and rounds then, so the result is a whole number from 0 to 100: 70.5 becomes
    // 71, and 450 becomes 100.
    this.change(index, { percentage: Math.round(Math.min(100, Math.max(0, percentage))) });
  }

  private change(index: number, changes: Partial<GradientColor>): void {
    // Replaces one stop by a changed copy and passes the others on as they are, so the list that
    // came in stays untouched.
    this.stopsChange.emit(this.stops().map((stop, other) => (other === index ? { ...stop, ...changes } : stop)));
  }
}
