/*
 * Renders the widget at a fixed moment and reads role and label from its host element. A clock
 * without a speech text is announced as an image with the time in words; one that can speak
 * carries neither attribute.
 */
import { TestBed } from '@angular/core/testing';
import { provideHttp } from '../../testing/provide-http';
import { createDefaultDateTimeTypeSettings } from './date-time-options';
import { DateTimeWidgetComponent } from './date-time-widget.component';

it('tells those who do not see it what a silent clock shows', () => {
  // 5 January, 8:05 in local time; the empty timezone below matches it, as DateFactory takes the
  // device's own for it.
  vi.useFakeTimers({ now: new Date(2026, 0, 5, 8, 5) });
  TestBed.configureTestingModule({ providers: [provideHttp()] });
  const fixture = TestBed.createComponent(DateTimeWidgetComponent);
  const show = (transcriptionTemplate: string) => {
    const typeSettings = { ...createDefaultDateTimeTypeSettings(), transcriptionTemplate };
    fixture.componentRef.setInput('dateTimeSettings', { common: { timezone: '', type: 'clockDigital' }, typeSettings });
    fixture.detectChanges();
    const { role, ariaLabel } = fixture.nativeElement as HTMLElement;
    return [role, ariaLabel];
  };
  fixture.componentRef.setInput('ttsSettings', { sentencePause: 0, speechSpeed: 1, voice: '' });
  fixture.componentRef.setInput('container', document.body);
  expect(show('')).toEqual(['img', 'Es ist 8 Uhr 5.']);
  expect(show('Es ist {hour} Uhr.')).toEqual([null, null]);
});
