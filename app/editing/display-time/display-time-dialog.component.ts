import { ChangeDetectionStrategy, Component, type OnInit, computed, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { FloatLabel } from 'primeng/floatlabel';
import { MultiSelect } from 'primeng/multiselect';
import { Select } from 'primeng/select';
import { DisplayTimeService } from '../../core/boards/display-time.service';
import { type DisplayTimeChoice, DisplayTimeOption } from '../../model/options/display-time-option';
import { Weekdays } from '../../model/options/weekdays';
import { datePicker } from '../../staff-kit/date-picker/date-picker';
import { ConfirmCancelFooterComponent } from '../../shell/confirm-dialog/confirm-cancel-footer.component';

const withStart: readonly DisplayTimeChoice[] = ['Anzeigen ab', 'Anzeigen zwischen', 'Anzeigen zwischen (Jährlich)'];
const withEnd: readonly DisplayTimeChoice[] = ['Anzeigen bis', 'Anzeigen zwischen', 'Anzeigen zwischen (Jährlich)'];

/**
 * Has it chosen when a page, or a part of another board, is shown. It stands in a window of its host: with buttons of its
 * own or, in the page's settings, without, where it tells each change at once.
 */
@Component({
  selector: 'frontend-display-time-dialog',
  imports: [ConfirmCancelFooterComponent, datePicker, FloatLabel, FormsModule, MultiSelect, Select],
  templateUrl: './display-time-dialog.component.html',
  styleUrl: './display-time-dialog.component.css',
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DisplayTimeDialogComponent implements OnInit {
  private readonly displayTimeService = inject(DisplayTimeService);

  /** Read once. */
  readonly displayTimeString = input<string | null>();
  readonly pageSettingsMode = input(false);
  /** The text to store; null: always shown; nothing: cancelled. */
  readonly dialogResult = output<string | null | undefined>();
  /** The end lies before the start. Only in the page's settings. */
  readonly dateErrorChange = output<boolean>();

  protected readonly displayOptions = [...this.displayTimeService.displayOptions];
  protected readonly weekdays = Weekdays;
  /** Changed in place. */
  protected readonly data = signal(new DisplayTimeOption(), { equal: () => false });
  protected readonly dateError = signal(false);
  protected readonly hasStart = computed(() => withStart.includes(this.data().option));
  protected readonly hasEnd = computed(() => withEnd.includes(this.data().option));
  protected readonly hasWeekdays = computed(() => this.data().option === 'Anzeigen an Wochentagen');
  protected readonly isValidData = computed(() => !this.dateError() && this.displayTimeService.isValidTimingData(this.data()));

  ngOnInit(): void {
    const data = this.displayTimeService.createDisplayTimeData(this.displayTimeString());
    endNextYear(data);
    this.data.set(data);
  }

  protected change(changes: Partial<Pick<DisplayTimeOption, 'option' | 'startDate' | 'endDate' | 'weekdays'>>): void {
    const data = Object.assign(this.data(), changes);
    // A later start takes the end with it: in the next year, it would leave no day out.
    if (!changes.startDate) endNextYear(data);
    else if (!isDateRangeValid(data)) data.endDate = new Date(changes.startDate);
    this.data.set(data);
    if (this.pageSettingsMode()) this.tellChange();
  }

  protected save(): void {
    if (!this.dateError()) this.dialogResult.emit(this.displayTimeService.createTimingString(this.data()));
  }

  private tellChange(): void {
    this.dateError.set(!isDateRangeValid(this.data()));
    this.dateErrorChange.emit(this.dateError());
    this.save();
  }
}

function isDateRangeValid({ startDate, endDate }: DisplayTimeOption): boolean {
  return !startDate || !endDate || endDate >= startDate;
}

/** A yearly range may go over New Year. Its dates are stored without their years. */
function endNextYear(data: DisplayTimeOption): void {
  const { option, startDate, endDate } = data;
  if (option !== 'Anzeigen zwischen (Jährlich)' || !startDate || !endDate || endDate >= startDate) return;
  const inYear = (year: number) => new Date(year, endDate.getMonth(), endDate.getDate());
  let year = startDate.getFullYear();
  // Not each year has a 29 February.
  while (inYear(year) < startDate || inYear(year).getDate() !== endDate.getDate()) year++;
  data.endDate = inYear(year);
}
