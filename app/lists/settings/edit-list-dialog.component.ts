/*
 * Edits a sign-in list in a form, from its name and groups to the times at which it empties
 * itself. The form's state lies in signals: `listInformation` for the plain fields, and separate
 * ones for the reset times, which `values` joins into one draft. Saving checks this draft and
 * passes it to `record`, which makes a new list or merges the changes into the stored one. The
 * same draft, compared with `before`, tells whether there are unsaved changes.
 */
import { ChangeDetectionStrategy, Component, ElementRef, type Signal, computed, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { TreeNode } from 'primeng/api';
import { Accordion, AccordionContent, AccordionHeader, AccordionPanel } from 'primeng/accordion';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { InputText } from 'primeng/inputtext';
import { MultiSelect } from 'primeng/multiselect';
import { Tooltip } from 'primeng/tooltip';
import { TreeSelect } from 'primeng/treeselect';
import { EMPTY, type Observable, catchError, map, tap } from 'rxjs';
import { deepEqual } from '../../core/platform/deep-equal';
import { action } from '../../core/dialogs/action';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { NewRecord } from '../../core/dialogs/new-record';
import { SharedRecord } from '../../core/dialogs/shared-record';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { ListService } from '../../core/resources/lists/list.service';
import type { CollectionList, ListDraft } from '../../model/lists/collection-list';
import type { ListGroup } from '../../model/lists/list-group';
import { Weekdays } from '../../model/options/weekdays';
import { datePicker } from '../../staff-kit/date-picker/date-picker';
import { InfoTagComponent } from '../../staff-kit/info-tag.component';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { ListDeletion } from '../list-deletion';
import { createCronExpressionString, decodeCronExpression } from './reset-times';

/** The two times make sense only together. */
function toShared<T extends ListDraft>({ executionTime, cronExpression, ...list }: T) {
  // As one field, the pair is compared and merged as a whole. Otherwise one person's single time
  // and another's weekly times could end up together in a list.
  return { ...list, reset: { executionTime, cronExpression } };
}
type SharedList = ReturnType<typeof toShared<CollectionList>>;

export interface EditedList {
  /** Absent: a new one. */
  list?: CollectionList;
  /** Those it can belong to. They may come while the dialog is open, or not at all. */
  groups: Signal<readonly ListGroup[]>;
  /** In which a new one begins: else it wouldn't be seen among those of the group. */
  groupId?: number;
}

type Section = 'general' | 'signing' | 'reset';
type Reset = 'once' | 'weekly';

/** Makes a sign-in list, or changes or deletes one. */
@Component({
  selector: 'frontend-edit-list-dialog',
  imports: [
    Accordion,
    AccordionContent,
    AccordionHeader,
    AccordionPanel,
    Button,
    Checkbox,
    datePicker,
    DialogFrameComponent,
    InfoTagComponent,
    FormsModule,
    InputText,
    MultiSelect,
    SwitchRowComponent,
    Tooltip,
    TreeSelect,
  ],
  templateUrl: './edit-list-dialog.component.html',
  styleUrl: './edit-list-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditListDialogComponent {
  private readonly listService = inject(ListService);
  private readonly listDeletion = inject(ListDeletion);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  private readonly dialog = injectDialog<EditedList>('No groups were given for the list');

  protected readonly list = this.dialog.data.list;
  /**
   * Holds the whole list, including what the form doesn't show, such as the id. The reset times in
   * it are only the starting point: `values` replaces them.
   */
  protected readonly listInformation = signal<ListDraft>(this.list ?? this.newList());
  /**
   * Computed from a signal, so the options fill in when the groups arrive after the dialog has
   * opened.
   */
  protected readonly groupOptions = computed(() => this.dialog.data.groups().map(toOption));
  /**
   * For display only. An id without a matching option is missing here but stays in `groupIds`, and
   * that is what gets saved.
   */
  protected readonly selectedGroups = computed(() => findGroupsByIds(this.groupOptions(), this.listInformation().groupIds));

  protected readonly weekdayOptions = Weekdays;
  /**
   * Decoded once. `missingReset` later compares dates with this very object, so it must not be
   * computed afresh.
   */
  private readonly stored = storedReset(this.listInformation());
  protected readonly reset = signal<Reset | undefined>(this.stored.reset);
  protected readonly timestampTimerTicker = signal<Date | null>(this.stored.once);
  protected readonly timeCronTicker = signal<Date | null>(this.stored.time);
  protected readonly weekdays = signal<readonly string[]>(this.stored.weekdays);

  protected readonly section = signal<Section>('general');
  protected readonly submitted = signal(false);
  protected readonly isNameMissing = computed(() => !this.listInformation().name.trim());
  /**
   * Gives the message to show, or an empty text when all is well. A stored date that has passed is
   * accepted as long as it is still the same `Date` object, so an old list can be renamed without
   * a new date. A newly picked one must lie ahead: 10:15:00 picked at 10:15:20 is refused.
   */
  protected readonly missingReset = computed(() => {
    const once = this.timestampTimerTicker();
    if (this.reset() === 'once' && !once) return 'Zeitpunkt ist erforderlich.';
    // Whoever picks only a day gets the present minute from the calendar.
    if (this.reset() === 'once' && once !== this.stored.once && once! <= new Date()) return 'Der Zeitpunkt muss in der Zukunft liegen.';
    if (this.reset() === 'weekly' && !(this.timeCronTicker() && this.weekdays().length)) return 'Wochentage und Uhrzeit sind erforderlich.';
    return '';
  });
  private readonly nameField = viewChild.required<ElementRef<HTMLInputElement>>('nameField');

  protected readonly save = action(() => this.saveList(), {
    failure: 'Die Liste konnte nicht gespeichert werden.',
    done: () => this.dialog.close(),
  });

  /**
   * `list` decides the kind of record for as long as the dialog is open, and `saveList` relies on
   * it when it uses `this.list!`.
   */
  private readonly record = this.list ? this.sharedRecord(this.list) : this.newRecord();
  /**
   * Must come after the signals that `values` reads. It is taken through `values` too, so both
   * sides of a comparison have the same form, with seconds cut off and the weekly times written
   * the same way.
   */
  private readonly before = this.values();

  constructor() {
    // Compares contents, so a text that is typed and then taken back doesn't count as a change.
    // Neither does a date picked for a way of resetting that is switched off.
    protectChanges(() => !deepEqual(this.values(), this.before));
  }

  protected change(changes: Partial<ListDraft>): void {
    this.listInformation.update((list) => ({ ...list, ...changes }));
  }

  /** Until somebody chooses, the list stays in its groups, whether they can be shown or not. */
  protected chooseGroups(groups: readonly TreeNode<ListGroup>[]): void {
    // Replaces all ids by those chosen, so from here on groups that weren't among the options are
    // dropped. `data` is set on each node by `toOption`.
    this.change({ groupIds: groups.map(({ data }) => data!.id) });
  }

  /** One way at most; what was picked for the other stays there to be read. */
  protected toggleReset(reset: Reset, isOn: boolean): void {
    // Switching one way on replaces the other, because both share a single signal.
    this.reset.set(isOn ? reset : undefined);
  }

  protected deleteList(list: CollectionList): void {
    // Closes only on a value, so the dialog stays open when people decline or the deletion fails.
    this.listDeletion.deleteList(list).subscribe(() => this.dialog.close());
  }

  /**
   * Completes without a value when something is missing or the request fails, and in both cases
   * what was typed stays in the signals.
   */
  private saveList(): Observable<unknown> {
    this.submitted.set(true);
    if (!this.isDialogDataValid()) return EMPTY;
    // A new record is given just the name. The functions from `newRecord` take the other fields
    // from `values` themselves.
    const request: Observable<unknown> =
      this.record instanceof NewRecord ? this.record.save({ name: this.values().name }) : this.update(this.record, this.list!);
    return request.pipe(
      tap(() => {
        if (this.list) this.toastService.success('Änderungen erfolgreich', 'Die Liste wurde erfolgreich geändert');
        else this.toastService.success('Liste erfolgreich angelegt', 'Die Liste wurde erfolgreich angelegt');
      }),
      catchError((error: unknown) => {
        this.listService.handleHttpError(error);
        return EMPTY;
      }),
    );
  }

  /**
   * `known` is the list as it was when the dialog opened. If it empties itself at 08:00:30,
   * `before` and `values` both say 08:00:00; being equal, they count as untouched, and 08:00:30 is
   * sent. Without this, saving a new name would also shift the time.
   */
  private update(record: SharedRecord<SharedList>, known: CollectionList): Observable<unknown> {
    const { reset, ...list } = toShared(this.values());
    // Times that nobody has touched stay as they were stored: here they are written in another way.
    return record.save({ ...list, reset: deepEqual(reset, toShared(this.before).reset) ? toShared(known).reset : reset });
  }

  /**
   * The functions read `values` when they are called and not now, so another attempt sends what
   * the form says by then. In the update, `made` comes first: it supplies the id, and the form's
   * values win over the rest.
   */
  private newRecord(): NewRecord<Pick<ListDraft, 'name'>, CollectionList> {
    return new NewRecord(
      () => this.listService.getAllLists(),
      () => this.listService.createList(this.values()),
      (made) => this.listService.updateList(made.id, { ...made, ...this.values() }),
    );
  }

  /**
   * What is read and what is known both pass through `toShared`, so they can be compared field by
   * field. `write` spreads `reset` out again, since the service expects the two times side by
   * side.
   */
  private sharedRecord(list: CollectionList): SharedRecord<SharedList> {
    const read = () => this.listService.getListById(list.id).pipe(map((stored) => toShared(stored)));
    const write = ({ reset, ...changed }: SharedList) => this.listService.updateList(list.id, { ...changed, ...reset });
    return new SharedRecord(this.dialogs, toShared(list), read, write);
  }

  /** What is missing may lie in a section that is closed. */
  private isDialogDataValid(): boolean {
    // The name goes first: if a time is missing too, that section opens only at the next attempt.
    if (this.isNameMissing()) {
      this.section.set('general');
      this.nameField().nativeElement.focus();
    } else if (this.missingReset()) this.section.set('reset');
    return !this.isNameMissing() && !this.missingReset();
  }

  private newList(): ListDraft {
    const { groupId } = this.dialog.data;
    // Tested against undefined, so an id of 0 would count as a group.
    const groupIds = groupId === undefined ? [] : [groupId];
    return { name: '', description: '', enabled: true, logOutAllowed: true, groupIds, cronExpression: '' };
  }

  /**
   * Builds what would be saved now, with at most one of the two times. If a way is switched on but
   * lacks its date or time, the result is the same as for no reset; `isDialogDataValid` stops that
   * before it is saved.
   */
  private values(): ListDraft {
    const [once, time] = [this.timestampTimerTicker(), this.timeCronTicker()];
    // Clears both times taken over from the stored list. Otherwise a list that changes from a
    // single reset to a weekly one would keep its old date.
    const list = { ...this.listInformation(), executionTime: undefined, cronExpression: undefined };
    if (this.reset() === 'once' && once) return { ...list, executionTime: withoutSeconds(once) };
    if (this.reset() === 'weekly' && time)
      return { ...list, cronExpression: createCronExpressionString({ time, weekdays: this.weekdays() }) };
    return { ...list, cronExpression: '' };
  }
}

/** A list that has both empties itself once. */
function storedReset({ executionTime, cronExpression }: ListDraft) {
  const none = { reset: undefined, once: null, time: null, weekdays: [] };
  // Tested before the weekly times, so the date wins when both are stored. The same `Date` object
  // is passed on, not a copy.
  if (executionTime) return { ...none, reset: 'once' as const, once: executionTime };
  return cronExpression ? { ...none, reset: 'weekly' as const, ...decodeCronExpression(cronExpression) } : none;
}

/**
 * Turns 08:15:42.300 into 08:15:00.000. It works on a copy because `setSeconds` changes the
 * object, and the one given belongs to a signal.
 */
function withoutSeconds(time: Date): Date {
  const whole = new Date(time);
  whole.setSeconds(0, 0);
  return whole;
}

/**
 * Converts a group along with all those below it. The group itself travels in `data`, so a choice
 * can be turned back into ids.
 */
function toOption(group: ListGroup): TreeNode<ListGroup> {
  const { id, name, subGroups } = group;
  return { key: String(id), label: name || '(Unbenannt)', data: group, expanded: true, children: subGroups.map(toOption) };
}

/** A group before those in it. */
function findGroupsByIds(options: readonly TreeNode<ListGroup>[], ids: readonly number[]): TreeNode<ListGroup>[] {
  // The order follows the tree and not `ids`: with group 7 inside group 4, the ids [7, 4] give 4,
  // then 7. Ids that match no option are passed over.
  return options.flatMap((option) => [...(ids.includes(option.data!.id) ? [option] : []), ...findGroupsByIds(option.children ?? [], ids)]);
}
