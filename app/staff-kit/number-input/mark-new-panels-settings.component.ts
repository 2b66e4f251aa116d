/*
 * Splits a time given in hours into hours, days and weeks for three number fields, and adds them
 * up again after each change. The `time` signal holds the numbers together with the inherit flag:
 * a new input value recomputes it, an edit updates it directly. What goes out is the total, or
 * undefined while the time is inherited.
 */
import { ChangeDetectionStrategy, Component, computed, input, linkedSignal, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Checkbox } from 'primeng/checkbox';
import { ButtonedNumberInputComponent } from './buttoned-number-input.component';

const DAY = 24;
const WEEK = 7 * DAY;

/**
 * Shared by all instances, so that each checkbox has its own id and its label leads to the right
 * one.
 */
let count = 0;

interface MarkingTime {
  /** As long as the boards above say; the numbers wait meanwhile. */
  isInherited: boolean;
  hours: number;
  days: number;
  weeks: number;
}

/** Has it chosen how long new tiles stay marked. */
@Component({
  selector: 'frontend-mark-new-panels-settings',
  imports: [ButtonedNumberInputComponent, Checkbox, FormsModule],
  template: `
    @if (allowInherit()) {
      <div>
        <p-checkbox
          [inputId]="inheritId"
          [binary]="true"
          [ngModel]="time().isInherited"
          (ngModelChange)="change({ isInherited: $event })"
        />
        <label [for]="inheritId">Vererbten Wert nutzen</label>
      </div>
    }
    @for (field of fields; track field.unit) {
      <ui-buttoned-number-input
        [ariaLabel]="field.suffix.trim()"
        [suffix]="field.suffix"
        [min]="0"
        [max]="field.max"
        [enabled]="!time().isInherited"
        [value]="time()[field.unit]"
        (valueChange)="changeNumber(field.unit, $event)"
      />
    }
  `,
  styles: `
    :host,
    div {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space) var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MarkNewPanelsSettingsComponent {
  /** Absent: inherited; 0: never marked. */
  readonly currentMarkingTimeHours = input<number>();
  readonly allowInherit = input(true);
  readonly markingTimeHoursChange = output<number | undefined>();

  protected readonly inheritId = `inherit-marking-time-${count++}`;
  protected readonly fields = [
    { unit: 'hours', suffix: ' Stunden', max: 23 },
    { unit: 'days', suffix: ' Tage', max: 6 },
    { unit: 'weeks', suffix: ' Wochen', max: 52 },
  ] as const;

  protected readonly time = linkedSignal<number | undefined, MarkingTime>({
    // A null from the host counts as inherited, like undefined.
    source: () => this.currentMarkingTimeHours() ?? undefined,
    computation: (total, previous) => {
      // The numbers last shown stay, so that unticking the box brings them back; they start at 0
      // only when there were none before.
      if (total === undefined) return { ...(previous?.value ?? { hours: 0, days: 0, weeks: 0 }), isInherited: true };
      // For 200 hours the rest is 32: 8 hours and 1 day, beside 1 week.
      const rest = total % WEEK;
      return { isInherited: false, hours: rest % DAY, days: Math.floor(rest / DAY), weeks: Math.floor(total / WEEK) };
    },
  });
  private readonly totalHours = computed(() => {
    const { hours, days, weeks } = this.time();
    return hours + DAY * days + WEEK * weeks;
  });

  protected changeNumber(unit: 'hours' | 'days' | 'weeks', value: number): void {
    this.change({ [unit]: value });
  }

  protected change(changes: Partial<MarkingTime>): void {
    this.time.update((time) => ({ ...time, ...changes }));
    // Must come after the update, because `totalHours` is computed from `time`: 8 hours changed to
    // 23, with 1 day and 1 week, give 215.
    this.markingTimeHoursChange.emit(this.time().isInherited ? undefined : this.totalHours());
  }
}
