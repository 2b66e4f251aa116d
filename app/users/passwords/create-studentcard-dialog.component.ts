/*
 * Collects a label and a password choice for each participant and has one PDF made from all of
 * them. The entries signal holds one entry per participant in the order given, index tells which
 * one is being edited, and current follows from both. The form hands back whole entries, which
 * replace puts in at index. Once all are valid, create sends them together, saves the file and
 * closes the dialog with true. Until the password policy has loaded, no entry counts as valid.
 */
import { ChangeDetectionStrategy, Component, DOCUMENT, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { type Observable, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { refusalText } from '../../core/dialogs/toast/request-failure';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { saveFile } from '../../core/media/files/save-file';
import { UserKind } from '../../core/resources/people/user-kind';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import type { UserDetails } from '../../model/users/user-details';
import { type NameFormat, formatNameAs } from '../../model/users/user-info';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { type StudentCardEntry, StudentCardCreatorComponent } from './student-card-creator.component';

/**
 * The localStorage key under which the last name format is kept, so that the next dialog in this
 * browser starts with it.
 */
const NAME_OPTION = 'studentcardNameOption';
/**
 * The one choice that depends on text typed for a single person. It is neither handed on to the
 * next participant nor stored.
 */
const OWN_WORDS: NameFormat = 'custom';

/** Goes through the participants, one card after the other, and has all cards made as one document. */
@Component({
  selector: 'frontend-create-studentcard-dialog',
  imports: [Button, DialogFrameComponent, LoadedDirective, StudentCardCreatorComponent],
  template: `
    <frontend-dialog-frame [action]="create" [submitOnEnter]="false">
      <ng-container *frontendLoaded="policy; failure: 'Die Passwortrichtlinien konnten nicht geladen werden.'">
        @if (entries().length > 1) {
          <h3>{{ current().student.firstName }} {{ current().student.lastName }} ({{ index() + 1 }} von {{ entries().length }})</h3>
        }
        <p>Karten, die es schon gibt, gelten danach nicht mehr.</p>
        <frontend-student-card-creator [errors]="errorsOf(current())" [cardData]="current()" (cardDataChange)="replace($event)" />
      </ng-container>
      <ng-container buttons>
        <p-button label="Abbrechen" [text]="true" (onClick)="dialog.close()" />
        @if (entries().length > 1) {
          <p-button label="Zurück" [raised]="true" [disabled]="index() === 0" (onClick)="index.set(index() - 1)" />
        }
        @if (index() < entries().length - 1) {
          <p-button label="Weiter" severity="secondary" [raised]="true" [disabled]="!isValid(current())" (onClick)="goOn()" />
        } @else {
          <p-button
            label="Erstellen"
            severity="secondary"
            [raised]="true"
            [disabled]="!areAllValid()"
            [loading]="create.isRunning()"
            (onClick)="create.run()"
          />
        }
      </ng-container>
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateStudentcardDialogComponent {
  private readonly document = inject(DOCUMENT);
  private readonly userManagementService = inject(UserManagementService);
  protected readonly dialog = injectDialog<{ user: readonly UserDetails[] }, true>('Missing Data for Create Studentcard Dialog');

  protected readonly policy = rxResource({ stream: () => this.userManagementService.getPasswortPolicy() });
  protected readonly entries = signal(this.dialog.data.user.map(emptyEntry));
  protected readonly index = signal(0);
  /**
   * The buttons keep index within the list: going back is disabled at 0, and going on is offered
   * only before the last entry.
   */
  protected readonly current = computed(() => this.entries()[this.index()]);
  /** How many people have had their turn: up to the one furthest on. */
  private furthest = 0;
  /**
   * Covers cards that haven't been reached yet: with three participants it stays false while the
   * third has neither a password nor the random switch on.
   */
  protected readonly areAllValid = computed(() => this.entries().every((entry) => this.isValid(entry)));

  protected readonly create = action(() => this.createCards(), {
    failure: (error) => refusalText(error) ?? 'Fehler bei Erstellung der Teilnehmerkarte(n)',
    done: () => this.dialog.close(true),
  });

  constructor() {
    // The fields above are already set up when this runs. An empty list gets through them because
    // computed values are worked out only when read. From here on there is at least one entry,
    // which current and createCards rely on.
    if (!this.dialog.data.user.length) throw new Error('Missing Data for Create Studentcard Dialog');
    // Typed text is what counts as a change here. A switch or a name format that was merely chosen
    // doesn't.
    protectChanges(() => this.entries().some(({ password, label }) => password || label));
  }

  /**
   * An empty password gives no errors, so a card nobody has touched shows none. isValid therefore
   * has to test for emptiness itself.
   */
  protected errorsOf({ student, password }: StudentCardEntry): readonly string[] {
    return password && this.policy.hasValue() ? this.userManagementService.validatePassword(student, password, this.policy.value()) : [];
  }

  /**
   * A random password is enough, whatever still stands in the password field. A typed one must be
   * there and must pass the policy.
   */
  protected isValid(entry: StudentCardEntry): boolean {
    return this.policy.hasValue() && (entry.randomPassword || (!!entry.password && !this.errorsOf(entry).length));
  }

  /** Whoever comes next starts with what was chosen for the one before, but for words of his own. */
  protected goOn(): void {
    // Read before index moves: right after the update, current() is already the next person's
    // entry.
    const { randomPassword, selectedOption: chosen } = this.current();
    this.index.update((index) => index + 1);
    // The first arrival at index 1 sets furthest to 1. Going back to 0 and on again finds 1 <= 1
    // and stops here, so what was entered on that card isn't overwritten.
    if (this.index() <= this.furthest) return;
    this.furthest = this.index();
    // replace writes at index, which already points to the new card. The typed password and the
    // label are not carried over. After a custom text the new card keeps the format it began with.
    this.replace({ ...this.current(), randomPassword, selectedOption: chosen === OWN_WORDS ? this.current().selectedOption : chosen });
  }

  /**
   * Builds a new list instead of changing the old one, since a signal tells its readers only when
   * it gets a different value. The other entries stay the same objects.
   */
  protected replace(changed: StudentCardEntry): void {
    this.entries.update((entries) => entries.map((entry, index) => (index === this.index() ? changed : entry)));
  }

  /** Former cards end with them: who closes the window before they have come gets them all the same. */
  private createCards(): Observable<Blob> {
    return this.userManagementService.generateStudentCards(UserKind.Student, this.entries().map(toCard)).pipe(
      tap((cards) => {
        // The last participant's format is the one remembered. The list is never empty here,
        // because the constructor refuses that.
        const chosen = this.entries().at(-1)!.selectedOption;
        // After a custom text nothing is written, so a format stored earlier stays in force.
        if (chosen !== OWN_WORDS) localStorage.setItem(NAME_OPTION, chosen);
        // With one participant others is empty and the file bears the user name, as in anna.pdf.
        // From two on it is Teilnehmerkarten.pdf.
        const [{ student }, ...others] = this.entries();
        saveFile(this.document, cards, `${others.length ? 'Teilnehmerkarten' : student.username}.pdf`);
      }),
    );
  }
}

function emptyEntry(student: UserDetails): StudentCardEntry {
  // Null until a format has been stored in this browser, and then the first name is preselected.
  const former = localStorage.getItem(NAME_OPTION);
  const selectedOption = former && former !== OWN_WORDS ? former : 'firstName';
  return { student, label: '', password: '', randomPassword: false, selectedOption };
}

/** Nobody could tell whose a card without a name is. */
function toCard({ student, label, password, randomPassword, selectedOption }: StudentCardEntry) {
  // A label of nothing but blanks is trimmed to an empty text before it is formatted. Whenever the
  // formatted name comes out empty, the first name takes its place.
  const name = formatNameAs(student, selectedOption, label.trim()) || student.firstName;
  return { id: student.id, label: name, password, generateRandomPassword: randomPassword };
}
