import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { type Observable, EMPTY, EmptyError, catchError, defer, finalize, firstValueFrom, map, of, switchMap, tap } from 'rxjs';
import { StudentGridTemplateService } from '../core/boards/student-grid-template.service';
import { Dialogs } from '../core/dialogs/dialogs';
import { NewRecord } from '../core/dialogs/new-record';
import { SharedRecord } from '../core/dialogs/shared-record';
import { type Failure, type FailureReasons, failureText, refusalText, showFailure } from '../core/dialogs/toast/request-failure';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { UserKind } from '../core/resources/people/user-kind';
import { UserManagementService } from '../core/resources/people/user-management.service';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { editableAccessibility } from '../editing/accessibility-settings/editable-accessibility';
import type { AccessibilityConfigRequest } from '../model/mappers/records/accessibility-config.record';
import { type UserDetails, userDetails } from '../model/users/user-details';
import { PictureUploads } from './picture-uploads';
import { TemplateRuns } from './template-runs';

/** What is to hold for a person after saving. */
export interface WantedPerson {
  /** With all roles and groups; an empty id stands for somebody new. */
  user: UserDetails;
  /** A new portrait. */
  picture?: File;
  /** Of somebody new. */
  password?: string;
  isPasswordTemporary?: boolean;
  /** Somebody new gets an invitation in place of a password. */
  isInvited?: boolean;
  /** Somebody new gets a board made from this template. */
  templateId?: number | null;
  accessibility?: AccessibilityConfigRequest;
}

type NewPerson = Required<Pick<WantedPerson, 'user' | 'password' | 'isPasswordTemporary' | 'isInvited'>>;

const nameTaken = 'Der Benutzername existiert bereits. Bitte wählen Sie einen anderen Benutzernamen.';

/** A request that failed, and what people read about it. */
class FailedStep {
  constructor(
    readonly failure: Failure,
    readonly reasons: FailureReasons,
    readonly error: unknown,
  ) {}
}

/**
 * Saves one person, which takes several requests. Each of them can fail: what was done by then is remembered, and the
 * next try goes on from there. What colleagues have changed meanwhile stays. One for each dialog.
 */
@Injectable()
export class PersonSaving {
  private readonly userManagementService = inject(UserManagementService);
  private readonly templateService = inject(StudentGridTemplateService);
  private readonly templateRuns = inject(TemplateRuns);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  private readonly destroyRef = inject(DestroyRef);

  /** As the service holds the person, as far as we know. */
  private readonly stored = signal(userDetails());
  readonly person = this.stored.asReadonly();
  /** Also once a new person has been stored, though something of him may still be missing. */
  readonly isStored = computed(() => !!this.stored().id);
  private readonly pictures = inject(PictureUploads);
  private board?: { templateId: number; id: number };
  private record?: SharedRecord<UserDetails>;
  /** Of somebody new. */
  private newRecord?: NewRecord<NewPerson, UserDetails, UserDetails>;
  /** Absent for somebody new: nobody else has changed his. */
  private accessibility?: SharedRecord<AccessibilityConfigRequest>;

  /** @param user as the service gave him; an empty id for somebody new */
  begin(user: UserDetails, kind: UserKind): void {
    this.stored.set(user);
    if (!user.id) this.newRecord = this.createNewRecord(kind);
  }

  /** Of somebody new: what everybody begins with. */
  readAccessibility(): Observable<AccessibilityConfigRequest> {
    const { id } = this.stored();
    const service = this.accessibilityService;
    const read = () => service.getConfigByUserId(id).pipe(map(editableAccessibility));
    const write = (config: AccessibilityConfigRequest) => service.updateConfigByUserId(id, config);
    return read().pipe(tap((known) => id && (this.accessibility = new SharedRecord(this.dialogs, known, read, write))));
  }

  /** Tells failures itself and then ends without a value, as when the changes of somebody else shall stay. */
  save(wanted: WantedPerson, kind: UserKind, failed?: () => void): Observable<UserDetails> {
    return defer(() => this.bringAbout(wanted, kind)).pipe(
      catchError((error: unknown) => {
        if (error instanceof EmptyError) return EMPTY;
        if (error instanceof FailedStep) showFailure(this.toastService, error.failure, error.error, error.reasons);
        else showFailure(this.toastService, 'Speichern fehlgeschlagen.', error);
        failed?.();
        return EMPTY;
      }),
      // Whoever cancels takes nothing back that is on its way, and the list has been read by then.
      finalize(() => this.destroyRef.destroyed && this.userManagementService.savedLate$.next()),
    );
  }

  private async bringAbout(wanted: WantedPerson, kind: UserKind): Promise<UserDetails> {
    const picturePath = wanted.picture
      ? await this.step('Das Bild konnte nicht hochgeladen werden.', this.pictures.upload(wanted.picture))
      : wanted.user.picturePath;
    const user = { ...wanted.user, picturePath };
    const { id } = this.stored();
    if (id) await this.update({ ...user, ...this.ownBoardOf(wanted), id }, kind);
    else await this.create(user, wanted);
    await this.changeGroups(user.groups, kind);
    if (wanted.accessibility) await this.updateAccessibility(wanted.accessibility);
    // Last of all: whoever takes away his own role may be refused everything else afterwards.
    if (kind === UserKind.User) await this.changeRoles(user.roles);
    return this.stored();
  }

