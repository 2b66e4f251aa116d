/*
 * Shows a form that makes a calendar when the dialog is opened without one, and otherwise changes
 * the one it was given. Saving goes through a record object chosen once at the start, and the
 * dialog closes with a calendar only if one was made. For an existing calendar, each weekday also
 * has a button that closes the dialog and goes on to the editor of that day's panel, making the
 * panel first where there is none. Both ways out set `kept` to the present contents of the form
 * before closing, because unsaved changes are recognised by comparing the two.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { type Observable, filter, map, of, switchMap } from 'rxjs';
import { action } from '../core/dialogs/action';
import { Dialogs, injectDialog } from '../core/dialogs/dialogs';
import { NewRecord } from '../core/dialogs/new-record';
import { SharedRecord } from '../core/dialogs/shared-record';
import { mayDropChanges, protectChanges } from '../core/dialogs/unsaved-changes';
import { HistoryStateService } from '../core/navigation/history-state.service';
import { NavigationService } from '../core/navigation/navigation.service';
import { foundBy } from '../core/platform/http/found-by';
import { CalendarService } from '../core/resources/calendars/calendar.service';
import type { Calendar } from '../model/calendars/calendar';
import { NavigationOrigin } from '../model/options/navigation-origin';
import { FormFieldComponent } from '../staff-kit/form/form-field.component';
import { SwitchRowComponent } from '../staff-kit/switch-row.component';
import { DialogFrameComponent } from '../shell/dialog/dialog-frame.component';
import { NewPanel } from './events/new-panel';

/**
 * What saving may change. The panels of the weekdays are not among it: they are added by a call of
 * their own, at once and without the save button.
 */
type CalendarFields = Pick<Calendar, 'name' | 'showTimeInPanelText'>;

