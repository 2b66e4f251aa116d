/*
 * Edits the default frame for boxes and saves it at the press of a button. The resource holds a
 * pair: the frame as stored and a separate copy that the editor changes in place. Comparing the
 * two enables the button and guards against leaving with unsaved changes. Saving sends a snapshot,
 * reads the frame again and puts a new pair into the resource. Whenever a stored frame is read,
 * the style resolver gets it as the system default.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { type Observable, map, switchMap, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { deepEqual } from '../../core/platform/deep-equal';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { BoxedContentStyleResolver } from '../../core/resources/boxed-contents/boxed-content-style-resolver';
import { SystemVariablesService } from '../../core/resources/system-variables/system-variables.service';
import { normalizeFrame } from '../../model/boxed-contents/box-frame';
import type { BoxedContentStyleRecord } from '../../model/mappers/records/boxed-content.record';
import { DefaultBoxedContentStyle } from '../../model/options/default-boxed-content-style';
import { BoxedContentStyleEditorComponent } from '../../staff-kit/box-frame/boxed-content-style-editor.component';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { asStored } from '../../core/dialogs/may-replace';
import { Replacement } from '../../core/dialogs/replacement';
import { SettingsCardComponent } from '../settings/settings-card.component';

/**
 * The two must not be the same object, or an edit would change both and no difference could be
 * found.
 */
interface EditedFrame {
  /** Changes in place. */
  style: BoxedContentStyleRecord;
  /** As the service has it; absent: nobody has stored one yet. */
  stored?: BoxedContentStyleRecord;
}

/** The frame of boxes on pictures where neither they nor their tile have one of their own. */
@Component({
  selector: 'frontend-frame-settings',
  imports: [BoxedContentStyleEditorComponent, Button, LoadedDirective, SettingsCardComponent],
  template: `
    <frontend-settings-card heading="Standard Tasten-Rahmeneinstellungen">
      <ng-container *frontendLoaded="edited; let edited; failure: 'Der Rahmen konnte nicht geladen werden.'">
        <frontend-boxed-content-style-editor [style]="edited.style" />
        <p-button label="Speichern" severity="secondary" [disabled]="!hasChanges()" [loading]="save.isRunning()" (onClick)="save.run()" />
      </ng-container>
    </frontend-settings-card>
  `,
  styles: `
    frontend-boxed-content-style-editor {
      width: 100%;
    }
  `,
  // The frame changes in place.
  changeDetection: ChangeDetectionStrategy.Default,
})
export class FrameSettingsComponent {
  private readonly systemVariablesService = inject(SystemVariablesService);
  private readonly boxedContentStyleResolver = inject(BoxedContentStyleResolver);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  private readonly replacement = new Replacement<BoxedContentStyleRecord | undefined>(this.dialogs);

  protected readonly edited = rxResource<EditedFrame, unknown>({
    // Cloned so that edits reach neither the stored frame nor the shared default, which fills in
    // when nothing is stored. In that case stored stays undefined although the editor shows a
    // frame.
    stream: () => this.read().pipe(map((stored) => ({ stored, style: structuredClone(stored ?? DefaultBoxedContentStyle) }))),
  });

  /**
   * Copes with edits made during the request. If a value was 2 at the press and still is, the
   * editor gets a fresh copy of what is stored. If it has become 3 meanwhile, the edited object
   * stays, and the comparison of 3 with the stored 2 keeps the changes marked as unsaved.
   */
  protected readonly save = action(
    () => {
      // The value can be taken for granted because the button stands inside the part of the
      // template that is shown after loading.
      const { style, stored } = this.edited.value()!;
      // The editor goes on changing style in place, so a copy fixes what is written and what is
      // compared afterwards.
      const sent = structuredClone(style);
      const write = () => this.systemVariablesService.setDefaultBoxedContentStyle(sent);
      return this.replacement.store(this.read(), stored, sent, write).pipe(
        switchMap(() => asStored(this.read(), sent)),
        tap((stored) => {
          this.boxedContentStyleResolver.updateSystemDefault(stored);
          // Somebody may have gone on.
          this.edited.set({ stored, style: deepEqual(style, sent) ? structuredClone(stored) : style });
        }),
      );
    },
    {
      failure: { summary: 'Fehler beim Speichern', detail: 'Standard Tasten-Rahmeneinstellungen konnte nicht gespeichert werden' },
      done: () => this.toastService.success('Gespeichert', 'Standard Tasten-Rahmeneinstellungen wurde gespeichert', 2000),
    },
  );

  constructor() {
    // A frame that nobody has stored yet can be saved, but nothing is lost without it.
    protectChanges(() => this.hasChanges() && !!this.edited.value()?.stored, { isSaving: this.save.isRunning });
  }

  /**
   * A method and not a computed signal: edits in place notify no signal, so a computed result
   * would go stale. It is worked out again at each check of the view.
   */
  protected hasChanges(): boolean {
    // After a failure there is no value to be asked for.
    const edited = this.edited.hasValue() ? this.edited.value() : undefined;
    // While nothing is stored, the frame is compared with undefined and differs, so the default
    // can be saved without touching it.
    return !!edited && !deepEqual(edited.style, edited.stored);
  }

  private read(): Observable<BoxedContentStyleRecord | undefined> {
    // Used for loading as well as around saving, so the frames compared have gone through the same
    // normalising. If nothing is stored, undefined is passed on and the resolver keeps the default
    // it has.
    return this.systemVariablesService.getDefaultBoxedContentStyle().pipe(
      map((stored) => (stored ? normalizeFrame(stored) : undefined)),
      tap((stored) => stored && this.boxedContentStyleResolver.updateSystemDefault(stored)),
    );
  }
}
