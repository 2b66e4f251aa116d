/*
 * Follows the progress of an export and keeps the dialog open while there is a current value. An
 * error reason replaces the progress view with the failure text, and details, if there are some,
 * unfold behind a button. Otherwise the current step and a bar are shown: a percentage of -1
 * leaves the bar without a value, others are rounded, so 41.6 goes in as 42. Closing the dialog
 * and pressing Abbrechen both call clearProgressData.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { ProtocolExportProgress } from '../../page/protocols/protocol-pdf-export';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { IconComponent } from '../../shell/icon/icon.component';
import { ProgressBarComponent } from '../../staff-kit/progress-bar.component';

/** Shows how far the export of protocols is, or why it has failed. */
@Component({
  selector: 'frontend-progress-dialog',
  imports: [Button, DialogComponent, IconComponent, ProgressBarComponent],
  template: `
    <frontend-dialog
      [header]="progress()?.taskTitle ?? ''"
      [isOpen]="!!progress()"
      [size]="{ width: '36rem' }"
      (closed)="progressService.clearProgressData()"
    >
      @if (progress(); as progress) {
        <div class="dialog-body">
          @if (progress.errorReason) {
            <div class="failure" role="alert">
              <frontend-icon name="error" [size]="100" />
              <p>{{ progress.errorReason }}</p>
            </div>
            @if (progress.detailedErrorReason) {
              <p-button
                label="detaillierte Fehlermeldung anzeigen"
                iconPos="right"
                [icon]="isDetailed() ? 'custom-icon-chevron-up' : 'custom-icon-chevron-down'"
                [text]="true"
                [attr.aria-expanded]="isDetailed()"
                (onClick)="isDetailed.set(!isDetailed())"
              />
              @if (isDetailed()) {
                <p class="details">{{ progress.detailedErrorReason }}</p>
              }
            }
          } @else {
            <div class="step">
              <span class="notice-ring"></span>
              <p>{{ progress.taskDescription }}</p>
            </div>
            <frontend-progress-bar
              aria-labelledby="export-progress"
              showValue
              [value]="progress.percentage === -1 ? undefined : round(progress.percentage)"
            />
            <p id="export-progress" role="status">{{ progress.progressDescription }}</p>
            <div class="dialog-footer">
              <p-button label="Abbrechen" [text]="true" (onClick)="progressService.clearProgressData()" />
            </div>
          }
        </div>
      }
    </frontend-dialog>
  `,
  styles: `
    .step,
    .failure {
      display: flex;
      align-items: center;
      gap: var(--space-2);
    }
    .failure {
      flex-direction: column;
      font-size: var(--font-size-large);
      text-align: center;
    }
    .notice-ring {
      flex: none;
      width: 32px;
      height: 32px;
      border-width: 4px;
    }
    .details {
      padding: var(--space-2);
      border: 1px solid var(--outline);
      border-radius: var(--radius);
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProgressDialogComponent {
  /**
   * Protected and not private, because the template calls clearProgressData on it.
   */
  protected readonly progressService = inject(ProtocolExportProgress);
  /**
   * Undefined until the stream has given something, which keeps the dialog closed and is why the
   * header falls back on an empty text. toSignal also ends the subscription together with the
   * component.
   */
  protected readonly progress = toSignal(this.progressService.currentProgress$());
  /**
   * Whether the detailed reason is unfolded; the button's icon and its aria-expanded follow it
   * too.
   */
  protected readonly isDetailed = signal(false);
  /**
   * Templates can't reach globals such as Math, so the function is offered as a field. It doesn't
   * use this and needs no binding.
   */
  protected readonly round = Math.round;
}
