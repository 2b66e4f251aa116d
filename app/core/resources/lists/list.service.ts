import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { CollectionList } from '../../../model/lists/collection-list';
import type { ListGroup } from '../../../model/lists/list-group';
import type {
  ListEntryRecord,
  ListEntryRequest,
  ListGroupRecord,
  ListGroupRequest,
  ListRecord,
  ListRequest,
} from '../../../model/mappers/records/list.record';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { ownFields } from '../../platform/http/group-fields';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { failureText, showFailure } from '../../dialogs/toast/request-failure';
import { ToastService } from '../../dialogs/toast/toast.service';

const lists = 'dadez-list/lists';
const groups = 'dadez-list/groups';

/** The lists in which people sign in and out, their entries and the groups of the lists. */
@Injectable({ providedIn: 'root' })
export class ListService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly toastService = inject(ToastService);

  createList(list: CollectionList | ListRequest): Observable<void> {
    const { name, description, enabled, logOutAllowed, groupIds, executionTime, cronExpression } = list;
    const request = { name, description, enabled, logOutAllowed, groupIds, executionTime, cronExpression };
    return this.coreHttpService.postData(lists, request).pipe(mapToVoid());
  }

  getAllLists(): Observable<ListRecord[]> {
    return this.coreHttpService.getAll(lists);
  }

  getListById(id: number): Observable<ListRecord> {
    return this.coreHttpService.get(`${lists}/${id}`);
  }

  updateList(id: number, list: CollectionList | ListRequest): Observable<void> {
    return this.coreHttpService.putData(`${lists}/${id}`, list).pipe(mapToVoid());
  }

  deleteList(id: number): Observable<void> {
    return this.coreHttpService.delete(`${lists}/${id}`).pipe(mapToVoid());
  }

  getAllListEntries(id: number): Observable<ListEntryRecord[]> {
    return this.coreHttpService.getAll(`${lists}/${id}/entries`);
  }

  /** Empties the list. */
  deleteListEntries(id: number): Observable<void> {
    return this.coreHttpService.delete(`${lists}/${id}/entries`).pipe(mapToVoid());
  }

  getAllGroups(): Observable<ListGroupRecord[]> {
    return this.coreHttpService.getAll(groups);
  }

  createGroup({ name, description, parentGroup }: ListGroup): Observable<void> {
    const request: ListGroupRequest = { name, description, parentGroupId: parentGroup?.id };
    return this.coreHttpService.postData(groups, request).pipe(mapToVoid());
  }

  updateGroup(id: number, group: ListGroup | ListGroupRecord): Observable<void> {
    return this.coreHttpService.putData(`${groups}/${id}`, ownFields(group)).pipe(mapToVoid());
  }

  deleteGroup(id: number): Observable<void> {
    return this.coreHttpService.delete(`${groups}/${id}`).pipe(mapToVoid());
  }

  createEntry({ firstname, lastname, listId, status }: ListEntryRequest): Observable<void> {
    return this.coreHttpService.postData('dadez-list/entries', { firstname, lastname, listId, status }).pipe(mapToVoid());
  }

  /** Tells why a list could not be created or changed. */
  handleHttpError(error: unknown): void {
    const taken = 'Der Liste existiert bereits. Bitte wählen Sie einen anderen Listenname.';
    this.displayError(failureText(error, { 409: taken }), error);
  }

  displayError(message: string, error: unknown): void {
    showFailure(this.toastService, message, error);
  }
}
