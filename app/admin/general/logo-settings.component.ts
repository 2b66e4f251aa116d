/*
 * Shows the operator's logo and lets it be previewed, saved or removed. `choose` turns a picked
 * file into an object URL, and `show` puts it into `preview` and hands it to `AdminService` as the
 * current logo. Saving, removing and leaving with an unsaved preview all end in `keep`, which puts
 * the stored or standard logo back in place before the object URL is revoked. `preview` is
 * therefore both the mark of unsaved work and the holder of that URL.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { EMPTY, from, map, switchMap, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { PictureService } from '../../core/media/pictures/picture.service';
import { AdminService } from '../../core/resources/administration/admin.service';
import { storedFileId } from '../../model/mappers/file-reference';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { LogoComponent } from '../../shell/navbar/logo.component';
import { SettingsCardComponent } from '../settings/settings-card.component';
import { CommonSettingsService } from './common-settings.service';

/** The operator's own logo. A chosen file is shown everywhere at once, and goes again unless it is saved. */
@Component({
  selector: 'frontend-logo-settings',
  imports: [Button, LoadedDirective, LogoComponent, SettingsCardComponent],
  template: `
    <frontend-settings-card heading="Logo">
      <ng-container *frontendLoaded="stored; failure: 'Das Logo konnte nicht geladen werden.'">
        <frontend-logo />
        <div>
          @if (isCustom()) {
            <p-button label="Logo entfernen" severity="danger" [outlined]="true" [loading]="remove.isRunning()" (onClick)="remove.run()" />
          }
          <p-button
            [label]="isCustom() ? 'Logo ändern' : 'Logo auswählen'"
            [outlined]="true"
            [disabled]="save.isRunning()"
            (onClick)="chooser.value = ''; chooser.click()"
          />
          @if (preview()) {
            <p-button label="Speichern" severity="secondary" [loading]="save.isRunning()" (onClick)="save.run()" />
          }
        </div>
        <input #chooser hidden type="file" [accept]="accept" (change)="choose(chooser.files?.[0])" />
      </ng-container>
    </frontend-settings-card>
  `,
  styles: `
    frontend-logo {
      width: 20rem;
      max-width: 100%;
      height: 50px;
    }
    div {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LogoSettingsComponent {
  private readonly adminService = inject(AdminService);
  private readonly commonSettingsService = inject(CommonSettingsService);
  private readonly dialogs = inject(Dialogs);
  private readonly destroyRef = inject(DestroyRef);
  private readonly pictureService = inject(PictureService);
  private readonly toastService = inject(ToastService);

  protected readonly accept = inject(AcceptAttributeFactory).generateAcceptAttribute('Image');
  /** Address of the stored logo; "" for the standard one. */
  protected readonly stored = rxResource({
    stream: () => this.pictureService.getCustomLogoId().pipe(map((id) => this.addressOf(id))),
  });
  /** Chosen, but not saved yet. */
  protected readonly preview = signal<{ file: File; address: string } | undefined>(undefined);
  protected readonly isCustom = computed(() => !!this.preview() || !!this.stored.value());

  /**
   * The id is set only after the upload delivered one, so a failed upload leaves the stored id as
   * it was. Without a preview, `EMPTY` ends the run with no request.
   */
  protected readonly save = action(
    () => {
      const chosen = this.preview();
      if (!chosen) return EMPTY;
      return from(this.pictureService.loadEmblem(chosen.file)).pipe(
        switchMap((logo) => this.commonSettingsService.uploadLogo(logo)),
        map(storedFileId),
        switchMap((id) => this.adminService.setCustomLogoId(id).pipe(map(() => this.addressOf(id)))),
        // Also when the screen has been left meanwhile.
        tap((address) => this.keep(address, chosen.address)),
      );
    },
    {
      failure: { summary: 'Datenzugriff konte nicht aktualisiert werden', detail: 'Es kam zu einem Fehler bei der Übertragung.' },
      done: () => this.toastService.success('Datenzugriff aktualisiert', 'Änderung war erfolgreich'),
    },
  );

  /**
   * Only `ACCEPT` leads to the reset. Any other answer gives a warning and `EMPTY`, which emits
   * nothing, so `keep` does not run and both logo and preview stay. After a reset, `keep` also
   * drops a preview that was not saved.
   */
  protected readonly remove = action(
    () =>
      this.dialogs.ask({ caption: 'Eigenes Logo entfernen', description: 'Soll ihr eigenes Logo unwiderruflich gelöscht werden?' }).pipe(
        switchMap((answer) => {
          if (answer === ConfirmDialogResult.ACCEPT) return this.adminService.resetCustomLogoId();
          this.toastService.warn('Löschvorgang abgebrochen', 'Das Logo bleibt bestehen');
          return EMPTY;
        }),
        tap(() => this.keep('', this.preview()?.address)),
      ),
    {
      failure: { summary: 'Logo konnte nicht gelöscht werden', detail: 'Das Logo bleibt bestehen' },
      done: () => this.toastService.success('Löschvorgang erfolgreich', 'Das Logo wurde gelöscht.'),
    },
  );

  constructor() {
    protectChanges(() => !!this.preview(), { isSaving: this.save.isRunning });
    // An unsaved preview would otherwise remain the logo everywhere after this screen is gone. The
    // stored address takes its place again, or the standard logo if there is none.
    this.destroyRef.onDestroy(() => {
      const { address } = this.preview() ?? {};
      if (address) this.keep(this.stored.value() ?? '', address);
    });
  }

  /**
   * Loads the picture completely before it is shown, so an unreadable file ends in the `catch`
   * while the present logo stays. Without a file there is nothing to do.
   */
  protected async choose(file: File | undefined): Promise<void> {
    if (!file) return;
    // Declared outside the `try` so that the `catch` can release the URL if loading fails after it
    // was created.
    let address = '';
    try {
      address = URL.createObjectURL(await this.pictureService.shownByAll(file));
      await this.pictureService.loadAndWait(new Image(), address);
      // The screen may have been left during the two awaits. Its destroy callback has run by then
      // and would not undo a preview set now, so the URL is released here.
      if (this.destroyRef.destroyed) URL.revokeObjectURL(address);
      else this.show(file, address);
    } catch (error) {
      URL.revokeObjectURL(address);
      showFailure(this.toastService, { summary: 'Bild nicht lesbar', detail: `"${file.name}" kann nicht geöffnet werden.` }, error);
    }
  }

  /**
   * The new address is in place before the old one is revoked; the other way round, the logo would
   * point for a moment to an address that no longer works.
   */
  private show(file: File, address: string): void {
    const last = this.preview();
    this.preview.set({ file, address });
    this.adminService.overrideCustomLogo(address);
    if (last) URL.revokeObjectURL(last.address);
  }

  /** Shows the stored logo everywhere, and only then lets go of the preview. */
  private keep(address: string, preview: string | undefined): void {
    this.stored.set(address);
    if (address) this.adminService.overrideCustomLogo(address);
    else this.adminService.clearCustomLogo();
    if (preview) URL.revokeObjectURL(preview);
    // After a save this clears the preview only if it is still the one that was saved. If B was
    // chosen while A was uploading, B stays in `preview` as unsaved.
    if (this.preview()?.address === preview) this.preview.set(undefined);
  }

  /**
   * A falsy id is returned unchanged, so "no custom logo" never turns into a base address with
   * nothing behind the slash. The id `42` gives the base address followed by `/42`.
   */
  private addressOf(id: string): string {
    return id && `${this.pictureService.apiImageBaseUrl}/${id}`;
  }
}