  private async create(user: UserDetails, wanted: WantedPerson): Promise<void> {
    if (wanted.templateId) await this.makeBoard(wanted.templateId, user.username);
    const { password = '', isPasswordTemporary = false, isInvited = false } = wanted;
    const person = { user: { ...user, ...this.ownBoardOf(wanted) }, password, isPasswordTemporary, isInvited };
    this.stored.set(await this.storing(this.newRecord!.save(person)));
  }

  private createNewRecord(kind: UserKind): NewRecord<NewPerson, UserDetails, UserDetails> {
    const service = this.userManagementService;
    return new NewRecord(
      () => service.getAll(kind),
      ({ user, isInvited, ...password }) => {
        const draft = { ...user, ...password };
        const created = isInvited ? service.createAndInvite(draft, kind) : service.create(draft, kind);
        return created.pipe(map((answer) => ({ ...answer, ...user, id: answer.id }))); // which may leave out what was sent
      },
      ({ id, groups, roles, ...made }, { user, isInvited, ...password }) => {
        const changed = { ...made, ...user, id, groups, roles };
        return (isInvited ? of(undefined) : service.setUserPassword(id, password, kind)).pipe(
          switchMap(() => service.update(id, changed, kind)),
          map(() => changed),
        );
      },
      ({ username }, { user }) => isSameName(username, user.username),
    );
  }

  /** Before the person is there, who would else stand there without a board. */
  private async makeBoard(templateId: number, name: string): Promise<void> {
    if (this.board?.templateId === templateId) return;
    // Nothing can take the board away again if the person is refused.
    if (this.newRecord?.wasThere(({ username }) => isSameName(username, name))) throw new FailedStep(nameTaken, {}, undefined);
    const made = this.templateRuns.track(1, this.templateService.applyStudentGridTemplate(templateId, 0));
    this.board = { templateId, id: await this.step('Die Teilnehmervorlage konnte nicht eingefügt werden', made) };
  }

  /** What the template has brought. */
  private ownBoardOf({ templateId }: WantedPerson): Partial<UserDetails> {
    const { board } = this;
    return templateId && board?.templateId === templateId ? { rootGridId: board.id, studentTemplateId: templateId } : {};
  }

  private async update({ roles: _roles, groups: _groups, ...user }: UserDetails, kind: UserKind): Promise<void> {
    const service = this.userManagementService;
    const write = (changed: UserDetails) => service.update(user.id, changed, kind);
    this.record ??= new SharedRecord(this.dialogs, this.stored(), () => service.getById(user.id, kind), write);
    const saved = await this.storing(this.record.save(user));
    this.stored.update(({ roles, groups }) => ({ ...saved, roles, groups }));
  }

  private updateAccessibility(config: AccessibilityConfigRequest): Promise<unknown> {
    const saved = this.accessibility?.save(config) ?? this.accessibilityService.updateConfigByUserId(this.stored().id, config);
    return this.step('Bedienungshilfen konnten nicht gespeichert werden', saved);
  }

  private async changeGroups(groups: UserDetails['groups'], kind: UserKind): Promise<void> {
    const service = this.userManagementService;
    const { id, groups: before } = this.stored();
    const failure = 'Die Gruppen konnten nicht geändert werden. Alles andere ist gespeichert.';
    const reasons = { 404: 'Eine der Gruppen gibt es nicht mehr.' };
    const { added, removed } = differences(before, groups);
    if (added.length) await this.step(failure, service.addGroups(id, added, kind), reasons);
    this.stored.update((stored) => ({ ...stored, groups: [...before, ...added] }));
    if (removed.length) await this.step(failure, service.removeGroups(id, removed, kind), reasons);
    this.stored.update((stored) => ({ ...stored, groups }));
  }

  private async changeRoles(roles: UserDetails['roles']): Promise<void> {
    const service = this.userManagementService;
    const { id, roles: before } = this.stored();
    const failure = 'Die Rolle konnte nicht geändert werden. Alles andere ist gespeichert.';
    const { added, removed } = differences(before, roles);
    if (added.length) await this.step(failure, service.addRoles(id, added, UserKind.User));
    this.stored.update((stored) => ({ ...stored, roles: [...before, ...added] }));
    if (removed.length) await this.step(failure, service.removeRoles(id, removed, UserKind.User));
    this.stored.update((stored) => ({ ...stored, roles }));
  }

  private async storing<T>(request: Observable<T>): Promise<T> {
    try {
      return await firstValueFrom(request);
    } catch (error) {
      if (error instanceof EmptyError) throw error;
      const reasons = {
        400: refusalText(error),
        404: 'Diese Person oder eine ihrer Gruppen gibt es nicht mehr.',
        409: nameTaken,
      };
      throw new FailedStep(failureText(error, reasons), reasons, error);
    }
  }

  private async step<T>(failure: Failure, request: Observable<T>, reasons: FailureReasons = {}): Promise<T> {
    try {
      return await firstValueFrom(request);
    } catch (error) {
      if (error instanceof EmptyError) throw error;
      throw new FailedStep(failure, reasons, error);
    }
  }
}

function isSameName(one: string, other: string): boolean {
  return one.toLowerCase() === other.toLowerCase();
}

/** Ids are numbers in some answers and texts in others. */
function differences<T extends { id: string }>(before: readonly T[], after: readonly T[]): { added: T[]; removed: T[] } {
  const lacks = (list: readonly T[]) => (entry: T) => list.every(({ id }) => String(id) !== String(entry.id));
  return { added: after.filter(lacks(before)), removed: before.filter(lacks(after)) };
}
