/*
 * Edits what lies behind a board's tiles, for ordinary or for upright screens depending on an
 * input. Changes go to one editor object picked from GridEditorService, and its background$ brings
 * the result back. Type and picture strength go straight into the editor's streams, while a chosen
 * file passes a check of its name and PictureService before its preview reaches imageUrl$. Since
 * these steps take time, the editor's backgroundImage field marks which file is still wanted.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { SelectButton } from 'primeng/selectbutton';
import { Slider } from 'primeng/slider';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { switchMap } from 'rxjs';
import { GridEditorService } from '../../core/boards/design/grid-editor.service';
import type { ImageBackgroundEditor } from '../../core/boards/design/image-background-editor';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { showWrongFileType } from '../../core/dialogs/toast/wrong-file-type';
import { AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { FileTypeService } from '../../core/media/files/file-type.service';
import type { BackgroundType } from '../../model/board/grid-background';
import { BackgroundOptionTables } from '../../model/options/background-option-tables';
import { AdvancedColorPickerComponent } from '../../staff-kit/color-picker/advanced-color-picker.component';
import { GradientStopsComponent } from '../colors/gradient-stops.component';
import { LabelledSelectComponent } from './labelled-select.component';
import { PictureService } from '../../core/media/pictures/picture.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';

/** What lies behind the tiles: a colour, a gradient or a picture. */
@Component({
  selector: 'frontend-grid-editor-tab-grid-background',
  imports: [
    AdvancedColorPickerComponent,
    Button,
    FormsModule,
    GradientStopsComponent,
    InputText,
    LabelledSelectComponent,
    NgTemplateOutlet,
    SelectButton,
    Slider,
    ToggleSwitch,
  ],
  templateUrl: './grid-editor-grid-background-tab.component.html',
  styleUrls: ['./tab.css', './grid-editor-grid-background-tab.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridEditorGridBackgroundTabComponent {
  private readonly gridEditorService = inject(GridEditorService);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly pictureService = inject(PictureService);
  private readonly fileTypeService = inject(FileTypeService);
  private readonly toastService = inject(ToastService);
  private readonly accept = inject(AcceptAttributeFactory).generateAcceptAttribute('Image');

  /** Edits the background for upright screens. */
  readonly useVertical = input(false, { transform: booleanAttribute });

  protected readonly options = BackgroundOptionTables;
  protected readonly hideGrid = this.gridEditorService.hideGrid;
  /**
   * Falls back to the ordinary background when the upright one is asked for but has no editor.
   */
  protected readonly editor = computed(
    () => (this.useVertical() && this.gridEditorService.gridVerticalBackgroundEditor()) || this.gridEditorService.gridBackgroundEditor,
  );
  /**
   * Moves over to the new editor's stream when the editor changes, so values of the former one no
   * longer arrive. It is undefined until the first value is there.
   */
  protected readonly background = toSignal(toObservable(this.editor).pipe(switchMap(({ background$ }) => background$)));
  /** The tab is there twice at once. */
  protected readonly suffix = computed(() => (this.useVertical() ? '-vertical' : ''));
  /** Percent: 100 shows the picture alone, 0 only the white over it. */
  protected readonly pictureStrength = computed(() => Math.round(100 - 100 * (this.background()?.imageConfig.opacity ?? 0)));

  protected changeType(type: string): void {
    this.editor().type$.next(type as BackgroundType);
  }

  protected setPictureStrength(percentage: number): void {
    // The inverse of pictureStrength: 80 percent is passed on as an opacity of 0.2, which reads
    // back as 80.
    this.editor().imageBackground.opacity$.next((100 - percentage) / 100);
  }

  /** The picture stays in the browser until the board is saved. */
  protected async onFileSelect(): Promise<void> {
    // Taken before the first wait. If the input changes while files are being chosen, the picture
    // still goes to the background it was chosen for.
    const { imageBackground } = this.editor();
    const [file] = await this.fileSelectionService.selectFiles(this.accept, false);
    if (!file) return;
    // Comes before anything in the editor is touched, so a refused file leaves the former picture
    // in place.
    if (!this.fileTypeService.checkImageFile(file.name)) return showWrongFileType(this.toastService);
    // Kept so that the former file can be put back if the new one can't be opened.
    const before = imageBackground.backgroundImage;
    // Noted at once: somebody may save, choose another one or open another board before it can be shown.
    imageBackground.backgroundImage = file;
    // Compares the object and not its name, so a second file of the same name counts as another
    // one. It turns false as soon as the field holds anything else.
    const isWanted = () => imageBackground.backgroundImage === file;
    try {
      const shown = await this.pictureService.shownByAll(file);
      if (isWanted()) this.show(shown, imageBackground);
    } catch (error) {
      // Undone only while this file is still the wanted one; otherwise the failure of an earlier
      // choice would overwrite a later one. The message appears in both cases.
      if (isWanted()) imageBackground.backgroundImage = before;
      showFailure(this.toastService, `Das Bild "${file.name}" konnte nicht geöffnet werden.`, error);
    }
  }

  private show(file: File, imageBackground: ImageBackgroundEditor): void {
    // What shownByAll returns need not be the file that was chosen, so the field is set again. The
    // check in onload compares with this one and would fail if the field still held another
    // object.
    imageBackground.backgroundImage = file;
    imageBackground.name.set(file.name);
    const reader = new FileReader();
    reader.onload = () => {
      // Another one may have been chosen, or this one stored, before it was read.
      if (imageBackground.backgroundImage === file) imageBackground.imageUrl$.next(reader.result as string);
    };
    // Reading goes on after this method has returned; the data URL arrives later through onload,
    // which therefore has to be set first.
    reader.readAsDataURL(file);
  }
}
