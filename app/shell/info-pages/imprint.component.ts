/*
 * Shows the imprint from the system variables as rich text, empty until it has arrived.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError } from 'rxjs';
import { SystemVariablesService } from '../../core/resources/system-variables/system-variables.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { RichTextComponent } from './rich-text.component';

@Component({
  selector: 'frontend-imprint',
  imports: [RichTextComponent],
  template: '<frontend-rich-text [text]="text()" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImprintComponent {
  /**
   * Requested once, when the component is created. An error that reached toSignal would be thrown
   * at each reading of text(), so catchError takes it first.
   */
  protected readonly text = toSignal(inject(SystemVariablesService).getImprint().pipe(catchError(loggedWithRequest)), {
    initialValue: '',
  });
}
