/*
 * Offers the imprint and the privacy notice, each in its own card with an editor and a save
 * button. Both are `legalText` objects that load, track changes and save by themselves; this class
 * supplies their requests and wording and tells `protectChanges` about both together.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Button } from 'primeng/button';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { SystemVariablesService } from '../../core/resources/system-variables/system-variables.service';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { SettingsCardComponent } from '../settings/settings-card.component';
import { legalText } from './legal-text';
import { RichTextEditorComponent } from './rich-text-editor.component';

/** The texts that everybody can read, also without logging in. */
@Component({
  selector: 'frontend-imprint-and-privacy',
  imports: [Button, LoadedDirective, RichTextEditorComponent, SettingsCardComponent],
  template: `
    @for (text of texts; track text.title) {
      <frontend-settings-card [heading]="text.title">
        <ng-container *frontendLoaded="text.stored; let stored; failure: 'Der Text konnte nicht geladen werden.'">
          <frontend-rich-text-editor [label]="text.title" [text]="stored" (textChange)="text.change($event)" />
          <p-button
            label="Speichern"
            severity="secondary"
            [ariaLabel]="text.title + ' speichern'"
            [loading]="text.save.isRunning()"
            (onClick)="text.save.run()"
          />
        </ng-container>
      </frontend-settings-card>
    }
  `,
  styles: `
    frontend-rich-text-editor {
      width: 100%;
    }
    p-button {
      justify-self: end;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImprintAndPrivacyComponent {
  private readonly systemVariablesService = inject(SystemVariablesService);

  /**
   * Built as a field because `legalText` calls `inject`, which works only while the component is
   * being constructed. The titles must differ, as the template uses them as the `track` key.
   */
  protected readonly texts = [
    legalText({
      title: 'Impressum',
      // A function, since saving reads again: once for the comparison before writing, and once
      // afterwards for the text as it was stored.
      read: () => this.systemVariablesService.getImprint(''),
      write: (text) => this.systemVariablesService.updateImprint(text),
      saved: { summary: 'Impressum geändert', detail: 'Das Impressum wurde erfolgreich aktualisiert' },
      failure: 'Das Impressum konnte nicht aktualisiert werden',
    }),
    legalText({
      title: 'Datenschutzhinweise',
      read: () => this.systemVariablesService.getPrivacyNotice(''),
      write: (text) => this.systemVariablesService.updatePrivacy(text),
      saved: { summary: 'Datenschutzhinweise geändert', detail: 'Die Datenschutzhinweise wurden erfolgreich aktualisiert' },
      failure: 'Die Datenschutzhinweise konnten nicht aktualisiert werden',
    }),
  ];

  constructor() {
    // One changed text is enough, and so is one running save. `isSaving` is passed as a signal, so
    // the states of both saves are joined by `computed`.
    protectChanges(() => this.texts.some(({ hasChanges }) => hasChanges()), {
      isSaving: computed(() => this.texts.some(({ save }) => save.isRunning())),
    });
  }
}
