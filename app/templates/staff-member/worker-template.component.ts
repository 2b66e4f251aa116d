/*
 * Makes a panel with a single page from a photo, a name and, if wanted, a spoken introduction. The
 * photo comes first: its file name suggests the colleague's name, which can be changed in the
 * second step. Photo and name are both needed to save, the sound isn't. At the end the same photo
 * and the same name serve the tile as well as its page.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { showWrongFileType } from '../../core/dialogs/toast/wrong-file-type';
import { FileTypeService } from '../../core/media/files/file-type.service';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { StepsComponent } from '../../staff-kit/steps/steps.component';
import { DragAndDropDirective } from '../../shell/file-drop/drag-and-drop.directive';
import { DEFAULT_PHOTO_NAME } from '../../shell/photo/photo-name';
import type { ChosenSound } from '../creation/panel-template.service';
import { AudioComponent } from '../form/audio.component';
import { type ChosenPicture, PanelTemplateFormBase } from '../form/panel-template-form-base';
import { PictureSourceComponent } from '../form/picture-source.component';
import { TemplateFooterComponent } from '../form/template-footer.component';
import { nameFromFile } from './name-from-file';

/** Makes a panel on which a colleague introduces himself. */
@Component({
  selector: 'frontend-worker-template',
  imports: [
    AudioComponent,
    DragAndDropDirective,
    FormFieldComponent,
    FormsModule,
    InputText,
    PictureSourceComponent,
    StepsComponent,
    TemplateFooterComponent,
  ],
  template: `
    <frontend-steps [labels]="steps" [ready]="isReady()" [(step)]="activeStep">
      @switch (activeStep()) {
        @case (1) {
          <div class="drop-area" frontendDragAndDrop (files)="onWorkerImageFile($event)">
            @if (image()?.address; as address) {
              <img alt="Mitarbeiterbild" [src]="address" />
            } @else if (image()) {
              <p role="status">Das Foto wird gelesen …</p>
            } @else {
              <p>Wen stellt die Taste vor? Wählen Sie ein Foto, oder ziehen Sie es hierher.</p>
            }
            <frontend-picture-source label="Mitarbeiterbild hochladen" (files)="onWorkerImageFile($event)" />
          </div>
        }
        @case (2) {
          <frontend-form-field class="narrow" label="Mitarbeitername:">
            <input pInputText autocomplete="off" [(ngModel)]="workerName" />
          </frontend-form-field>
        }
        @case (3) {
          <frontend-audio title="Vorstellung des Mitarbeiters" [suggestion]="workerName()" [(audio)]="introduction" />
        }
      }
      <frontend-template-footer finish [canSave]="!!image() && !!workerName()" (shouldSave)="close($event)" />
    </frontend-steps>
  `,
  styleUrl: '../form/form.css',
  styles: `
    img {
      max-height: 50vh;
      border-radius: var(--radius);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkerTemplateComponent extends PanelTemplateFormBase {
  private readonly fileTypeService = inject(FileTypeService);

  protected readonly steps = ['Mitarbeiterbild', 'Mitarbeitername', 'Audio'];

  /**
   * Can be set while its address is still missing: the template then says that the photo is being
   * read, and shows it once there is an address.
   */
  protected readonly image = signal<ChosenPicture | undefined>(undefined);
  protected readonly workerName = signal('');
  /**
   * The last name taken from a file. As long as workerName equals it, nobody has typed a name of
   * their own.
   */
  private suggestedName = '';
  protected readonly introduction = signal<ChosenSound | undefined>(undefined);

  /**
   * The first step asks for the photo, the later ones for the name. A photo still being read is
   * enough to go on.
   */
  protected readonly isReady = computed(() => (this.activeStep() === 1 ? !!this.image() : !!this.workerName()));

  /** Takes the first one. It names the colleague, unless somebody has done so already. */
  protected async onWorkerImageFile([file]: readonly File[]): Promise<void> {
    // Checked before anything changes, so a file of the wrong type leaves the earlier photo and
    // name as they were.
    if (!this.fileTypeService.checkImageFile(file.name)) return showWrongFileType(this.toastService);
    const hasStayed = await this.choosePicture(file, this.image);
    // Comes before the early return, because the step has to fit the missing photo in either case.
    if (!this.image()) this.stayBefore(2);
    if (!hasStayed) return;
    // Must be compared before suggestedName is overwritten. After "max_mustermann.jpg" both are
    // "Max Mustermann", so "anna-lena.png" changes the name to "Anna Lena". Had somebody typed
    // "Max M.", it would stay. A name that was emptied by hand also differs from the suggestion
    // and stays empty.
    const isNamed = this.workerName() !== this.suggestedName;
    // Nobody is called "Aufnahme".
    this.suggestedName = file.name === DEFAULT_PHOTO_NAME ? '' : nameFromFile(file.name);
    // An empty suggestion is set, too: a photo with the default name clears what an earlier file
    // had suggested.
    if (!isNamed) this.workerName.set(this.suggestedName);
  }

  /**
   * The name doesn't count here, as it may be a mere suggestion from the photo.
   */
  protected override hasEntries(): boolean {
    return !!this.image();
  }

  protected override fill(): void {
    const [service, image, introduction] = [this.panelTemplateService, this.image(), this.introduction()];
    // Without a photo nothing at all is handed over, rather than a panel with half of its parts.
    if (!image) return;
    service.setInterval(0);
    service.setImageForPanel(image.file);
    service.setPanelText(this.workerName());
    // The page is added first, and its text and sound follow.
    service.addFilesAsPages([image.file]);
    service.addPageText(this.workerName());
    if (introduction) service.setAudioForPage(introduction);
  }
}
