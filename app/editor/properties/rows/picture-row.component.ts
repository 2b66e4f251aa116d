/*
 * Holds what the row of a picture works with: its style, the scaling modes to choose from, the
 * smallest size and whether the picture is fixed. Changes to the style go through change, which
 * writes them into the content's own record and then tells ContentActions. The style that the
 * template reads is a copy, so the record is changed in one place only.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputNumber } from 'primeng/inputnumber';
import { SelectButton } from 'primeng/selectbutton';
import { Slider } from 'primeng/slider';
import { Tooltip } from 'primeng/tooltip';
import type { EditorContent } from '../../../model/editor/editor-content';
import type { PictureContentRecord } from '../../../model/mappers/records/media.record';
import { ScalingMode } from '../../../model/options/scaling-mode';
import { EditorSession } from '../../editor-session';
import { PictureButtonsComponent } from '../../pictures/picture-buttons.component';
import { PictureChanges } from '../../pictures/picture-changes';
import { ContentActions } from '../content-actions';
import { contentDialogs } from '../content-dialogs';
import { isFixedPicture } from '../file-names';
import { ContentButtonsComponent } from '../shared/content-buttons.component';
import { FileFieldComponent } from '../shared/file-field.component';

@Component({
  selector: 'frontend-picture-row',
  imports: [
    Button,
    ContentButtonsComponent,
    FileFieldComponent,
    FormsModule,
    InputNumber,
    PictureButtonsComponent,
    SelectButton,
    Slider,
    Tooltip,
  ],
  templateUrl: './picture-row.component.html',
  styleUrl: '../shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureRowComponent {
  private readonly session = inject(EditorSession);
  protected readonly actions = inject(ContentActions);
  protected readonly pictures = inject(PictureChanges);

  readonly content = input.required<EditorContent<'PictureContent'>>();
  /**
   * Copied because change writes into the same style object again and again. Signals compare
   * objects by identity, so handing out the record itself would look like no change at all.
   */
  protected readonly style = this.session.asItIsNow(() => ({ ...this.content().content.style }));

  protected readonly dialogs = contentDialogs;
  /**
   * Templates reach only members of their class, not imported enums, so the value is passed on
   * here.
   */
  protected readonly relativeSize = ScalingMode.RelativeSize;
  /** In percent. Nobody would find a picture that is smaller. */
  protected readonly smallestSize = 5;
  /**
   * The values are what counts in code; the labels are only what people read.
   */
  protected readonly scaleTypes = [
    { label: 'Skalieren', value: ScalingMode.RelativeSize },
    { label: 'Vergrößern', value: ScalingMode.ScaleToFit },
    { label: 'Bedecken', value: ScalingMode.Cover },
  ];
  /**
   * Depends on the current page as well as on the picture, so the same picture can't be judged
   * without its page.
   */
  protected readonly isFixed = this.session.asItIsNow(() => isFixedPicture(this.session.currentContentPage(), this.content()));

  /**
   * Only the keys that are given are overwritten; the rest of the style stays. A key given as
   * undefined is copied too and would wipe the old value, so leave out what hasn't changed.
   */
  protected change(changes: Partial<PictureContentRecord['style']>): void {
    Object.assign(this.content().content.style, changes);
    // Comes after the record is written, so whoever is told finds the new style in the content.
    this.actions.onPictureContentChange(this.content());
  }
}
