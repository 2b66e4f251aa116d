/*
 * Offers the languages of TtsLanguages in a drop-down, each with its flag. It holds no choice of
 * its own: the language comes in from the parent, a pick goes out as an event, and the parent has
 * to pass it back in.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import { type TtsLanguage, TtsLanguages } from '../../model/options/tts-languages';

/** A language that can be spoken. */
@Component({
  selector: 'dadez-ui-language-selection',
  imports: [FormsModule, Select],
  template: `
    <p-select
      appendTo="body"
      ariaLabel="Sprache"
      optionLabel="languageName"
      placeholder="Bitte wählen"
      [inputId]="inputId()"
      [fluid]="true"
      [options]="languages"
      [disabled]="disabled()"
      [ngModel]="language()"
      (ngModelChange)="languageChange.emit($event)"
    >
      <ng-template #selectedItem let-language>
        <span class="language"><img alt="" [src]="'./assets/flags/' + language.flag + '.svg'" />{{ language.languageName }}</span>
      </ng-template>
      <ng-template #item let-language>
        <span class="language"><img alt="" [src]="'./assets/flags/' + language.flag + '.svg'" />{{ language.languageName }}</span>
      </ng-template>
    </p-select>
  `,
  styles: `
    .language {
      display: flex;
      align-items: center;
      gap: var(--space);
    }
    img {
      width: 24px;
      height: 18px;
      border: 1px solid var(--line);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LanguageSelectionComponent {
  /** For a label that stands beside it. */
  readonly inputId = input<string>();
  readonly disabled = input(false);
  /** Absent until one is chosen. */
  readonly language = input.required<TtsLanguage | undefined>();
  /**
   * Gives the whole entry, not just a code, so that the receiver finds the voices in it.
   * TtsConfigurationComponent takes the first of them.
   */
  readonly languageChange = output<TtsLanguage>();

  /**
   * A template reaches only members of its class, not imports.
   */
  protected readonly languages = TtsLanguages;
}
