/*
 * Reports by a single boolean how a template ends: `false` from the cancel button, `true` from the
 * accept button. Only the latter is disabled while `canSave` is false, so people can cancel an
 * incomplete form.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Button } from 'primeng/button';

/** The end of each template: the panel is made, or not. */
@Component({
  selector: 'frontend-template-footer',
  imports: [Button],
  template: `
    <p-button label="Abbrechen" [text]="true" (onClick)="shouldSave.emit(false)" />
    <p-button severity="secondary" label="Übernehmen" [disabled]="!canSave()" [raised]="true" (onClick)="shouldSave.emit(true)" />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TemplateFooterComponent {
  readonly canSave = input.required<boolean>();
  readonly shouldSave = output<boolean>();
}
