/*
 * Decides what stands for a content on a small card. Videos, PDFs and surveys bring an address of
 * their own; for others, or where that one is empty, the pipe derives it from the content. Local
 * addresses go straight into the image, others through the directive for secured pictures. A
 * widget's description and an icon can appear beside the picture.
 */
import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { of } from 'rxjs';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { EditorCell } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import { isLocalAddress } from '../../model/mappers/file-reference';
import { IconComponent } from '../../shell/icon/icon.component';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import { WidgetDescriptionService } from '../../widgets/shared/widget-description.service';
import { kindOf } from '../../editing/content-kinds/content-kinds';
import { ContentThumbnailPipe, thumbnailAddress } from './content-thumbnail.pipe';
import { SurveyThumbnails } from './survey-thumbnails';

/** A content on the card of its page: a small picture, an icon of its kind, or both while the picture is on its way. */
@Component({
  selector: 'frontend-content-miniature',
  imports: [AsyncPipe, ContentThumbnailPipe, IconComponent, SecureSrcDirective],
  template: `
    @let ownThumbnail = ownThumbnail$() | async;
    @let address = ownThumbnail || (content() | konvaContent: pictureUrl : 'thumbnail=true');
    @if (isLocalAddress(address)) {
      <img alt="" [src]="address" [hidden]="hasFailed()" (error)="hasFailed.set(true)" (load)="hasFailed.set(false)" />
    } @else if (address) {
      <img alt="" [secureSrc]="address" [hidden]="hasFailed()" (error)="hasFailed.set(true)" (load)="hasFailed.set(false)" />
    }
    @if (widgetDescription(); as description) {
      <span class="widget">{{ description }}</span>
    }
    @if (previewIcon() ?? (ownThumbnail === undefined ? kind().icon : undefined); as icon) {
      <frontend-icon [name]="icon" [size]="40" />
    }
  `,
  styleUrl: './content-miniature.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContentMiniatureComponent {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly surveyThumbnails = inject(SurveyThumbnails);
  private readonly widgetDescriptionService = inject(WidgetDescriptionService);

  /** A new copy after each change: the content itself changes in place. */
  readonly content = input.required<EditorContent>();
  readonly cell = input.required<EditorCell>();

  protected readonly pictureUrl = `${this.coreHttpService.PictureUrl}/`;
  protected readonly isLocalAddress = isLocalAddress;
  /**
   * A failed picture is only hidden, not removed, so a later address can still load in the same
   * element and show it again.
   */
  protected readonly hasFailed = signal(false);
  protected readonly kind = computed(() => kindOf(this.content()));
  /**
   * Shown whether or not there is a picture. Kinds without such an icon fall back to their general
   * one, but only when the own thumbnail is undefined.
   */
  protected readonly previewIcon = computed(() => this.kind().previewIcon?.(this.content().content));

  /**
   * Empty for other kinds, and the template then leaves the description out.
   */
  protected readonly widgetDescription = computed(() => {
    const content = this.content();
    return content.type === 'WidgetContent' ? this.widgetDescriptionService.createEditorDescription(content.content) : '';
  });

  /** Of those kinds that have their pictures elsewhere than others. Gives `undefined` where there is none. */
  protected readonly ownThumbnail$ = computed(() => {
    const content = this.content();
    switch (content.type) {
      case 'VideoContent':
        return of(this.getVideoThumbnailUrl(content));
      case 'PdfContent':
        return of(thumbnailAddress(content.content.file, `${this.coreHttpService.PdfUrl}/`));
      case 'SurveyContent':
        return this.surveyThumbnails.of(content.content.surveyId);
      default:
        // Empty and not undefined, a difference the template relies on: both let the pipe find the
        // address, but undefined would also bring up the icon of the kind. Before the first value
        // the async pipe gives null, which acts like the empty text.
        return of('');
    }
  });

  /** A video that is still being converted has a picture already. */
  private getVideoThumbnailUrl({ id, content: { manifestFile } }: EditorContent<'VideoContent'>): string {
    // Progress is kept in the cell by the id of the content; without an entry the manifest file is
    // used.
    const thumbnailPath = this.cell().transcodingProgresses[id]?.thumbnailPath;
    // This path belongs under the address for pictures, the manifest file under the one for
    // videos.
    if (thumbnailPath) return thumbnailAddress(thumbnailPath, this.pictureUrl);
    return thumbnailAddress(manifestFile, `${this.coreHttpService.VideoUrl}/`);
  }
}
