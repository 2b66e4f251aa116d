/*
 * Plays the host of the settings component: each emitted value comes back as its input, so the
 * test also covers how the component takes its own answer.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ButtonedNumberInputComponent } from './buttoned-number-input.component';
import { MarkNewPanelsSettingsComponent } from './mark-new-panels-settings.component';

it('shows hours as weeks, days and hours, and remembers them while the time is inherited', async () => {
  const fixture = TestBed.createComponent(MarkNewPanelsSettingsComponent);
  const told: (number | undefined)[] = [];
  fixture.componentInstance.markingTimeHoursChange.subscribe((hours) => {
    told.push(hours);
    fixture.componentRef.setInput('currentMarkingTimeHours', hours); // as hosts do
  });
  fixture.componentRef.setInput('currentMarkingTimeHours', 200);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const fields = () =>
    fixture.debugElement
      .queryAll(By.directive(ButtonedNumberInputComponent))
      .map(({ componentInstance }) => componentInstance as ButtonedNumberInputComponent);
  const inherit = (fixture.nativeElement as HTMLElement).querySelector<HTMLInputElement>('input[type=checkbox]')!;
  // 200 = 8 + 1 × 24 + 1 × 168, in the order hours, days, weeks.
  expect(fields().map((field) => field.value())).toEqual([8, 1, 1]);

  // The first click ticks the box and emits undefined; the second unticks it and brings back 200
  // from the kept numbers.
  for (const isEnabled of [false, true]) {
    inherit.click();
    await fixture.whenStable();
    expect(fields()[0].enabled()).toBe(isEnabled);
  }
  fields()[0].value.set(23);
  // 23 hours instead of 8 make 15 more than 200.
  expect(told).toEqual([undefined, 200, 215]);
});
