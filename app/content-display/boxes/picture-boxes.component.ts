import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { CompositionContent } from '../../model/contents/composition-content';
import type { PictureWithSubContent } from '../../model/contents/picture-with-sub-content';
import type { CheckboxCaption } from '../../model/contents/text-content';
import { Direction } from '../../model/options/direction';
import { DisplayState } from '../display-state';
import { VideoContentComponent } from '../video/video-content.component';
import { WebVideoBoxComponent } from '../video/web-video-box.component';
import { AudioIconComponent } from './audio-icon.component';
import { BoxedLinkDisplayComponent } from './boxed-link-display.component';
import { OnPictureDirective } from './on-picture.directive';
import { PictureBoxContentComponent } from './picture-box-content.component';

/** Ten pixels away from the checkbox, in the middle of the side. */
const captionPlaces: Record<Direction, Record<string, string>> = {
  [Direction.North]: { bottom: 'calc(100% + 10px)', left: '50%', translate: '-50% 0' },
  [Direction.South]: { top: 'calc(100% + 10px)', left: '50%', translate: '-50% 0' },
  [Direction.East]: { left: 'calc(100% + 10px)', top: '50%', translate: '0 -50%' },
  [Direction.West]: { right: 'calc(100% + 10px)', top: '50%', translate: '0 -50%' },
};

/** The boxes on a picture: sounds, pictures, videos, things to tick and to fill in, and links. */
@Component({
  selector: 'frontend-picture-boxes',
  imports: [
    AudioIconComponent,
    BoxedLinkDisplayComponent,
    OnPictureDirective,
    PictureBoxContentComponent,
    ReachableDirective,
    VideoContentComponent,
    WebVideoBoxComponent,
  ],
  templateUrl: './picture-boxes.component.html',
  styleUrl: './picture-boxes.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureBoxesComponent {
  protected readonly page = inject(DisplayState);
  /** A terminal opens no further windows. */
  protected readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;

  readonly picture = input.required<PictureWithSubContent>();
  /** The cell that the picture lies in. */
  readonly content = input.required<CompositionContent>();

  protected readonly playback = this.page.playback;
  /** Ticked or not, by checkbox id. */
  protected readonly checkboxMap = linkedSignal(
    () => new Map(this.page.pageInteractionData()?.checkboxInteractions.map(({ checkboxId, checked }) => [checkboxId, checked])),
  );
  /** By input box id. What is typed isn't written back into the text field, where somebody may be in the middle of it. */
  protected readonly inputboxMap = computed(
    () => new Map(this.page.pageInteractionData()?.inputboxInteractions.map(({ inputboxId, text }) => [inputboxId, text])),
  );

  protected onCheckboxClick(checkboxId: number, event: Event): void {
    event.stopPropagation();
    const checked = !this.checkboxMap().get(checkboxId);
    this.checkboxMap.update((checkboxes) => new Map(checkboxes).set(checkboxId, checked));
    const interactions = this.page.pageInteractionData()?.checkboxInteractions;
    const known = interactions?.find((interaction) => interaction.checkboxId === checkboxId);
    if (known) known.checked = checked;
    else interactions?.push({ checkboxId, checked });
  }

  /** Kept with every key, so that nothing is lost when the page changes while somebody types. */
  protected onInputboxChange(inputboxId: number, { target }: Event): void {
    const { value: text } = target as HTMLTextAreaElement;
    const interactions = this.page.pageInteractionData()?.inputboxInteractions;
    const known = interactions?.find((interaction) => interaction.inputboxId === inputboxId);
    if (known) known.text = text;
    else interactions?.push({ inputboxId, text });
  }

  protected captionStyle({ position, style }: CheckboxCaption) {
    return { ...captionPlaces[position], color: style.color, fontFamily: style.fontFamily, '--scale': style.scale };
  }
}
