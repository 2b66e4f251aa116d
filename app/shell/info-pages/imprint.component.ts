import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { EMPTY, catchError } from 'rxjs';
import { SystemVariablesService } from '../../core/resources/system-variables/system-variables.service';
import { RichTextComponent } from './rich-text.component';

@Component({
  selector: 'frontend-imprint',
  imports: [RichTextComponent],
  template: '<frontend-rich-text [text]="text()" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImprintComponent {
  protected readonly text = toSignal(
    inject(SystemVariablesService)
      .getImprint()
      .pipe(catchError(() => EMPTY)),
    {
      initialValue: '',
    },
  );
}
