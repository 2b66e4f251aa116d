/*
 * Gives each kind of content an operation of its own that puts a record of it into a page. The
 * operations are functions made by three small factories, which fix the type and pass the rest on
 * to addContent; they differ in how a content finds its area and its picture. Nothing is kept here
 * between calls: what changes is the page that is passed in.
 */
import { Injectable } from '@angular/core';
import type { ContentPage } from '../../model/editor/content-page';
import type { BoxType, ContentRequests, MainType } from '../../model/editor/content-requests';
import type { EditorContent, ScalingConfig } from '../../model/editor/editor-content';
import { addContent } from './add-content';

/** Puts records of contents, stored or new, into a page: one operation for each kind. A given id is kept. */
@Injectable({ providedIn: 'root' })
export class KonvaContentParser {
  /**
   * These take the index of an area and no picture. The type given here also decides which record
   * the operation accepts.
   */
  readonly parseAudioContent = main('AudioContent');
  readonly parsePictureContent = main('PictureContent');
  readonly parsePdfContent = main('PdfContent');
  readonly parseVideoContent = main('VideoContent');
  readonly parseTextContent = main('TextContent');
  readonly parseWebContent = main('WebContent');
  readonly parseGameContent = main('GameContent');
  readonly parseMultipleChoiceContent = main('MultipleChoiceContent');
  readonly parseOrderingTaskContent = main('OrderingTaskContent');
  readonly parseCategoryAsssignmentTaskContent = main('CategoryAssignmentTaskContent');
  readonly parseSpotTheErrorsTaskContent = main('SpotTheErrorsTaskContent');
  readonly parseH5PContent = main('H5pTaskContent');
  readonly parseLabelingTaskContent = main('LabelingTaskContent');
  readonly parseOpenEndedQuestionTaskContent = main('OpenEndedQuestionTaskContent');
  readonly parseSurveyContent = main('SurveyContent');
  readonly parseWidgetContent = main('WidgetContent');
  readonly parseListContent = main('ListContent');
  readonly parseYouTubeContent = main('YouTubeContent');

  /**
   * The picture is optional here and comes before the scaling, so the arguments don't line up with
   * those of the operations above.
   */
  readonly parseBoxedAudioContent = box('BoxedAudioContent');
  readonly parseBoxedVideoContent = box('BoxedVideoContent');
  readonly parseBoxedPictureContent = box('BoxedPictureContent');
  readonly parseBoxedWebVideoContent = box('BoxedWebVideoContent');
  readonly parseBoxedLinkContent = box('BoxedLinkContent');
  readonly parseCheckboxContent = boxBesideItsPicture('CheckboxContent');
  readonly parseInputboxContent = boxBesideItsPicture('InputboxContent');
}

type Picture = EditorContent<'PictureContent'>;

/**
 * Without an id, addContent takes the next one from the page's count, so the order of calls
 * decides on the ids.
 */
function main<Type extends MainType>(type: Type) {
  return (record: ContentRequests[Type], page: ContentPage, cellIndex: number, scalingConfig?: ScalingConfig, id?: number) =>
    addContent(page, cellIndex, type, record, { scalingConfig, id });
}

function box<Type extends BoxType>(type: Type) {
  return (
    record: ContentRequests[Type],
    page: ContentPage,
    cellIndex: number,
    parentContent?: Picture,
    scalingConfig?: ScalingConfig,
    id?: number,
  ) => addContent(page, cellIndex, type, record, { parentContent, scalingConfig, id });
}

/**
 * The box goes into the area that its picture is in at the time of the call, so the two can't be
 * put apart. That is why the picture is required and no index is taken.
 */
function boxBesideItsPicture<Type extends BoxType>(type: Type) {
  return (record: ContentRequests[Type], page: ContentPage, parentContent: Picture, scalingConfig?: ScalingConfig, id?: number) =>
    addContent(page, parentContent.cellIndex, type, record, { parentContent, scalingConfig, id });
}
