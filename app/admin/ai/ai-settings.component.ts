/*
 * Loads the supported models together with the stored connection, lets the form edit it and writes
 * it back. The signal stored holds what the service last reported and config what the form shows;
 * comparing the two decides whether a key has to be typed again and whether leaving would lose
 * something. After a write the connection is read again and both signals move to the result. The
 * typed key lives in a signal of its own, which is sent but not filled from any answer.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Fieldset } from 'primeng/fieldset';
import { InputText } from 'primeng/inputtext';
import { Password } from 'primeng/password';
import { Select } from 'primeng/select';
import { forkJoin, map, switchMap, tap } from 'rxjs';
import { FeatureService } from '../../core/boards/feature.service';
import { action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { orNothing } from '../../core/platform/http/or-gone';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { AiHttpService } from '../../core/platform/http/ai-http.service';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { asStored } from '../../core/dialogs/may-replace';
import { Replacement } from '../../core/dialogs/replacement';
import { SettingsCardComponent } from '../settings/settings-card.component';

interface Connection {
  provider: string;
  model: string;
  customEndpoint: string;
}

/**
 * One shared object that serves as the first form value and as the counterpart in the check for
 * unsaved changes. It must not be changed in place; change() makes a copy for that reason.
 */
const noConnection: Connection = { provider: '', model: '', customEndpoint: '' };

/** Which service thinks for this system. Its key can be given, but never be seen again. */
@Component({
  selector: 'frontend-ai-settings',
  imports: [Button, Fieldset, FormsModule, InputText, LoadedDirective, Password, Select, SettingsCardComponent],
  templateUrl: './ai-settings.component.html',
  styleUrl: './ai-settings.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AiSettingsComponent {
  private readonly aiHttpService = inject(AiHttpService);
  private readonly featureService = inject(FeatureService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  protected readonly config = signal(noConnection);
  protected readonly apiKeyInput = signal('');
  /** As the service has it; absent: nobody has set it up. */
  private readonly stored = signal<Connection | undefined>(undefined);
  private readonly replacement = new Replacement<Connection | undefined>(this.dialogs);

  /** The names of the models, by provider. */
  protected readonly supported = rxResource({
    // forkJoin emits once both requests are through, so models and connection arrive together, and
    // a failure of either fails the whole resource.
    stream: () =>
      forkJoin([this.aiHttpService.get<Record<string, string[]>>('settings/supported-models'), this.readConnection()]).pipe(
        tap(([, stored]) => {
          // Both signals are set before the model names are handed on, so whoever sees the loaded
          // value finds the form filled as well.
          this.stored.set(stored);
          this.config.set(stored ?? noConnection);
        }),
        map(([supported]) => supported),
      ),
  });
  protected readonly providers = computed(() => Object.keys(this.supported.value() ?? {}));
  /**
   * With { a: ['x', 'y'] } loaded, provider 'a' gives ['x', 'y'], while an unlisted provider or
   * none gives an empty list.
   */
  protected readonly models = computed(() => this.supported.value()?.[this.config().provider] ?? []);

  protected readonly isExistingConfig = computed(() => !!this.stored());
  /** The key that is stored belongs to somebody else, and mustn't be shown to this provider. */
  protected readonly needsKey = computed(() => {
    // With provider 'a' stored, choosing 'b' or another endpoint asks for a key, and one made of
    // blanks counts as none. Changing just the model asks for nothing.
    const [stored, { provider, customEndpoint }] = [this.stored(), this.config()];
    const isOtherPlace = !!stored && (stored.provider !== provider || stored.customEndpoint !== customEndpoint);
    return isOtherPlace && !this.apiKeyInput().trim();
  });
  protected readonly canSave = computed(() => !!this.config().provider && !!this.config().model && !this.needsKey());

  protected readonly save = action(
    () => {
      // Kept as they are when saving starts; the comparisons after the write tell by them whether
      // the form was edited meanwhile.
      const config = this.config();
      const typedKey = this.apiKeyInput();
      const apiKey = typedKey.trim();
      // Spreading an empty string adds no property, so without a typed key the body has no apiKey
      // at all. Typing ' k ' sends apiKey 'k'.
      const write = () => this.aiHttpService.putData('settings', { ...config, ...(apiKey && { apiKey }) });
      return this.replacement.store(this.readConnection(), this.stored(), config, write).pipe(
        switchMap(() => asStored(this.readConnection(), config)),
        tap((stored) => {
          this.stored.set(stored);
          // Somebody may have gone on typing.
          if (this.config() === config) this.config.set(stored);
          // Compared with the untrimmed text, since that is what the signal holds. A key typed
          // during the save stays in the field and still counts as unsaved.
          if (this.apiKeyInput() === typedKey) this.apiKeyInput.set('');
        }),
      );
    },
    {
      failure: { summary: 'Fehler beim Speichern', detail: 'Die Verbindungseigenschaften konnten nicht gespeichert werden' },
      done: () => {
        this.featureService.refresh();
        this.toastService.success('Gespeichert', 'Verbindungseigenschaften erfolgreich gespeichert');
      },
    },
  );

  constructor() {
    // Comparing as JSON depends on the order of the properties. noConnection and readConnection()
    // name them in the same order, and the spread in change() keeps it; an object built in another
    // order would look changed.
    protectChanges(() => !!this.apiKeyInput() || JSON.stringify(this.config()) !== JSON.stringify(this.stored() ?? noConnection), {
      isSaving: this.save.isRunning,
    });
  }

  protected change(changes: Partial<Connection>): void {
    // Puts a new object into the signal for each edit. The identity check in save relies on this
    // to notice edits made during the request.
    this.config.update((config) => ({ ...config, ...changes }));
  }

  /** A key that the service might send along is left behind at once. */
  private readConnection() {
    // An answer without a provider counts as not set up and gives undefined. Otherwise a new
    // object with just three fields is built, in which a missing model or endpoint becomes an
    // empty string.
    return this.aiHttpService.get<Partial<Connection> | null>('settings').pipe(
      orNothing(),
      map((known) =>
        known?.provider ? { provider: known.provider, model: known.model ?? '', customEndpoint: known.customEndpoint ?? '' } : undefined,
      ),
    );
  }
}
