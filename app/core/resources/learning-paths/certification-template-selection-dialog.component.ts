/*
 * Lists the names of the templates handed in as buttons and closes the dialog with the one that is
 * clicked. `CertificationService.selectTemplate` opens it when there are at least two to choose
 * from, and takes a dialog that ends without a value as no choice.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { CertificationTemplate } from '../../../model/templates/certification-template';
import { injectDialog } from '../../dialogs/dialogs';

/** Asks from which document certificates are to be made. */
@Component({
  selector: 'frontend-certification-template-selection-dialog',
  template: `
    <ul class="dialog-body">
      @for (template of dialog.data; track template.id) {
        <li>
          <button type="button" (click)="dialog.close(template)">{{ template.name }}</button>
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      margin: 0;
      list-style: none;
    }
    li {
      border-bottom: 1px solid var(--line);
    }
    button {
      width: 100%;
      padding: var(--space-2);
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: left;
      cursor: pointer;
    }
    button:hover,
    button:focus-visible {
      background: var(--dadez-blue-tint);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CertificationTemplateSelectionDialogComponent {
  /**
   * The first type is what the opener hands in as `data`, the second what `close` gives back to
   * it; `selectTemplate` relies on both.
   */
  protected readonly dialog = injectDialog<readonly CertificationTemplate[], CertificationTemplate>(
    'Certification Template Selection Dialog is mising required data',
  );
}
