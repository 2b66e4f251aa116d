/*
 * Offers the personal options and the account menu in a simple overlay, and tells the parent
 * whether it is open. Clicks come in through toggle, which passes them to the overlay and then
 * reports the overlay's new state.
 */
import { ChangeDetectionStrategy, Component, inject, input, output, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { StandardAudioOptions } from '../../model/options/standard-audio-options';
import type { MenuEntry } from '../menu-entry';
import { MenuListComponent } from './menu-list.component';
import { OverlayPanelComponent } from './overlay-panel.component';
import { PersonalOptions } from './personal-options';

/** The panel behind the avatar for browsers that the control kit doesn't work in. */
@Component({
  selector: 'frontend-legacy-avatar-options',
  imports: [FormsModule, MenuListComponent, OverlayPanelComponent],
  templateUrl: './legacy-avatar-options.component.html',
  styleUrl: './avatar-options.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [PersonalOptions],
})
export class LegacyAvatarOptionsComponent {
  readonly canEdit = input.required<boolean>();
  readonly nonStaff = input.required<boolean>();
  readonly userMenu = input.required<readonly MenuEntry[]>();
  readonly openChange = output<boolean>();

  /**
   * Provided by this component itself, so each panel has its own instance, which starts loading
   * the settings when it is created.
   */
  protected readonly options = inject(PersonalOptions);
  protected readonly standardAudioOptions = StandardAudioOptions;
  private readonly overlay = viewChild.required(OverlayPanelComponent);

  toggle(event: Event, button: HTMLElement): void {
    this.overlay().toggle(event, button);
    // Has to follow the toggle, which flips isOpen at once: a click on a closed panel emits true,
    // the next one false.
    this.openChange.emit(this.overlay().isOpen());
  }
}
