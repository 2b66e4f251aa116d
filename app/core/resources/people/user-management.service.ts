/*
 * Sends what staff do with accounts to the core service and hands the replies back as observables.
 * The kind of user picks the base path in `getUrl`, and `urlOf` adds the id for requests about one
 * account. User records from the service pass through `userDetails`, while drafts and changes go
 * out through two different mappers. Writes whose reply doesn't matter are reduced to void. The
 * class keeps no users itself, and a caller whose request fails can hand the error to
 * `handleHttpError` for a toast.
 */
import { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, Subject, map } from 'rxjs';
import { readEach } from '../../../model/mappers/reading';
import type { UserRecord } from '../../../model/mappers/records/user.record';
import { type GroupReference, type RoleRecord, type UserDetails, type UserDraft, userDetails } from '../../../model/users/user-details';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { foundBy } from '../../platform/http/found-by';
import { DtoMapperService } from '../mappers/dto-mapper.service';
import { RequestMapperService } from '../mappers/request-mapper.service';
import { failureText, showFailure } from '../../dialogs/toast/request-failure';
import { ToastService } from '../../dialogs/toast/toast.service';
import { type PasswordPolicy, getPasswordWarnings, validatePassword } from './password-policy';
import { UserKind } from './user-kind';

/** One participant's login card. */
export interface CardRequest {
  id: string;
  /** Printed on the card. */
  label: string;
  password: string;
  generateRandomPassword: boolean;
}

