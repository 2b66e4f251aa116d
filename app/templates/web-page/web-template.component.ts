import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { firstValueFrom } from 'rxjs';
import { FileTypeService } from '../../core/media/files/file-type.service';
import { showWrongFileType } from '../../core/dialogs/toast/wrong-file-type';
import { WebConfigComponent, type WebPageDraft } from '../../editing/web-pages/web-config.component';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { StepsComponent } from '../../staff-kit/steps/steps.component';
import { PanelTemplateOperators } from '../creation/panel-template-operators';
import { type ChosenPicture, PanelTemplateFormBase } from '../form/panel-template-form-base';
import { PictureSourceComponent } from '../form/picture-source.component';
import { TemplateFooterComponent } from '../form/template-footer.component';
import { completePageAddress, siteName } from './page-address';
import { PagePictures } from './page-pictures.service';

/** Makes a panel that opens a page of the web. Pictures of that page are offered for the tile. */
@Component({
  selector: 'frontend-web-template',
  imports: [
    FormFieldComponent,
    FormsModule,
    InputText,
    PictureSourceComponent,
    StepsComponent,
    TemplateFooterComponent,
    WebConfigComponent,
  ],
  templateUrl: './web-template.component.html',
  styleUrls: ['../form/form.css', './web-template.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WebTemplateComponent extends PanelTemplateFormBase {
  private readonly pagePictures = inject(PagePictures);
  private readonly fileTypeService = inject(FileTypeService);
  private readonly steps = inject(PanelTemplateOperators);

  protected readonly page = signal<WebPageDraft>({ url: '', restrictionType: 'Domain', whitelist: [] });
  protected readonly link = computed(() => completePageAddress(this.page().url));

  /** The page whose pictures are offered: the last one with which somebody has gone on. */
  private readonly searchedLink = linkedSignal<string | undefined, string | undefined>({
    source: () => (this.activeStep() > 1 ? this.link() : undefined),
    computation: (link, last) => link ?? last?.value,
  });
  protected readonly images = rxResource({
    params: () => this.searchedLink(),
    stream: ({ params: link }) => this.pagePictures.find(link),
  });
  /** Some can't be shown. */
  private readonly brokenImages = signal<readonly string[]>([]);
  protected readonly shownImages = computed(() =>
    this.images.hasValue() ? [...new Set(this.images.value())].filter((url) => !this.brokenImages().includes(url)) : [],
  );
  protected readonly selectedImageUrl = linkedSignal<string | undefined, string | undefined>({
    source: this.searchedLink,
    computation: () => undefined,
  });
  protected readonly customImage = signal<ChosenPicture | undefined>(undefined);
  /** What somebody has typed stays when he corrects the link. */
  protected readonly panelName = linkedSignal<string | undefined, string>({
    source: this.searchedLink,
    computation: (link, last) => (last && last.value !== siteName(last.source) ? last.value : siteName(link)),
  });

  protected readonly hasPicture = computed(() => !!this.selectedImageUrl() || !!this.customImage());
  protected readonly isReady = computed(() => (this.activeStep() === 1 ? !!this.link() : this.hasPicture()));

  protected select(url: string): void {
    this.selectedImageUrl.update((selected) => (selected === url ? undefined : url));
  }

  protected hide(url: string): void {
    this.brokenImages.update((urls) => [...urls, url]);
    if (this.selectedImageUrl() === url) this.selectedImageUrl.set(undefined);
  }

  protected async addCustomImage([file]: readonly File[]): Promise<void> {
    if (!this.fileTypeService.checkImageFile(file.name)) return showWrongFileType(this.toastService);
    this.selectedImageUrl.set(undefined);
    await this.choosePicture(file, this.customImage);
    if (!this.hasPicture()) this.stayBefore(3);
  }

  protected override hasEntries(): boolean {
    return !!this.page().url;
  }

  protected override async fill(): Promise<void> {
    const [service, url, name, { restrictionType, whitelist }] = [this.panelTemplateService, this.link(), this.panelName(), this.page()];
    const image = await this.loadPicture();
    if (image) service.setImageForPanel(image);
    if (name) service.setPanelText(name);
    service.setPageURL({ url, restrictionType, whitelist: [...whitelist] });
  }

  private async loadPicture(): Promise<File | undefined> {
    const url = this.selectedImageUrl();
    if (!url) return this.customImage()?.file;
    const picture$ = this.pagePictures.fetch(url, this.panelName());
    return firstValueFrom(picture$.pipe(this.steps.explain('Das ausgewählte Bild konnte nicht geladen werden.')));
  }
}
