import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivityService } from '../../core/session/activity/activity.service';

/** From here on (seconds) a countdown is shown. */
const SHOWN_SECONDS = 30;

/** The last seconds until the home board returns by itself. Any input starts them over. */
@Component({
  selector: 'frontend-inactivity',
  template: `
    @if (isShown()) {
      <span role="timer" [attr.aria-label]="'Zurück zur Startebene in ' + remaining() + ' Sekunden'">{{ remaining() }}</span>
    }
  `,
  styleUrl: './inactivity.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InactivityComponent {
  protected readonly remaining = toSignal(inject(ActivityService).getRemaingSecondsRootGridRedirectTimer$(), {
    initialValue: 0,
  });
  protected readonly isShown = computed(() => this.remaining() > 0 && this.remaining() <= SHOWN_SECONDS);
}
