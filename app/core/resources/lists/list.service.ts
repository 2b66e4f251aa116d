/*
 * Turns lists, their entries and their groups into requests to the core service and its records
 * back into the app's models. Reads pass through the mappers, while writes drop the answer and
 * only tell that they are done. Nothing is kept here, so after a change callers have to read again
 * to see it. Failures pass through to the subscriber, who can hand them to handleHttpError or
 * displayError to show them.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import type { CollectionList, ListDraft, ListEntry } from '../../../model/lists/collection-list';
import type { ListGroup, ListGroupDraft } from '../../../model/lists/list-group';
import { fromListDto, fromListEntryDto, fromListGroupDto, toListRequest } from '../../../model/mappers/list.mapper';
import { readEach } from '../../../model/mappers/reading';
import type {
  ListEntryRecord,
  ListEntryRequest,
  ListGroupRecord,
  ListGroupRequest,
  ListRecord,
} from '../../../model/mappers/records/list.record';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { allGroups, wholeGroup } from '../../platform/http/group-fields';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { foundBy } from '../../platform/http/found-by';
import { failureText, showFailure } from '../../dialogs/toast/request-failure';
import { ToastService } from '../../dialogs/toast/toast.service';

const lists = 'dadez-list/lists';
const groups = 'dadez-list/groups';

/** The lists in which people sign in and out, their entries and the groups of the lists. */
@Injectable({ providedIn: 'root' })
export class ListService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly toastService = inject(ToastService);

  createList(list: ListDraft): Observable<void> {
    // Only these seven fields are sent for a new list; whatever else toListRequest yields stays
    // out. updateList sends its result whole.
    const { name, description, enabled, logOutAllowed, groupIds, executionTime, cronExpression } = toListRequest(list);
    const request = { name, description, enabled, logOutAllowed, groupIds, executionTime, cronExpression };
    return this.coreHttpService.postData(lists, request).pipe(mapToVoid());
  }

  getAllLists(): Observable<CollectionList[]> {
    return this.coreHttpService.getAll<ListRecord[]>(lists).pipe(map((records) => readEach(records, 'lists', fromListDto)));
  }

  getListById(id: number): Observable<CollectionList> {
    return this.coreHttpService.get<ListRecord>(`${lists}/${id}`).pipe(map(fromListDto));
  }

  /**
   * The address comes from id and the body from list, so both must belong to the same list;
   * nothing compares them here.
   */
  updateList(id: number, list: CollectionList): Observable<void> {
    return this.coreHttpService.putData(`${lists}/${id}`, toListRequest(list)).pipe(mapToVoid());
  }

  /**
   * For id 5 this addresses lists/5, the list itself, whereas deleteListEntries addresses
   * lists/5/entries.
   */
  deleteList(id: number): Observable<void> {
    return this.coreHttpService.delete(`${lists}/${id}`).pipe(mapToVoid());
  }

  getAllListEntries(id: number): Observable<ListEntry[]> {
    return this.coreHttpService
      .getAll<ListEntryRecord[]>(`${lists}/${id}/entries`)
      .pipe(map((records) => readEach(records, 'entries of a list', fromListEntryDto)));
  }

  /** Empties the list. */
  deleteListEntries(id: number): Observable<void> {
    return this.coreHttpService.delete(`${lists}/${id}/entries`).pipe(mapToVoid());
  }

  /** The groups at the top, each with the tree below it. */
  getAllGroups(): Observable<ListGroup[]> {
    return this.coreHttpService
      .getAll<ListGroupRecord[]>(groups)
      .pipe(map((records) => readEach(records, 'list groups', fromListGroupDto)));
  }

  /** As it is stored now. */
  getGroupById(id: number): Observable<ListGroup> {
    // Reads all groups even for a single one. They arrive as trees, so allGroups is applied before
    // the search by id, which is meant to reach groups below the top as well.
    return this.getAllGroups().pipe(
      map(allGroups),
      foundBy((group) => group.id === id),
    );
  }

  createGroup({ name, description, parentGroupId }: ListGroupDraft): Observable<void> {
    // Names the fields one by one, so further properties that the given object may carry at
    // runtime are not sent. createEntry does the same.
    const request: ListGroupRequest = { name, description, parentGroupId };
    return this.coreHttpService.postData(groups, request).pipe(mapToVoid());
  }

  /**
   * Takes a whole ListGroup rather than a draft and sends what wholeGroup makes of it; as in
   * updateList, id alone decides which group is addressed.
   */
  updateGroup(id: number, group: ListGroup): Observable<void> {
    return this.coreHttpService.putData(`${groups}/${id}`, wholeGroup(group)).pipe(mapToVoid());
  }

  deleteGroup(id: number): Observable<void> {
    return this.coreHttpService.delete(`${groups}/${id}`).pipe(mapToVoid());
  }

  /**
   * The list is named by listId in the body, while reading and emptying name it in the address.
   */
  createEntry({ firstname, lastname, listId, status }: ListEntryRequest): Observable<void> {
    return this.coreHttpService.postData('dadez-list/entries', { firstname, lastname, listId, status }).pipe(mapToVoid());
  }

  /** Tells why a list could not be created or changed. */
  handleHttpError(error: unknown): void {
    // Passed on for status 409, the HTTP code for a conflict; for other failures failureText gets
    // no wording from here.
    const taken = 'Der Liste existiert bereits. Bitte wählen Sie einen anderen Listenname.';
    this.displayError(failureText(error, { 409: taken }), error);
  }

  /**
   * Also for callers with a message of their own. The error goes along with the text, so
   * showFailure gets both.
   */
  displayError(message: string, error: unknown): void {
    showFailure(this.toastService, message, error);
  }
}
