/*
 * Finds the component that shows the properties of a content by the content's type. The table
 * calls `rowOf` for each content that it describes and keeps the component beside the content in
 * the data of the row. Both kinds of video box share one component, which tells them apart itself.
 * As the values are `Type<unknown>`, the compiler checks the names of the kinds, but not whether
 * the `content` input of a component fits the kind it is listed under.
 */
import type { Type } from '@angular/core';
import type { ContentType } from '../../model/contents/content-type';
import type { EditorContent } from '../../model/editor/editor-content';
import { AudioRowComponent } from './rows/audio-row.component';
import { BoxedAudioRowComponent } from './rows/boxed-audio-row.component';
import { BoxedLinkRowComponent } from './rows/boxed-link-row.component';
import { BoxedPictureRowComponent } from './rows/boxed-picture-row.component';
import { BoxedVideoRowComponent } from './rows/boxed-video-row.component';
import { CheckboxRowComponent } from './rows/checkbox-row.component';
import { EditedElsewhereRowComponent } from './rows/edited-elsewhere-row.component';
import { InputboxRowComponent } from './rows/inputbox-row.component';
import { PdfRowComponent } from './rows/pdf-row.component';
import { PictureRowComponent } from './rows/picture-row.component';
import { TextRowComponent } from './rows/text-row.component';
import { VideoRowComponent } from './rows/video-row.component';
import { WidgetRowComponent } from './rows/widget-row.component';

/** The components have one input, `content`. Kinds that aren't listed are edited in a dialog. */
const rows: { [Kind in ContentType]?: Type<unknown> } = {
  TextContent: TextRowComponent,
  PictureContent: PictureRowComponent,
  AudioContent: AudioRowComponent,
  VideoContent: VideoRowComponent,
  PdfContent: PdfRowComponent,
  BoxedAudioContent: BoxedAudioRowComponent,
  BoxedVideoContent: BoxedVideoRowComponent,
  BoxedWebVideoContent: BoxedVideoRowComponent,
  BoxedPictureContent: BoxedPictureRowComponent,
  BoxedLinkContent: BoxedLinkRowComponent,
  CheckboxContent: CheckboxRowComponent,
  InputboxContent: InputboxRowComponent,
  WidgetContent: WidgetRowComponent,
};

/** Shows the properties of a content while its row is open. */
export function rowOf({ type }: EditorContent): Type<unknown> {
  // The keys are optional, so a kind can be left out without a compile error. 'WebContent', for
  // example, has no entry: the lookup gives undefined, and `??` falls back to the component for
  // what is edited elsewhere.
  return rows[type] ?? EditedElsewhereRowComponent;
}
