/*
 * Collects pictures and videos for a slide show in four steps and hands them to the panel template
 * service at the end. Chosen files become gallery items at once, while photos are read afterwards
 * and replaced in place by their id. Pages and additional pictures for the tile live in two
 * signals, and the choice for the tile looks through both. What is ready, and which picture is
 * chosen, is computed from these lists, so removing an item takes effect without further
 * bookkeeping.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { FileTypeService } from '../../core/media/files/file-type.service';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { ButtonedNumberInputComponent } from '../../staff-kit/number-input/buttoned-number-input.component';
import { StepsComponent } from '../../staff-kit/steps/steps.component';
import { DragAndDropDirective } from '../../shell/file-drop/drag-and-drop.directive';
import type { ChosenSound } from '../creation/panel-template.service';
import { AudioComponent } from '../form/audio.component';
import { PanelTemplateFormBase } from '../form/panel-template-form-base';
import { TemplateFooterComponent } from '../form/template-footer.component';
import { ChosenFiles } from '../gallery/chosen-files';
import type { GalleryItem } from '../gallery/gallery-item';
import { GalleryComponent } from '../gallery/gallery.component';

/** Makes a panel whose pages show pictures and videos, one after the other. */
@Component({
  selector: 'frontend-diashow-template',
  imports: [
    AudioComponent,
    Button,
    ButtonedNumberInputComponent,
    DragAndDropDirective,
    FormFieldComponent,
    FormsModule,
    GalleryComponent,
    InputText,
    StepsComponent,
    TemplateFooterComponent,
  ],
  templateUrl: './diashow-template.component.html',
  styleUrls: ['../form/form.css', './diashow-template.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DiashowTemplateComponent extends PanelTemplateFormBase {
  private readonly chosenFiles = inject(ChosenFiles);
  private readonly fileTypeService = inject(FileTypeService);

  protected readonly steps = ['Inhalte', 'Tastenbild', 'Tastentext', 'Hintergrundmusik'];

  /** One page each. */
  protected readonly imageData = signal<readonly GalleryItem[]>([]);
  /** Only offered as the picture of the tile. */
  private readonly otherImages = signal<readonly GalleryItem[]>([]);
  /**
   * Additional pictures come first, so a newly added one appears at the front and not behind a
   * long row of pages.
   */
  protected readonly pageImageData = computed(() => [...this.otherImages(), ...this.imageData()]);
  /** Seconds. */
  protected readonly pageInterval = signal(4);
  /**
   * Holds the id and not the item, because reading a photo puts a new object in the item's place.
   * The id stays the same, and so does the choice.
   */
  protected readonly panelImageId = signal<number | undefined>(undefined);
  /** Nothing once the chosen one has been removed. */
  protected readonly panelImage = computed(() => this.pageImageData().find(({ id }) => id === this.panelImageId()));
  /**
   * Undefined means that no text has been set, and fill then leaves it out. An empty text is
   * passed on.
   */
  protected readonly panelText = signal<string | undefined>(undefined);
  protected readonly music = signal<ChosenSound | undefined>(undefined);

  protected readonly hasAllInformation = computed(() => this.imageData().length > 0 && !!this.panelImage());
  /**
   * Step 1 needs at least one page and step 2 a picture for the tile. Steps 3 and 4, text and
   * music, can be left empty.
   */
  protected readonly isReady = computed(() => {
    if (this.activeStep() === 1) return this.imageData().length > 0;
    return this.activeStep() !== 2 || !!this.panelImage();
  });

  /**
   * Counts on across both lists, so an id stands for one item even when the same file is chosen
   * twice.
   */
  private nextId = 1;

  protected async choose(): Promise<void> {
    this.addPages(await this.chosenFiles.choose());
  }

  /**
   * The items are in the list before any photo has been read, so the pages keep the order of
   * choosing however long the reading takes.
   */
  protected addPages(files: readonly File[]): void {
    const items = this.chosenFiles.picturesAndVideos(files).map((file) => this.toItem(file));
    this.imageData.update((images) => [...images, ...items]);
    void this.readPhotos(items);
  }

  /**
   * Puts the new ones in front of the earlier ones, whereas pages are added at the end.
   */
  protected addPanelImages(files: readonly File[]): void {
    const items = files.map((file) => this.toItem(file));
    this.otherImages.update((images) => [...items, ...images]);
    void this.readPhotos(items);
  }

  /**
   * Looks at both lists, so a picture added just for the tile counts as an entry, too.
   */
  protected override hasEntries(): boolean {
    return this.pageImageData().length > 0;
  }

  /**
   * Pages go over in the order of the gallery. The tile takes either a video or an image,
   * depending on the type of the chosen item.
   */
  protected override fill(): void {
    const [service, image, text] = [this.panelTemplateService, this.panelImage(), this.panelText()];
    service.setInterval(this.pageInterval());
    service.addFilesAsPages(this.imageData().map(({ file }) => file));
    if (image?.type === 'Video') service.setVideoForPanel(image.file);
    else if (image) service.setImageForPanel(image.file);
    if (text !== undefined) service.setPanelText(text);
    service.setBackgroundAudio(this.music());
  }

  /**
   * A video gets its address right away. An image has none until readPhotos has replaced it with
   * the file it read.
   */
  private toItem(file: File): GalleryItem {
    const item = { id: this.nextId++, name: file.name, file };
    if (this.fileTypeService.checkImageFile(file.name)) return { ...item, type: 'Image' };
    return { ...item, type: 'Video', url: this.localFiles.addressOf(file) };
  }

  /** One after the other: a hundred at once would be too much for the memory. */
  private readPhotos(items: readonly GalleryItem[]): Promise<void> {
    const photos = items.filter(({ type }) => type === 'Image');
    // With three photos the text says "Noch 3", then "Noch 2", and changes to the singular for the
    // last one.
    const left = signal(photos.length);
    const text = computed(() => (left() > 1 ? `Noch ${left()} Fotos werden gelesen …` : 'Das Foto wird gelesen …'));
    // One piece of work: between two photos nobody should take them for read.
    return this.work.run({ text }, async () => {
      for (const [index, item] of photos.entries()) {
        left.set(photos.length - index);
        const file = await this.readPicture(item.file);
        // When readPicture gives no file, undefined goes on to replace, and the item disappears
        // from its list.
        this.replace(item, file && { ...item, file, url: this.localFiles.addressOf(file) });
        // An item that has just disappeared may have been the last page or the chosen tile
        // picture, on which the later steps depend. That is why this is looked at after every
        // photo and not once at the end.
        if (!this.imageData().length) this.stayBefore(2);
        else if (!this.panelImage()) this.stayBefore(3);
      }
    });
  }

  /** @param read nothing takes it away */
  private replace({ id }: GalleryItem, read: GalleryItem | undefined): void {
    // The caller doesn't say which list holds the item, so both are gone through. If it has been
    // removed in the meantime, no id matches and nothing comes back.
    for (const images of [this.imageData, this.otherImages])
      images.update((items) => items.flatMap((item) => (item.id === id ? (read ?? []) : item)));
  }
}
