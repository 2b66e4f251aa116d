import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  Injector,
  afterNextRender,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Popover } from 'primeng/popover';
import { Select } from 'primeng/select';
import { Slider } from 'primeng/slider';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { rememberFocus } from '../../core/dialogs/focus-return';
import { StandardAudioOptions } from '../../model/options/standard-audio-options';
import type { MenuEntry } from '../menu-entry';
import { MenuListComponent } from './menu-list.component';
import { PersonalOptions } from './personal-options';

/** The panel behind the avatar. */
@Component({
  selector: 'frontend-avatar-options',
  imports: [FormsModule, MenuListComponent, Popover, Select, Slider, ToggleSwitch],
  templateUrl: './avatar-options.component.html',
  styleUrl: './avatar-options.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [PersonalOptions],
})
export class AvatarOptionsComponent {
  readonly canEdit = input.required<boolean>();
  readonly nonStaff = input.required<boolean>();
  readonly userMenu = input.required<readonly MenuEntry[]>();
  readonly openChange = output<boolean>();

  protected readonly options = inject(PersonalOptions);
  protected readonly standardAudioOptions = [...StandardAudioOptions];
  private readonly popover = viewChild.required(Popover);
  private readonly panel = viewChild<ElementRef<HTMLElement>>('panel');
  private readonly injector = inject(Injector);
  private returnFocus: () => void = () => undefined;

  toggle(event: Event, button: HTMLElement): void {
    this.returnFocus = rememberFocus(button.ownerDocument);
    this.popover().toggle(event, button);
  }

  /** The kit puts the panel at the end of the page; whoever works with keys goes on inside it. */
  protected opened(): void {
    this.panel()?.nativeElement.focus();
    this.openChange.emit(true);
  }

  /** With the last of its controls people leave the panel, which would cover what they do next. */
  protected closeWhenLeft(): void {
    setTimeout(() => {
      const panel = this.panel()?.nativeElement;
      if (panel && !panel.contains(panel.ownerDocument.activeElement)) this.popover().hide();
    });
  }

  protected closed(): void {
    this.openChange.emit(false);
    // The kit takes the panel, which may still have the focus, out of the page with its next drawing.
    afterNextRender(() => this.returnFocus(), { injector: this.injector });
  }
}
