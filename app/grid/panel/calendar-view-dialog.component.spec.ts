/*
 * Opens the calendar dialog for a panel with or without a stored view, and works it by clicks as a
 * person would. The services answer at once with fixed calendars and one fixed view. What counts
 * is the record that reaches the panel service and whether the dialog announces a new link.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { CalendarService } from '../../core/resources/calendars/calendar.service';
import { RecurrenceKind } from '../../model/options/recurrence-kind';
import { aPanel } from '../../testing/a-panel';
import { CalendarViewDialogComponent } from './calendar-view-dialog.component';

/**
 * The ids follow the order: "Werkstatt" is 1, "Geburtstage" 2, "Freizeit" 3.
 */
const calendars = ['Werkstatt', 'Geburtstage', 'Freizeit'].map((name, index) => ({ id: index + 1, name }));
const view = {
  id: 5,
  calendarId: 1,
  additionalCalendarIds: [2, 3],
  viewType: RecurrenceKind.Day,
  allowDateChange: false,
  showDateRange: true,
};

async function openFor(calendarViewId?: number) {
  const updateCalendarView = vi.fn(() => of(undefined));
  TestBed.configureTestingModule({
    providers: [
      { provide: CalendarService, useValue: { getCalendars: () => of(calendars), getCalendarView: () => of(view) } },
      { provide: PanelService, useValue: { updateCalendarView } },
    ],
  });
  const fixture = TestBed.createComponent(CalendarViewDialogComponent);
  fixture.componentRef.setInput('panel', aPanel({ calendarViewId }));
  // Subscribed before the dialog opens, so no announcement can be missed.
  const linked = vi.fn();
  fixture.componentInstance.newCalendarLink.subscribe(linked);
  fixture.autoDetectChanges();
  fixture.componentInstance.open();
  await fixture.whenStable();
  const press = async (selector: string, text: string) => {
    // Buttons that show only an icon are found by their label, the others by their text.
    const isWanted = (element: Element) => element.textContent?.trim() === text || element.getAttribute('aria-label') === text;
    // Searches the whole document, so overlays drawn outside the component's own element are found
    // too.
    (await vi.waitUntil(() => [...document.querySelectorAll<HTMLElement>(selector)].find(isWanted))).click();
    await fixture.whenStable();
  };
  const chooseMain = async (name: string) => {
    await press('button', 'Hauptkalender wählen');
    await press('p-listbox li', name);
  };
  return { press, chooseMain, linked, updateCalendarView };
}

it('gives a panel its first calendar view', async () => {
  const { press, chooseMain, linked, updateCalendarView } = await openFor();
  await press('button', 'Verlinken');
  expect(updateCalendarView).not.toHaveBeenCalled(); // no calendar yet

  await chooseMain('Freizeit');
  await press('button', 'Verlinken');
  // Apart from the calendar, these are the values with which the dialog's signals start, as a
  // panel without a view loads none.
  const chosen = { calendarId: 3, viewType: RecurrenceKind.Week, allowDateChange: true, showDateRange: true, additionalCalendarIds: [] };
  expect(updateCalendarView).toHaveBeenCalledWith(7, chosen);
  expect(linked).toHaveBeenCalledOnce();
});

it('changes a view; the main calendar is none of the further ones', async () => {
  const { press, chooseMain, linked, updateCalendarView } = await openFor(5);
  // The stored view has calendar 1 as main and 2 and 3 as further ones. Making 2 the main one must
  // take it out of the others, which leaves only 3.
  await chooseMain('Geburtstage');
  await press('button', 'Verlinken');
  // The id is left out because the view is written under the panel's number, 7.
  const { id: _, ...changed } = { ...view, calendarId: 2, additionalCalendarIds: [3] };
  expect(updateCalendarView).toHaveBeenCalledWith(7, changed);
  // The panel had a view before, so nothing new is announced.
  expect(linked).not.toHaveBeenCalled();
});
