/*
 * Offers one set of figures for download: the button itself saves the PDF, its menu either kind.
 * How they are saved is up to the parent, whose function is run as an action, so that the button
 * is disabled meanwhile and a failure is told.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { SplitButton } from 'primeng/splitbutton';
import { action } from '../../core/dialogs/action';

export type ExportKind = 'Excel' | 'PDF';

/** Takes figures along as a spreadsheet or as a protocol. */
@Component({
  selector: 'frontend-statistic-export-button',
  imports: [SplitButton],
  template: `
    <p-splitbutton
      label="Export"
      icon="custom-icon-upload"
      severity="secondary"
      [model]="menu"
      [disabled]="export.isRunning()"
      (onClick)="export.run('PDF')"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StatisticExportButtonComponent {
  readonly save = input.required<(kind: ExportKind) => Promise<void>>();

  /**
   * The input is read on each run, not when the field is created, as a required input has no value
   * by then.
   */
  protected readonly export = action((kind: ExportKind) => this.save()(kind), {
    failure: 'Die Statistik konnte nicht exportiert werden.',
  });
  protected readonly menu: MenuItem[] = [
    { label: 'Excel-Export (XLS)', command: () => this.export.run('Excel') },
    { label: 'Protokoll (PDF)', command: () => this.export.run('PDF') },
  ];
}
