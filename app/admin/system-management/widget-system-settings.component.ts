/*
 * Frames the settings for the weather image sets in a card with a heading. It keeps no state and
 * passes no inputs on; its one style rule lets the inner component take the card's full width.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { WeatherImageSetSettingsComponent } from '../../widgets/image-sets/admin/weather-image-set-settings.component';
import { SettingsCardComponent } from '../settings/settings-card.component';

@Component({
  selector: 'widget-system-settings',
  imports: [SettingsCardComponent, WeatherImageSetSettingsComponent],
  template: `
    <frontend-settings-card heading="Wetter Piktogrammsets">
      <widget-weather-image-set-settings />
    </frontend-settings-card>
  `,
  styles: `
    widget-weather-image-set-settings {
      width: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WidgetSystemSettingsComponent {}