/** Users and participants, as staff manage them. Failed requests are the callers' to report. */
@Injectable({ providedIn: 'root' })
export class UserManagementService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly dtoMapper = inject(DtoMapperService);
  private readonly requestMapper = inject(RequestMapperService);
  private readonly toastService = inject(ToastService);

  /** Somebody was saved whose window had been closed by then. */
  readonly savedLate$ = new Subject<void>();

  /**
   * Any kind but `Student` leads to `admin/users`, so a further kind would go there too unless it
   * gets a case of its own.
   */
  getUrl(kind: UserKind): string {
    return kind === UserKind.Student ? 'admin/students' : 'admin/users';
  }

  getAll(kind: UserKind, onlyEnabled = false, withAssignments = false): Observable<UserDetails[]> {
    // A flag that is `false` still goes out as a parameter, except the one for assignments:
    // spreading `false` adds no key, so `IncludeAssignments` is either `true` or left out.
    const params = new HttpParams({
      fromObject: {
        IncludeRoles: true,
        IncludeRights: false,
        IncludeGroups: true,
        OnlyEnabled: onlyEnabled,
        Brief: false,
        ...(withAssignments && { IncludeAssignments: true }),
      },
    });
    return this.coreHttpService
      .getAll<UserRecord[]>(this.getUrl(kind), params)
      .pipe(map((records) => readEach(records, 'users', userDetails)));
  }

  /** As he is stored now, with all that goes back when he is changed: also whom he looks after. */
  getById(id: string, kind: UserKind): Observable<UserDetails> {
    // Loads the whole list and searches it, so one lookup costs as much as `getAll`. Disabled
    // accounts are found as well, because `onlyEnabled` is `false`. Assignments are asked for with
    // `UserKind.User` only.
    return this.getAll(kind, false, kind === UserKind.User).pipe(foundBy((user) => user.id === id));
  }

  create(user: UserDraft, kind: UserKind): Observable<UserDetails> {
    return this.postUser(this.getUrl(kind), user);
  }

  /** The service sends the invitation. */
  createAndInvite(user: UserDraft, kind: UserKind): Observable<UserDetails> {
    return this.postUser(`${this.getUrl(kind)}/invite`, user);
  }

  private postUser(path: string, user: UserDraft): Observable<UserDetails> {
    // The result is read from the reply, so callers get the user as the service returned him, with
    // his id, and not the draft they passed in.
    return this.coreHttpService.postData<UserRecord>(path, this.dtoMapper.fromUser(user)).pipe(map(userDetails));
  }

  /** Roles, groups and password have requests of their own. */
  update(id: string, user: UserDetails, kind: UserKind): Observable<void> {
    // Goes through the request mapper, not the DTO mapper used for creating; a new field of a user
    // may have to be handled in both.
    return this.coreHttpService.putData(this.urlOf(id, kind), this.requestMapper.fromUser(user)).pipe(mapToVoid());
  }

  getRoles(): Observable<RoleRecord[]> {
    return this.readRoles(UserKind.User);
  }

  getStudentRoles(): Observable<RoleRecord[]> {
    return this.readRoles(UserKind.Student);
  }

  private readRoles(kind: UserKind): Observable<RoleRecord[]> {
    // `GroupType` carries the kind itself, so the values of `UserKind` are part of the request and
    // can't be changed on this side alone.
    const params = new HttpParams({
      fromObject: { IncludeMembers: false, IncludeRights: false, Brief: false, GroupType: kind },
    });
    return this.coreHttpService.getAll('admin/roles', params);
  }

  /**
   * Only the ids go out, as a plain array, so callers may pass whole role records or just objects
   * with an `id`.
   */
  addRoles(id: string, roles: Pick<RoleRecord, 'id'>[], kind: UserKind): Observable<void> {
    return this.coreHttpService.postData(`${this.urlOf(id, kind)}/roles`, idsOf(roles)).pipe(mapToVoid());
  }

  removeRoles(id: string, roles: Pick<RoleRecord, 'id'>[], kind: UserKind): Observable<void> {
    // The ids travel in the body of the DELETE, since the address names only the account and its
    // roles, not which of them are to go.
    return this.coreHttpService.deleteWithBody(`${this.urlOf(id, kind)}/roles`, idsOf(roles)).pipe(mapToVoid());
  }

  addGroups(id: string, groups: Pick<GroupReference, 'id'>[], kind: UserKind): Observable<void> {
    return this.coreHttpService.postData(`${this.urlOf(id, kind)}/groups`, idsOf(groups)).pipe(mapToVoid());
  }

  removeGroups(id: string, groups: Pick<GroupReference, 'id'>[], kind: UserKind): Observable<void> {
    return this.coreHttpService.deleteWithBody(`${this.urlOf(id, kind)}/groups`, idsOf(groups)).pipe(mapToVoid());
  }

  setUserPassword(id: string, body: { password: string; isPasswordTemporary: boolean }, kind: UserKind): Observable<void> {
    // The body goes out unchanged, so its property names are part of the request.
    return this.coreHttpService.putData(`${this.urlOf(id, kind)}/password`, body).pipe(mapToVoid());
  }

  /** The service sets a random password. */
  resetUserPassword(id: string, kind: UserKind): Observable<void> {
    return this.coreHttpService.postData(`${this.urlOf(id, kind)}/password/action/reset`, null).pipe(mapToVoid());
  }

  /** One PDF document with all cards. */
  generateStudentCards(kind: UserKind, cards: CardRequest[]): Observable<Blob> {
    return this.coreHttpService.postDataWithBlobResponse(`${this.getUrl(kind)}/card`, cards);
  }

  /** A PNG picture; codes made before no longer work. */
  generateUserQRLogin(userId: string, body: { password: string }): Observable<Blob> {
    // Takes no kind: the path starts with `admin/users` for every account, unlike those built by
    // `urlOf`. `revokeUserCard` deletes at this same address.
    return this.coreHttpService.postDataWithBlobResponse(`admin/users/${userId}/qr-login`, body);
  }

  revokeUserCard(userId: string): Observable<void> {
    return this.coreHttpService.delete(`admin/users/${userId}/qr-login`).pipe(mapToVoid());
  }

  removeFullUser(userId: string): Observable<void> {
    return this.coreHttpService.delete(`admin/users/${userId}/remove`).pipe(mapToVoid());
  }

  /** Takes over what has changed on the identity server. */
  syncData(): Observable<void> {
    return this.coreHttpService.postData('admin/sync', undefined).pipe(mapToVoid());
  }

  getPasswortPolicy(): Observable<PasswordPolicy> {
    return this.coreHttpService.get('admin/users/password/policy');
  }

  getAvatar(picturePath: string): Observable<Blob> {
    return this.coreHttpService.getBinary(`files/pictures/${picturePath}`);
  }

  /** Gives the stored picture's location; its last path segment is the `picturePath`. */
  uploadAvatar(file: File): Observable<string> {
    return this.coreHttpService.postFile('files/pictures', file);
  }

  validatePassword(user: UserDetails, password: string, policy: PasswordPolicy): string[] {
    // The bare name means the imported function, not this method, so there is no recursion.
    // `getPasswordWarnings` works the same way.
    return validatePassword(user, password, policy);
  }

  getPasswordWarnings(password: string): string[] {
    return getPasswordWarnings(password);
  }

  /** Tells why a user could not be created or changed. */
  handleHttpError(error: unknown): void {
    const taken = 'Der Benutzername existiert bereits. Bitte wählen Sie einen anderen Benutzernamen.';
    // Status 409 gets the text about the taken user name; for other failures the words are left to
    // `failureText`.
    this.displayError(failureText(error, { 409: taken }), error);
  }

  displayError(message: string, error: unknown): void {
    showFailure(this.toastService, message, error);
  }

  private urlOf(id: string, kind: UserKind): string {
    return `${this.getUrl(kind)}/${id}`;
  }
}

/**
 * Keeps order and duplicates. An empty list gives `[]` and the request is sent all the same, so a
 * caller who wants to spare it has to check first.
 */
function idsOf(records: { id: string }[]): string[] {
  return records.map(({ id }) => id);
}
