/*
 * Edits the default color, font and size of new texts for one `target`. `style` holds what the
 * fields show, `changes` only the fields touched and not yet saved. Loading fills `style`,
 * `change` writes to both, and `save` sends one request per entry in `changes`. Each answered
 * request takes its own entry out again through `keep`, and what is left decides `hasChanges`, and
 * with it the save button and what `protectChanges` is told.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { type Observable, forkJoin, map, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { SystemVariablesService, type TextStyleTarget } from '../../core/resources/system-variables/system-variables.service';
import { AdvancedColorPickerComponent } from '../../staff-kit/color-picker/advanced-color-picker.component';
import { hexColor } from '../../staff-kit/color-picker/hex-color';
import { FontSelectComponent } from '../../staff-kit/font-select.component';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { SliderFieldComponent } from '../../staff-kit/number-input/slider-field.component';
import { SettingsCardComponent } from '../settings/settings-card.component';

interface TextStyle {
  color: string;
  family: string;
  /** 1 is the usual size. */
  scale: number;
}

/**
 * Shown before anything was read, and used field by field for what the server leaves empty.
 */
const usualStyle: TextStyle = { color: 'black', family: 'Arial, sans-serif', scale: 1 };

/** How new texts look, on tiles or on pages. */
@Component({
  selector: 'frontend-content-text-styles',
  imports: [AdvancedColorPickerComponent, Button, FontSelectComponent, LoadedDirective, SettingsCardComponent, SliderFieldComponent],
  template: `
    <frontend-settings-card [heading]="'Standard Style von ' + (target() === 'panel' ? 'Tasten' : 'Seiten') + 'texten'">
      <div class="fields" *frontendLoaded="stored; failure: 'Der Style konnte nicht geladen werden.'">
        <div class="form-field">
          <span class="label">Schriftfarbe:</span>
          <ui-advanced-color-picker label="Textfarbe" [color]="hexColor(style().color)" (colorChange)="change({ color: $event })" />
        </div>
        <div class="form-field">
          <label [for]="fontId()">Schriftart:</label>
          <frontend-font-select [inputId]="fontId()" [font]="style().family" (fontChange)="change({ family: $event })" />
        </div>
        <frontend-slider-field
          typesBeyond
          label="Größe:"
          suffix="x"
          [min]="0.1"
          [max]="3"
          [step]="0.1"
          [decimals]="1"
          [value]="style().scale"
          (valueChange)="change({ scale: $event })"
        />
        <p-button label="Speichern" severity="secondary" [disabled]="!hasChanges()" [loading]="save.isRunning()" (onClick)="save.run()" />
      </div>
    </frontend-settings-card>
  `,
  styles: `
    .fields {
      display: grid;
      gap: var(--space-2);
      width: min(100%, 28rem);
    }
    .label {
      font-weight: var(--font-weight-strong);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContentTextStylesComponent {
  private readonly systemVariablesService = inject(SystemVariablesService);
  private readonly toastService = inject(ToastService);

  readonly target = input.required<TextStyleTarget>();

  protected readonly hexColor = hexColor;
  /**
   * Contains the target, so that forms for different targets can stand on one page without sharing
   * an id: `panel` gives `default-font-panel`.
   */
  protected readonly fontId = computed(() => `default-font-${this.target()}`);
  protected readonly style = signal(usualStyle);
  /** Not saved yet. */
  private readonly changes = signal<Partial<TextStyle>>({});
  /**
   * Counts touched fields and does not compare them with `stored`: choosing another color and then
   * the old one again still counts as a change.
   */
  protected readonly hasChanges = computed(() => Object.keys(this.changes()).length > 0);

  /**
   * Reads again whenever `target` changes. The fallback uses `||`, so an empty color or a scale of
   * 0 is replaced too, not only a missing value: 0 becomes 1.
   */
  protected readonly stored = rxResource({
    params: () => this.target(),
    stream: ({ params: target }) =>
      this.systemVariablesService.getDefaultFontStyle(target).pipe(
        map(({ color, family, scale }) => ({
          color: color || usualStyle.color,
          family: family || usualStyle.family,
          scale: scale || usualStyle.scale,
        })),
        tap((style) => this.style.set(style)),
      ),
  });

  /** Only what was changed is sent, so that somebody else's changes stay; after a failure, only what is missing. */
  protected readonly save = action(
    () => {
      const service = this.systemVariablesService;
      // A field that is `undefined` was not touched and gets no request; `{ scale: 1.5 }` makes a
      // list of one. `forkJoin` emits only after the last request has completed, so
      // `tellTextStyleChange` is not called after a partial failure. With no changes the list is
      // empty, and `forkJoin` completes without emitting.
      const { color, family, scale } = this.changes();
      return forkJoin([
        ...(color === undefined ? [] : [this.keep({ color }, service.updateDefaultFontColor(color, this.target()))]),
        ...(family === undefined ? [] : [this.keep({ family }, service.updateDefaultFontFamily(family, this.target()))]),
        ...(scale === undefined ? [] : [this.keep({ scale }, service.updateDefaultFontScale(scale, this.target()))]),
      ]).pipe(tap(() => service.tellTextStyleChange()));
    },
    {
      failure: { summary: 'Fehler bei Aktualisierung', detail: 'Der Style konnte nicht angepasst werden' },
      done: () => this.toastService.success('Style aktualisiert', 'Der Standardtextstyle wurde angepasst'),
    },
  );

  constructor() {
    protectChanges(() => this.hasChanges(), { isSaving: this.save.isRunning });
  }

  /**
   * The latest value wins per field: `{ scale: 1.2 }` and then `{ scale: 1.5 }` leave one entry of
   * 1.5, while a color changed earlier stays.
   */
  protected change(changes: Partial<TextStyle>): void {
    this.style.update((style) => ({ ...style, ...changes }));
    this.changes.update((known) => ({ ...known, ...changes }));
  }

  /**
   * Compares with `changes` as it is when the answer arrives. If `red` was sent and `blue` chosen
   * meanwhile, `blue` differs and stays for the next save; an unchanged `red` is taken out.
   * Entries of other fields stay as well, because `sent` has no value for them.
   */
  private keep(sent: Partial<TextStyle>, request: Observable<void>): Observable<void> {
    // What was changed again meanwhile still waits.
    const waits = ([name, value]: [string, unknown]) => sent[name as keyof TextStyle] !== value;
    return request.pipe(tap(() => this.changes.update((known) => Object.fromEntries(Object.entries(known).filter(waits)))));
  }
}
