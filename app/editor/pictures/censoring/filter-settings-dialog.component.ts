/*
 * Offers strength, kind and shape of the censoring for change, without a button to confirm. Each
 * control sends its new value into a subject of CensorSettingsService; the subject feeds a signal,
 * and the signal sets the control again. So the dialog has no state of its own, and other users of
 * the service get each change at the same moment.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Slider } from 'primeng/slider';
import { CensorSettingsService, censorShapes, censorTypes, strengthRange } from './censor-settings.service';
import { IconSelectComponent } from './icon-select.component';

/** How faces are covered from now on. Every change counts at once. */
@Component({
  selector: 'frontend-filter-settings-dialog',
  imports: [FormsModule, IconSelectComponent, Slider],
  template: `
    <div class="form-field">
      <span class="name" id="strength-label">Stärke</span>
      <div class="strength">
        <p-slider
          ariaLabelledBy="strength-label"
          [max]="range.max"
          [min]="range.min"
          [ngModel]="strength()"
          [step]="1"
          (ngModelChange)="settings.strength$.next($event)"
        />
        <output>{{ strength() }}</output>
      </div>
    </div>
    <div class="form-field">
      <span class="name" id="censor-type-label">Zensurtyp</span>
      <ui-icon-select
        [id]="'censor-type'"
        [options]="censorTypes"
        [selectedOption]="censorType()"
        (selectedOptionChange)="settings.censorType$.next($event)"
      />
    </div>
    <div class="form-field">
      <span class="name" id="censor-shape-label">Form</span>
      <ui-icon-select
        [id]="'censor-shape'"
        [options]="censorShapes"
        [selectedOption]="shape()"
        (selectedOptionChange)="settings.shape$.next($event)"
      />
    </div>
  `,
  styles: `
    .name {
      font-weight: var(--font-weight-strong);
    }
    .strength {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      min-height: var(--target);
      padding-left: var(--space-2);
    }
    p-slider {
      flex: 1;
    }
    output {
      min-width: 2ch;
      text-align: right;
    }
  `,
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FilterSettingsDialogComponent {
  /**
   * Stands first, because the signals below subscribe to its subjects while the fields are
   * initialised.
   */
  protected readonly settings = inject(CensorSettingsService);

  /**
   * A template reaches nothing but members of its class, so the shared range and lists are
   * repeated as fields. The slider thus has the same limits, 2 to 20, that a stored strength is
   * held to.
   */
  protected readonly range = strengthRange;
  protected readonly censorTypes = censorTypes;
  protected readonly censorShapes = censorShapes;
  /**
   * requireSync fits because a BehaviorSubject delivers its value on subscribing: the signal has a
   * value from the start, and its type needs no undefined. A plain Subject would make toSignal
   * throw here.
   */
  protected readonly strength = toSignal(this.settings.strength$, { requireSync: true });
  protected readonly censorType = toSignal(this.settings.censorType$, { requireSync: true });
  protected readonly shape = toSignal(this.settings.shape$, { requireSync: true });
}
