import { Directive, inject } from '@angular/core';
import { DatePicker } from 'primeng/datepicker';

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

/** For the imports of whoever places a `<p-datepicker>` that opens on demand. */
export const datePicker = [DatePicker, LateCalendarDirective] as const;
