/*
 * Draws the app configuration, written as JSON, as a QR code on a canvas. The constructor fetches
 * the configuration but leaves the drawing until after the first render, because the canvas
 * doesn't exist earlier. The QR library is imported only then, and a failure to load it or to draw
 * ends in a toast.
 */
import { ChangeDetectionStrategy, Component, type ElementRef, afterNextRender, inject, viewChild } from '@angular/core';
import type { AppConfig } from '../../core/platform/config/app-config';
import { AppConfigService } from '../../core/platform/config/app-config.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { SettingsCardComponent } from '../settings/settings-card.component';

/** What the mobile app reads, in the order in which it expects it. */
const names = [
  ...['converterUrl', 'coreUrl', 'keycloakUrl', 'keycloakRealm', 'adminUrl', 'localProxyUrl', 'h5pUrl', 'qrLoginUrl', 'marketplaceUrl'],
  ...['version', 'aiUrl'],
] as (keyof AppConfig)[];

/** Lets the mobile app find this system. */
@Component({
  selector: 'frontend-app-setup',
  imports: [SettingsCardComponent],
  template: `
    <frontend-settings-card heading="App einrichten">
      <canvas #code role="img" aria-label="QR-Code mit den Adressen dieses Systems"></canvas>
      <p>Scannen Sie den QR-Code innerhalb einer Dadez App, um sie für Ihr System zu konfigurieren.</p>
    </frontend-settings-card>
  `,
  styles: `
    /* Drawn at a fixed size; on a narrow screen it has to stay square to be read. */
    canvas {
      height: auto !important;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppSetupComponent {
  private readonly toastService = inject(ToastService);
  private readonly code = viewChild.required<ElementRef<HTMLCanvasElement>>('code');

  constructor() {
    const config = inject(AppConfigService).getAppConfig();
    // An array as second argument lets through only the listed properties, in the order of the
    // list: with ['b', 'a'], the object { a: 1, b: 2, c: 3 } becomes {"b":2,"a":1}. The promise
    // can be ignored here, since draw() handles its own errors.
    afterNextRender(() => void this.draw(JSON.stringify(config, names)));
  }

  private async draw(text: string): Promise<void> {
    try {
      const { default: qrCode } = await import('qrcode');
      await qrCode.toCanvas(this.code().nativeElement, text);
    } catch (error) {
      showFailure(this.toastService, 'Der QR-Code konnte nicht gezeichnet werden.', error);
    }
  }
}
