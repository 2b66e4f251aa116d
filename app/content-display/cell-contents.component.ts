/*
 * Prepares for the template what a cell holds: the kinds that recognise its content, and small
 * pictures of tasks where the page shows panel content. It also tells the page when the focus is
 * in a text field of this cell. Focus events bubble up to the host, which sets the page's flag on
 * entering and clears it on leaving or when the component is destroyed.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, input } from '@angular/core';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import type { CompositionContent } from '../model/contents/composition-content';
import { fileReference } from '../model/mappers/file-reference';
import { SecureSrcDirective } from '../shell/pictures/secure-src.directive';
import { FramedPictureComponent } from './boxes/framed-picture.component';
import { PictureBoxesComponent } from './boxes/picture-boxes.component';
import { YouTubeDisplayComponent } from './boxes/you-tube-display.component';
import { CellKindOutletDirective } from './cell-kinds/cell-kind-outlet.directive';
import { cellKinds } from './cell-kinds/cell-kinds';
import { StoredDocumentFrameComponent } from './frames/stored-document-frame.component';
import { WebPageFrameComponent } from './frames/web-page-frame.component';
import { PdfViewerComponent } from './pdf/pdf-viewer.component';
import { VideoContentComponent } from './video/video-content.component';
import { DisplayState } from './display-state';
import { toVisiblePicture } from './visible-cells';

/**
 * Names the inputs that take no typed text and leaves them out, so an input without a type
 * attribute counts as a text field.
 */
const textFields = 'textarea, input:not([type=range], [type=checkbox], [type=radio], [type=button])';

/** What a cell holds beside pictures and texts. Loaded only by pages that have such contents. */
@Component({
  selector: 'frontend-cell-contents',
  imports: [
    CellKindOutletDirective,
    FramedPictureComponent,
    PdfViewerComponent,
    PictureBoxesComponent,
    SecureSrcDirective,
    StoredDocumentFrameComponent,
    VideoContentComponent,
    WebPageFrameComponent,
    YouTubeDisplayComponent,
  ],
  templateUrl: './cell-contents.component.html',
  styleUrl: './cell-contents.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.beside-texts]': 'hasTexts()',
    '(focusin)': 'enterField($event)',
    '(focusout)': 'leaveField()',
  },
})
export class CellContentsComponent {
  protected readonly page = inject(DisplayState);
  private readonly pictureUrl = inject(CoreHttpService).PictureUrl;

  readonly content = input.required<CompositionContent>();
  /** Some cell of the page has texts: all of them leave room. */
  readonly hasTexts = input(false);

  protected readonly playback = this.page.playback;
  /**
   * Several kinds can match one content; they keep the order of cellKinds.
   */
  protected readonly kinds = computed(() => cellKinds.filter((kind) => kind.isIn(this.content())));
  /** On tiles nobody can solve a task: its small picture stands in its place. */
  protected readonly taskPictures = computed(() => {
    // Elsewhere the list stays empty.
    if (!this.page.isPanelContent()) return [];
    const content = this.content();
    const tasks = [
      content.multipleChoiceContent,
      content.orderingTaskContent,
      content.categoryAssignmentTaskContent,
      content.spotTheErrorsTaskContent,
      content.labelingTaskContent,
    ];
    // flatMap drops the empty arrays, so absent tasks and those without a thumbnail leave no gap.
    // If just the ordering task has one, the result is a single address.
    return tasks.flatMap((task) => (task?.thumbnailURL ? `${this.pictureUrl}/${fileReference(task.thumbnailURL)}` : []));
  });
  /**
   * Templates reach members of the class, not imported functions.
   */
  protected readonly toVisiblePicture = toVisiblePicture;
  /**
   * Whether this cell itself has set the page's flag. It keeps leaveField() from clearing the flag
   * when the focus leaves a button or a checkbox, while something else may have set it.
   */
  private isInTextbox = false;

  constructor() {
    // If the cell goes away while somebody types, the page would otherwise go on believing that a
    // text field has the focus.
    inject(DestroyRef).onDestroy(() => this.leaveField());
  }

  /** The page must not take the keys meant for a text. */
  protected enterField({ target }: Event): void {
    // When the focus moves from one field to another, focusout comes first: the flag is cleared
    // and then set again here.
    this.isInTextbox = (target as Element).matches(textFields);
    if (this.isInTextbox) this.page.setInTextbox(true);
  }

  protected leaveField(): void {
    if (this.isInTextbox) this.page.setInTextbox(false);
    this.isInTextbox = false;
  }
}
