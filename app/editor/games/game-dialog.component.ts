/*
 * Shows the shared catalogue and closes with the address and name of the chosen game. Search text,
 * categories and selection live in the catalogue, so the dialog reopens as it was left. Whether a
 * picture is shown is the dialog's own state, which starts anew whenever another game is selected.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { Chip } from 'primeng/chip';
import { Listbox } from 'primeng/listbox';
import { Popover } from 'primeng/popover';
import { Splitter } from 'primeng/splitter';
import { injectDialog } from '../../core/dialogs/dialogs';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import type { GameContentRecord } from '../../model/mappers/records/media.record';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { GameCatalogue } from './game-catalogue';

/** Has a game chosen from the catalogue. */
@Component({
  selector: 'frontend-game-dialog',
  imports: [Button, Checkbox, Chip, DialogFrameComponent, FormsModule, Listbox, LoadedDirective, Popover, SearchFieldComponent, Splitter],
  templateUrl: './game-dialog.component.html',
  styleUrl: './game-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GameDialogComponent {
  private readonly dialog = injectDialog<unknown, GameContentRecord>();
  private readonly screenShape = inject(ScreenShape);
  protected readonly catalogue = inject(GameCatalogue);
  /** There is no room for the games beside their preview. */
  protected readonly isUprightPhone = computed(() => this.screenShape.isPhone() && this.screenShape.isPortrait());
  /**
   * This is the catalogue's own signal, not a copy: writing to it here changes the choice for the
   * next opening too.
   */
  protected readonly selectedGame = this.catalogue.selectedGame;
  /** Some games bring no picture. */
  protected readonly hasPicture = linkedSignal(() => !!this.selectedGame());

  constructor() {
    // The catalogue outlives the dialog and would keep a failed load forever, so opening the
    // dialog again is a new attempt.
    if (this.catalogue.games.status() === 'error') this.catalogue.games.reload();
  }

  protected save(): void {
    const game = this.selectedGame();
    // Without a selection the dialog closes with undefined. Description, categories and picture
    // aren't handed to the page.
    this.dialog.close(game && { url: game.url, name: game.name });
  }
}
