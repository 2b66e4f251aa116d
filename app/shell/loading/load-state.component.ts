/*
 * Shows one of three notices, chosen by the state input, and tells the parent when a retry is
 * wanted. It loads nothing itself. A failure gets the role alert, the other states the role
 * status.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

/** What stands in place of contents that aren't there: still loading, failed or none. */
@Component({
  selector: 'frontend-load-state',
  template: `
    @switch (state()) {
      @case ('loading') {
        <span class="notice-ring"></span>
        <p [class.visually-hidden]="!text()">{{ text() || 'Wird geladen' }}</p>
      }
      @case ('failed') {
        <p>{{ text() }}</p>
        <button type="button" class="notice-button" (click)="retry.emit()">Erneut versuchen</button>
      }
      @case ('empty') {
        <p>{{ text() }}</p>
      }
    }
  `,
  styles: `
    :host {
      flex: 1;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'state', '[attr.role]': 'state() === "failed" ? "alert" : "status"' },
})
export class LoadStateComponent {
  readonly state = input.required<'loading' | 'failed' | 'empty'>();
  /**
   * May stay empty while loading: then a default sentence is there for screen readers only, beside
   * the visible ring.
   */
  readonly text = input('');
  /**
   * Comes from the button, which exists only in the failed state.
   */
  readonly retry = output<void>();
}
