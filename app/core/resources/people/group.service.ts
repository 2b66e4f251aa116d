/*
 * Reads and changes groups through the core service, with one set of methods for both kinds of
 * people. The kind picks the base address, and all requests for groups and their members are built
 * on it. Creating, updating and deleting pass through one operator that raises a shared counter on
 * success. Screens can follow that counter through `version` and then load the groups again, as no
 * list is kept here.
 */
import { HttpParams } from '@angular/common/http';
import { Injectable, inject, signal } from '@angular/core';
import { type Observable, type OperatorFunction, map } from 'rxjs';
import { fromGroupDto } from '../../../model/mappers/group.mapper';
import { readEach } from '../../../model/mappers/reading';
import type { GroupRecord, GroupRequest } from '../../../model/mappers/records/group.record';
import type { UserRecord } from '../../../model/mappers/records/user.record';
import type { Group, GroupDraft } from '../../../model/users/group';
import { type UserDetails, userDetails } from '../../../model/users/user-details';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { allGroups, wholeGroup } from '../../platform/http/group-fields';
import { foundBy } from '../../platform/http/found-by';
import { UserKind } from './user-kind';

/** Groups of users and groups of participants. */
@Injectable({ providedIn: 'root' })
export class GroupService {
  private readonly coreHttpService = inject(CoreHttpService);

  /**
   * Private, so that others can read the number but not raise it.
   */
  private readonly changes = signal(0);
  /** Another number whenever a group was made, changed or deleted here: time to ask for them again. */
  readonly version = this.changes.asReadonly();

  getUrl(kind: UserKind): string {
    // A group's id has to be used with the kind it was read with, since the two kinds live under
    // different addresses.
    return kind === UserKind.Student ? 'admin/student-groups' : 'admin/groups';
  }

  /** The groups at the top, each with the tree below it. */
  getAll(kind: UserKind): Observable<Group[]> {
    // Members are left out here; `getMember` asks for those of a single group.
    const params = new HttpParams({ fromObject: { IncludeMembers: false, Tree: true, Brief: false } });
    return this.coreHttpService
      .getAll<GroupRecord[]>(this.getUrl(kind), params)
      .pipe(map((records) => readEach(records, 'groups', fromGroupDto)));
  }

  /** As it is stored now. */
  getById(id: string, kind: UserKind): Observable<Group> {
    // Loads all groups of this kind and looks among them, so each subscription costs a request for
    // the whole tree.
    return this.getAll(kind).pipe(
      map(allGroups),
      foundBy((group) => group.id === id),
    );
  }

  create(group: GroupDraft, kind: UserKind): Observable<void> {
    // Fields are named one by one, so anything else that the draft object carries is not sent.
    const request: GroupRequest = {
      name: group.name,
      description: group.description,
      parentGroupId: group.parentGroupId,
      picturePath: group.picturePath,
      rootGridId: group.rootGridId,
      studentGridTemplateId: group.studentGridTemplateId,
      jumpToActivePage: group.jumpToActivePage,
      dynamicViewMode: group.dynamicViewMode,
    };
    return this.coreHttpService.postData(this.getUrl(kind), request).pipe(this.noteChange());
  }

  getMember(groupId: string, kind: UserKind): Observable<UserDetails[]> {
    return this.coreHttpService
      .getAll<UserRecord[]>(`${this.getUrl(kind)}/${groupId}/member`)
      .pipe(map((records) => readEach(records, 'members of a group', userDetails)));
  }

  update(groupId: string, group: Group, kind: UserKind): Observable<void> {
    // Needs the complete group, not just the changed fields: callers spread the one they read and
    // replace what is new.
    return this.coreHttpService.putData(`${this.getUrl(kind)}/${groupId}`, wholeGroup(group)).pipe(this.noteChange());
  }

  delete(groupId: string, kind: UserKind): Observable<void> {
    return this.coreHttpService.delete(`${this.getUrl(kind)}/${groupId}`).pipe(this.noteChange());
  }

  private noteChange(): OperatorFunction<unknown, void> {
    // Runs only when the request emits an answer, so a failed one leaves the number as it was. The
    // answer itself is dropped, hence `void`: whoever needs the new record has to read it again.
    return map(() => this.changes.update((version) => version + 1));
  }

  getAvatar(picturePath: string): Observable<Blob> {
    return this.coreHttpService.getBinary(`files/pictures/${picturePath}`);
  }

  /** Gives the stored picture's location; its last path segment is the `picturePath`. */
  uploadAvatar(file: File): Observable<string> {
    // Does not raise `version`, because no group has changed yet; the path must still be saved
    // with `create` or `update`.
    return this.coreHttpService.postFile('files/pictures', file);
  }
}
