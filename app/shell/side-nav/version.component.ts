import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { AppConfigService } from '../../core/platform/config/app-config.service';

/** The application's version, in the corner of the screen or at the foot of the side navigation. */
@Component({
  selector: 'frontend-version',
  template: `{{ operatorNotice }} v{{ version }}`,
  styles: `
    :host {
      position: fixed;
      right: var(--space-half);
      bottom: 0;
      color: var(--text-muted);
      font-size: var(--font-size-small);
    }
    :host-context(footer) {
      position: static;
      display: block;
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VersionComponent {
  private readonly config = inject(AppConfigService).getAppConfig();
  protected readonly version = this.config.version;
  protected readonly operatorNotice = this.config.operatorNotice ?? '';
}
