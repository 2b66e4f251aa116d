import { Directive, booleanAttribute, inject, input } from '@angular/core';
import { DatePicker } from 'primeng/datepicker';
import { completeDate } from './typed-date';

/**
 * The kit draws each calendar while its field is still closed, which keeps a screen with two of them waiting for some
 * hundred milliseconds. Here it has no months until it opens.
 */
@Directive({ selector: 'p-datepicker' })
export class LateCalendarDirective {
  constructor() {
    const picker = inject(DatePicker);
    const showOverlay = picker.showOverlay.bind(picker);
    picker.numberOfMonths = 0;
    picker.showOverlay = () => {
      picker.numberOfMonths = 1;
      showOverlay();
    };
  }
}

/** Milliseconds. */
const HALF_A_YEAR = 183 * 86_400_000;

/**
 * What somebody has typed in a form that the kit doesn't read counts once he has left the field: until then the rest of a
 * year may follow.
 */
@Directive({ selector: 'p-datepicker' })
export class TypedDateDirective {
  private readonly picker = inject(DatePicker);

  /** For what is to come: in December, "8.1." is in the next year. */
  readonly ahead = input(false, { transform: booleanAttribute });

  constructor() {
    const { picker } = this;
    const onInputBlur = picker.onInputBlur.bind(picker);
    const onInputKeydown = picker.onInputKeydown.bind(picker);
    picker.onInputBlur = (event: Event) => {
      this.complete(event);
      onInputBlur(event);
    };
    picker.onInputKeydown = (event: KeyboardEvent) => {
      if (event.key === 'Enter') this.complete(event);
      onInputKeydown(event);
    };
  }

  private complete({ target }: Event): void {
    const { picker } = this;
    if (!(target instanceof HTMLInputElement) || !(picker.timeOnly || picker.getDateFormat().includes('yy'))) return;
    const text = completeDate(target.value, picker.timeOnly ? 'time' : picker.showTime ? 'day and time' : 'day');
    if (!text || text === target.value) return;
    try {
      const date = picker.parseValueFromString(text) as unknown as Date;
      const isLongOver = Date.now() - date.getTime() > HALF_A_YEAR;
      if (this.ahead() && isLongOver && /^\s*\d+\.\s*\d+\.?\s*$/.test(target.value)) date.setFullYear(date.getFullYear() + 1);
      if (!picker.isValidSelection(date)) return;
      picker.updateModel(date);
      picker.updateUI();
    } catch {
      // Such as 31.2.: the field shows again what counts.
    }
  }
}

/** For the imports of whoever places a `<p-datepicker>` that opens on demand. */
export const datePicker = [DatePicker, LateCalendarDirective, TypedDateDirective] as const;