/** Makes a calendar, which is its result, or changes one. Open it with the header "Kalender verwalten". */
@Component({
  selector: 'frontend-calendar-dialog',
  imports: [Button, DialogFrameComponent, FormFieldComponent, FormsModule, InputText, SwitchRowComponent],
  template: `
    <frontend-dialog-frame withIcons [action]="saveCalendar">
      <frontend-form-field label="Kalendername" [error]="calendarName() ? '' : 'Kalendername ist erforderlich.'">
        <input pInputText autocomplete="off" [(ngModel)]="calendarName" />
      </frontend-form-field>
      @if (calendar) {
        <frontend-switch-row label="Uhrzeit mit im Tastentext" [(checked)]="timeInPanelText" />
        <h3 id="day-panels">Tasten für Wochentage</h3>
        <ul aria-labelledby="day-panels">
          @for (day of weekDays; track day; let index = $index) {
            @let panelId = dayPanelOf(index + 1);
            <li>
              {{ day }}
              <p-button
                [label]="panelId ? 'Taste bearbeiten' : 'Taste hinzufügen'"
                [ariaLabel]="(panelId ? 'Taste bearbeiten: ' : 'Taste hinzufügen: ') + day"
                [icon]="panelId ? 'custom-icon-edit' : 'custom-icon-add'"
                severity="secondary"
                [disabled]="onDayPanelAction.isRunning()"
                (onClick)="onDayPanelAction.run(index + 1)"
              />
            </li>
          }
        </ul>
      }
    </frontend-dialog-frame>
  `,
  styles: `
    h3 {
      margin-block: var(--space-3) var(--space);
    }
    ul {
      display: grid;
      gap: var(--space);
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      align-items: center;
      justify-content: space-between;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [NewPanel],
})
export class CalendarDialogComponent {
  private readonly calendarService = inject(CalendarService);
  private readonly navigationService = inject(NavigationService);
  private readonly newPanel = inject(NewPanel);
  private readonly dialogs = inject(Dialogs);
  /**
   * Without a calendar in its data the dialog makes a new one.
   */
  private readonly dialog = injectDialog<{ calendar?: Calendar }, Calendar>();

  /** The board to which the calendars' screens return. */
  private readonly gridId = inject(HistoryStateService).currentState.gridId;

  /**
   * As it was when the dialog opened. It is not read again here, so the labels of the weekday
   * buttons show that state too.
   */
  protected readonly calendar = this.dialog.data.calendar;
  /**
   * The fields from here on depend on their order: `kept` calls `written()` while the component is
   * being built, and that needs both signals.
   */
  protected readonly calendarName = signal(this.calendar?.name ?? '');
  protected readonly timeInPanelText = signal(this.calendar?.showTimeInPanelText ?? false);
  /**
   * Begins with Monday, since the template passes index + 1 as the weekday: Mittwoch has index 2
   * and becomes 3.
   */
  protected readonly weekDays = ['Montag', 'Dienstag', 'Mittwoch', 'Donnerstag', 'Freitag', 'Samstag', 'Sonntag'];

  protected readonly saveCalendar = action(() => this.save(), {
    failure: (error) => this.calendarService.describeFailure(error),
    done: (created) => {
      // Has to come before closing, or the form would still differ from `kept` and count as
      // unsaved.
      this.kept = this.written();
      // After a change `save` gives `false`, which becomes no result at all; whoever opened the
      // dialog gets a calendar only when one was made.
      this.dialog.close(created || undefined);
    },
  });
  /** Leads to the design of a weekday's panel, which is made where there is none. */
  protected readonly onDayPanelAction = action(
    (weekday: number) =>
      this.mayLeave().pipe(
        filter(Boolean),
        // Somebody may have made it since the list of calendars was read. Nothing else is sure to hold them.
        switchMap(() => this.calendarService.getCalendars()),
        foundBy(({ id }) => id === this.calendar!.id),
        switchMap(async ({ dayPanels }) => panelOf(weekday, dayPanels) ?? (await this.addDayPanel(weekday))),
      ),
    {
      failure: (error) => this.calendarService.describeFailure(error),
      done: (panelId) => {
        // By now the form is either unchanged or its changes have been given up in `mayLeave`, so
        // what stands there is no longer to be protected.
        this.kept = this.written();
        this.dialog.close();
        // Reached only with the id of a panel, found or just made; the board goes along so that
        // the way back to it is not lost.
        void this.navigationService.navigateToPanelEditorById(panelId, NavigationOrigin.CALENDAR_MANAGEMENT, undefined, this.gridId);
      },
    },
  );
  /**
   * Chosen once and kept while the dialog is open, so a second attempt at saving meets the same
   * record. `save` tells the two kinds apart by their class.
   */
  private readonly record = this.calendar ? this.sharedRecord(this.calendar) : this.newRecord();
  /** What stands in the form, as it was stored or given up. */
  private kept = this.written();

  constructor() {
    // Compares anew whenever it is called, so it follows later changes to `kept`.
    protectChanges(() => this.written() !== this.kept);
  }

  /** @param weekday 1 Monday to 7 Sunday */
  protected dayPanelOf(weekday: number): number | undefined {
    // Undefined for a day without a panel, for which the button then offers to add one.
    return panelOf(weekday, this.calendar?.dayPanels);
  }

  private newRecord(): NewRecord<Pick<Calendar, 'name'>, Calendar, Calendar> {
    const service = this.calendarService;
    // Gets three functions: one reads the calendars, one creates, and one renames a calendar that
    // has already been made. Creating takes only a name, so renaming passes on the time setting
    // which the made calendar has, and the result is put together from that calendar and its new
    // name.
    return new NewRecord(
      () => service.getCalendars(),
      ({ name }) => service.createCalendar(name),
      (made, { name }) => service.updateCalendar(made.id, name, made.showTimeInPanelText).pipe(map(() => ({ ...made, name }))),
    );
  }

  private sharedRecord({ id, name, showTimeInPanelText }: Calendar): SharedRecord<CalendarFields> {
    const write = (changed: CalendarFields) => this.calendarService.updateCalendar(id, changed.name, changed.showTimeInPanelText);
    // Starts from the values with which the form was filled, and gets the means to read the
    // calendar's present state and to write the changed fields.
    return new SharedRecord(this.dialogs, { name, showTimeInPanelText }, () => this.calendarService.getCalendarById(id), write);
  }

  /** Gives the new calendar. */
  private save(): Observable<Calendar | false> {
    const name = this.calendarName();
    // The check of the class also narrows the type: a new calendar is saved by its name alone, as
    // the switch for the time is shown only for existing ones.
    if (this.record instanceof NewRecord) return this.record.save({ name });
    return this.record.save({ name, showTimeInPanelText: this.timeInPanelText() }).pipe(map(() => false));
  }

  private mayLeave(): Observable<boolean> {
    // Asks only if something was changed. On `false` the `filter` in `onDayPanelAction` ends the
    // chain before calendars are read or a panel is made.
    return this.written() === this.kept ? of(true) : mayDropChanges(this.dialogs);
  }

  private written(): string {
    // As text, the fields compare by value: ["Arbeit",false] equals itself again once the switch
    // has been turned on and back off.
    return JSON.stringify([this.calendarName(), this.timeInPanelText()]);
  }

  private async addDayPanel(weekday: number): Promise<number> {
    // The panel has to exist first, because the weekday is linked to it by its id. That id is
    // returned only after the linking has succeeded; a failure in either step rejects, and the
    // editor is not opened.
    const { id } = await this.newPanel.create();
    // The calendar is there, since the weekday buttons are shown only for an existing one.
    await this.newPanel.giveTo(this.calendarService.createCalendarDayPanel(weekday, id, this.calendar!.id));
    return id;
  }
}

function panelOf(weekday: number, dayPanels: Calendar['dayPanels'] = []): number | undefined {
  // With panel 52 for day 3, weekday 3 gives 52 and weekday 2 gives undefined, on which
  // `onDayPanelAction` makes a panel. A missing list counts as empty.
  return dayPanels.find(({ dayOfWeek }) => dayOfWeek === weekday)?.panelId;
}
