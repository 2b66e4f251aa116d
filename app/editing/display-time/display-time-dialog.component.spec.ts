/*
 * Tests the display time dialog by triggering ngModelChange on its PrimeNG controls and recording
 * what it emits. setup renders the dialog and returns the recorded results and errors, which go on
 * filling while a test runs. In the page's settings each change is expected to be told at once;
 * otherwise just the buttons emit.
 */
import { TestBed } from '@angular/core/testing';
import { DatePicker } from 'primeng/datepicker';
import { MultiSelect } from 'primeng/multiselect';
import { Select } from 'primeng/select';
import { By } from '@angular/platform-browser';
import { Weekdays } from '../../model/options/weekdays';
import { DisplayTimeDialogComponent } from './display-time-dialog.component';

async function setup(displayTimeString: string | null, pageSettingsMode = false) {
  const fixture = TestBed.createComponent(DisplayTimeDialogComponent);
  const results: unknown[] = [];
  const errors: boolean[] = [];
  fixture.componentInstance.dialogResult.subscribe((result) => results.push(result));
  fixture.componentInstance.dateErrorChange.subscribe((isWrong) => errors.push(isWrong));
  // The inputs have to be set before the first change detection, because the dialog reads
  // displayTimeString just once, in ngOnInit.
  fixture.componentRef.setInput('displayTimeString', displayTimeString);
  fixture.componentRef.setInput('pageSettingsMode', pageSettingsMode);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  // index picks among controls of one type: in a range, DatePicker 0 is the start and 1 the end.
  // Waiting for stability lets the template show new controls before the next choice.
  const choose = async (control: typeof Select | typeof DatePicker | typeof MultiSelect, value: unknown, index = 0) => {
    fixture.debugElement.queryAll(By.directive(control))[index].triggerEventHandler('ngModelChange', value);
    await fixture.whenStable();
  };
  const button = (label: string) =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')].find((found) => found.textContent.trim() === label);
  return { results, errors, choose, button, text: () => (fixture.nativeElement as HTMLElement).textContent };
}

describe('the display time', () => {
  it('can be saved by itself once it is complete', async () => {
    const { results, choose, button } = await setup(null);
    // Nothing is chosen yet, so saving gives null, the first result.
    button('Speichern')!.click();
    await choose(Select, 'Anzeigen ab');
    expect(button('Speichern')!.disabled).toBe(true);
    // Months count from 0, so 2 is March.
    await choose(DatePicker, new Date(2025, 2, 5));
    button('Speichern')!.click();
    button('Abbrechen')!.click();
    expect(results).toEqual([null, 'AFTER:2025-03-05', undefined]);
  });

  it('tells the settings of a page each change; a later start takes the end with it', async () => {
    const { results, errors, choose, button } = await setup('UNTIL:2025-03-05', true);
    // Opening emits nothing by itself, and there is no button to save with.
    expect([results, button('Speichern')]).toEqual([[], undefined]);
    await choose(Select, 'Anzeigen zwischen');
    await choose(DatePicker, new Date(2025, 3, 9));
    await choose(Select, 'Anzeigen an Wochentagen');
    await choose(MultiSelect, [Weekdays[0], Weekdays[4]]);
    // Null comes from choices that are still incomplete: a range without a start, weekdays without
    // a day. The end kept from UNTIL is 5 March; the start on 9 April lies after it, so the end
    // moves to 9 April.
    expect(results).toEqual([null, 'BETWEEN:2025-04-09,2025-04-09', null, 'EVERY:MO,FR']);
    expect(errors).toEqual([false, false, false, false]);
  });

  it('keeps the end of a yearly range over New Year, also with another start', async () => {
    const { results, errors, choose } = await setup('BETWEEN:12-01,01-31', true);
    // On opening, the end has been moved to January of the next year. Both new starts, 24 December
    // and 6 January of this year, lie before it, so it stays 01-31.
    await choose(DatePicker, new Date(new Date().getFullYear(), 11, 24));
    await choose(DatePicker, new Date(new Date().getFullYear(), 0, 6));
    expect([results, errors]).toEqual([
      ['BETWEEN:12-24,01-31', 'BETWEEN:01-06,01-31'],
      [false, false],
    ]);
  });

  it('takes the end of a yearly range along, too', async () => {
    const { results, choose } = await setup('BETWEEN:03-01,03-31', true);
    // 1 April lies after 31 March, so the end becomes the start's day. Moving it to the next year
    // instead would give 04-01,03-31, which is nearly the whole year.
    await choose(DatePicker, new Date(new Date().getFullYear(), 3, 1));
    expect(results).toEqual(['BETWEEN:04-01,04-01']);
  });

  it('refuses an end before the start', async () => {
    const { results, errors, choose, text } = await setup('BETWEEN:2025-03-05,2025-04-09', true);
    await choose(DatePicker, new Date(2025, 1, 1), 1);
    // The wrong end is reported as an error, and no result follows, since save emits nothing while
    // dateError is set.
    expect([results, errors]).toEqual([[], [true]]);
    expect(text()).toContain('Das Enddatum darf nicht vor dem Startdatum liegen.');
  });
});
