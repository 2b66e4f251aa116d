/*
 * Provides page contents with known values, and a function that wraps one of them into a page
 * ready to be saved. A few media, styles and box settings are defined once and then put together
 * into a sample for each kind of content. A sample holds just the fields of its own kind;
 * samplePage lays it over a set of empty lists and places the result in a single cell. The parts
 * are shared by reference between samples, so whoever wants to vary one has to copy it first.
 */
import type { MainType } from '../../app/model/editor/content-requests';
import type { BoxedContentStyleRecord } from '../../app/model/mappers/records/boxed-content.record';
import type { CompositionContentRequest } from '../../app/model/mappers/records/composition-content.record';
import type { ContentDescriptorRequest } from '../../app/model/mappers/records/content-descriptor.record';
import type {
  AudioContentRecord,
  PictureContentRecord,
  TextContentRecord,
  VideoContentRecord,
} from '../../app/model/mappers/records/media.record';

/** Ids of the files that the samples show and play. */
export const sampleFiles = {
  picture: 'sample-picture',
  sound: 'sample-sound',
  video: 'sample-video',
  pdf: 'sample-pdf',
  page: 'sample-page',
};

/**
 * One object stands in the picture, box and task samples alike, so changing it in place would
 * change them together. The second picture of the PictureContent sample has another scaleType and
 * size, which makes the two distinguishable although they show the same file.
 */
const picture: PictureContentRecord = { file: sampleFiles.picture, style: { scaleType: 3, size: 85 } };
/**
 * The audio with transcriptionData, the counterpart to the plain recording below. Volume and
 * startsAt are fractions, so rounding to whole numbers on the way would show.
 */
const spoken: AudioContentRecord = {
  file: sampleFiles.sound,
  volume: 0.8,
  startsAt: 1.5,
  transcriptionData: { text: 'Guten Morgen!', speed: 0.9, voice: 'de-DE-KatjaNeural' },
};
/**
 * Has no transcriptionData, so both forms of audio occur. Its startsAt is 0, a value that code
 * testing for truth instead of null would take for missing.
 */
const recorded: AudioContentRecord = { file: sampleFiles.sound, volume: 1, startsAt: 0 };
/**
 * Names its file in manifestFile, where pictures and audio use file, so code that gathers file ids
 * has to look at both fields.
 */
const video: VideoContentRecord = { manifestFile: sampleFiles.video, volume: 0.5, startsAt: 3 };
/**
 * Gives a new object with a new style at each call, unlike the shared media above. Only the words
 * differ between two texts, so a mix-up of texts can be told by the words alone. The font family
 * holds double quotes and a comma, which have to survive any step that puts it into a style or an
 * attribute.
 */
const text = (words: string): TextContentRecord => ({
  text: words,
  position: 'Top',
  style: { bold: true, italic: true, underline: true, fontFamily: '"Lexend", sans-serif', scale: 1.4, color: '#224466' },
});
/**
 * The two positions are opposite corners, so exchanging the main content's place with the text's
 * would be noticed.
 */
const style = { mainContentPosition: 'top-left', textContentPosition: 'bottom-right' };
/**
 * Spread into tasks and into their answers, entries and items. The spread copies one level only:
 * the media inside remain the same objects everywhere. The second element of such a list usually
 * has just a text and the style, so that absent media are covered as well.
 */
const everyMedium = { pictureContent: picture, textContent: text('Was siehst du?'), audioContent: spoken, videoContent: video, style };

/**
 * The look of a box in one state. It is used as it stands for the normal state and is the base of
 * the active one.
 */
const frameState = {
  borderColor: '#118833',
  borderSize: 4,
  borderStyle: 'dotted',
  hasShadow: true,
  backgroundColor: '#ffeecc',
  backgroundOpacity: 0.6,
  showAudioIcon: true,
  audioIconPosition: 'top-left',
};
/**
 * The active state differs from the normal one in borderColor and hasShadow only. These two tell
 * whether the states were exchanged; the other fields are equal in both and would not reveal it.
 */
const frame: BoxedContentStyleRecord = {
  normal: frameState,
  active: { ...frameState, borderColor: '#cc2200', hasShadow: false },
  borderRadius: 12,
};
/**
 * Shared by the boxes, the error and the label, which therefore lie on top of each other; boxes
 * have to be told apart by order or content, not by place. The box reaches from 10 to 40 across
 * and from 20.5 to 35.5 down, and the half would expose rounding.
 */
const location = { x: 10, y: 20.5, width: 30, height: 15 };
/**
 * Spread into the boxes that are timed. The second audio box sets the opposite instead, false and
 * a delay of 0, so both cases occur.
 */
const timing = { playWithPreviousSimultaneously: true, playAfterDelay: 2 };

/**
 * The question inside the open-ended sample, where an id and an answer are put beside it. It lists
 * its media singly instead of spreading everyMedium, since it has no video.
 */
const question = {
  pictureContent: picture,
  textContent: text('Wie war dein Tag?'),
  audioContent: spoken,
  style,
  thumbnailUrl: sampleFiles.picture,
};

/**
 * Contents of each kind, as a page is saved with them, and a picture with every kind of box. Every field has a value that isn't its default, so that a
 * field that gets lost on the way to the screen and back is noticed.
 */
export const contentSamples: Record<MainType | 'boxes', Partial<CompositionContentRequest>> = {
  PictureContent: { pictureContents: [picture, { file: sampleFiles.picture, style: { scaleType: 1, size: 40 } }] },
  TextContent: { textContents: [text('Herzlich willkommen'), text('Schön, dass du da bist')] },
  AudioContent: { audioContents: [spoken, recorded] },
  VideoContent: { videoContents: [video] },
  PdfContent: { pdfContents: [{ file: sampleFiles.pdf }] },
  WebContent: {
    webContents: [
      { url: 'https://example.org/wetter', restrictionType: 'Whitelist', whitelist: ['https://example.org'] },
      { file: sampleFiles.page, restrictionType: 'CurrentSite', whitelist: [] },
    ],
  },
  GameContent: { gameContents: [{ url: 'https://example.org/memory', name: 'Memory' }] },
  ListContent: { listContents: [{ listId: 4, name: 'Mittagessen' }] },
  YouTubeContent: {
    youTubeContents: [
      {
        videoId: 'abc123',
        enhancedPrivacyMode: false,
        autoplay: true,
        mute: true,
        showControls: true,
        forceClosedCaptions: true,
        closedCaptionsLanguage: 'de',
      },
    ],
  },
  SurveyContent: { surveyContent: { surveyId: 7, name: 'Wie geht es dir?' } },
  boxes: {
    pictureWithContents: [
      {
        pictureContent: picture,
        boxedAudioContents: [
          { order: 1, location, audioContent: spoken, style: frame, ...timing },
          { order: 2, location, audioContent: null, style: null, playWithPreviousSimultaneously: false, playAfterDelay: 0 },
        ],
        boxedVideoContents: [{ order: 3, location, videoContent: video, style: frame, transparencyMode: true, ...timing }],
        boxedPictureContents: [
          {
            order: 4,
            location,
            scaling: 0.5,
            audioContent: recorded,
            pictureContent: picture,
            style: frame,
            transparencyMode: true,
            ...timing,
          },
          { order: 5, location, scaling: 0.25, audioContent: null, pictureContent: null, style: null, transparencyMode: false, ...timing },
        ],
        checkboxContents: [
          {
            location,
            style: frame,
            caption: { text: 'Zähne geputzt', position: 8, style: { color: '#333333', fontFamily: 'Verdana, sans-serif', scale: 1.2 } },
          },
        ],
        inputboxContents: [{ location, style: frame, placeholder: 'Dein Name' }],
        boxedWebVideoContents: [
          {
            order: 6,
            location,
            webContent: { url: 'https://example.org/film', restrictionType: 'Domain', whitelist: [] },
            style: frame,
            autoFullscreen: true,
            transparencyMode: true,
            ...timing,
          },
        ],
        boxedLinkContents: [
          { order: 7, location, attachmentId: 3, externalLink: null, text: 'Speiseplan', style: frame },
          { order: 8, location, attachmentId: null, externalLink: 'https://example.org', text: 'Zur Seite', style: null },
        ],
      },
    ],
  },
  MultipleChoiceContent: {
    multipleChoiceContent: {
      ...everyMedium,
      hasMultipleCorrectAnswers: true,
      answers: [
        { correct: true, ...everyMedium },
        { correct: false, textContent: text('Ein Haus'), style },
      ],
      points: 3,
      partialPoints: 1,
      thumbnailUrl: sampleFiles.picture,
    },
  },
  OrderingTaskContent: {
    orderingTaskContent: {
      ...everyMedium,
      entriesToOrder: [
        { orderNumber: 1, isFixedAtStart: true, ...everyMedium },
        { orderNumber: 0, isFixedAtStart: false, textContent: text('Aufstehen'), style },
      ],
      points: 4,
      thumbnailUrl: sampleFiles.picture,
    },
  },
  CategoryAssignmentTaskContent: {
    categoryAssignmentTaskContent: {
      ...everyMedium,
      categories: [everyMedium, { textContent: text('Gemüse'), style }],
      itemsToAssign: [
        { categoryIndex: 1, ...everyMedium },
        { categoryIndex: 0, textContent: text('Apfel'), style },
      ],
      points: 5,
      thumbnailUrl: sampleFiles.picture,
    },
  },
  SpotTheErrorsTaskContent: {
    spotTheErrorsTaskContent: {
      ...everyMedium,
      errors: [{ order: 1, location, audioContent: spoken, style: frame, ...timing }],
      points: 6,
      thumbnailUrl: sampleFiles.picture,
    },
  },
  LabelingTaskContent: {
    labelingTaskContent: {
      pictureContent: picture,
      textContent: text('Beschrifte die Gegenstände'),
      audioContent: spoken,
      style,
      labels: [
        {
          correctTexts: ['Tasse', 'Becher'],
          location,
          arrows: [
            {
              location: { x: 1, y: 2, width: 3, height: 4 },
              style: { fillColor: '#abcdef', width: 9, borderColor: '#123456', borderWidth: 2 },
            },
          ],
        },
      ],
      suggestions: [{ textContent: text('Tasse'), audioContent: spoken }, { textContent: text('Teller') }],
      points: 7,
      thumbnailUrl: sampleFiles.picture,
    },
  },
  H5pTaskContent: {
    h5pTaskContent: {
      h5pContentId: '1234',
      points: 8,
      maxPoints: 9,
      taskId: '',
      library: 'H5P.DragText 1.10',
      textContent: text('Lückentext'),
      style,
    },
  },
  OpenEndedQuestionTaskContent: {
    openEndedQuestionTaskContent: {
      points: 10,
      questions: [{ id: '7f0c2e6e-90c3-4b0b-9a53-0d7a0f1f6a11', question, answer: { textContent: text('Deine Antwort'), style } }],
    },
  },
  WidgetContent: {
    widgetContent: {
      textToSpeech: { pauseBetweenSentences: 500, speed: 1.2, voice: 'de-DE-KatjaNeural' },
      weather: {
        forecast: { viewType: 1, forecastDays: 3, imageSet: 'wetter' },
        location: { latitude: 51.05, longitude: 13.74, location: 'Elbe', locationPrefix: 'at the' },
      },
      dateTime: {
        timezone: 'Europe/Berlin',
        type: 2,
        color: '#001122',
        daytimeHours: '666661112222344444555566',
        displaySeconds: false,
        font: 'Georgia, serif',
        format: 'HH:mm',
        imageSet: 'uhr',
        seasons: 1,
        transcriptionTemplate: 'Es ist {hour} Uhr.',
        scale: 1.5,
      },
    },
  },
};

/**
 * The lists that a content is sent with even when nothing is in them. Contents that exist once,
 * such as a task or a survey, have no entry here and are simply absent. A spread of this object
 * still shares the lists themselves, so adding to one in place would fill it for the other pages
 * too; replace a list instead.
 */
export const emptyContent: CompositionContentRequest = {
  audioContents: [],
  textContents: [],
  pictureContents: [],
  pictureWithContents: [],
  pdfContents: [],
  videoContents: [],
  webContents: [],
  gameContents: [],
  listContents: [],
  youTubeContents: [],
};

/** A page with one cell, as it is saved. */
export function samplePage(content: Partial<CompositionContentRequest>, order = 1): ContentDescriptorRequest {
  return {
    interval: 30,
    order,
    layoutContent: {
      columnTemplate: '1fr 2fr',
      rowTemplate: '50% 50%',
      cells: [{ columnStart: 1, columnEnd: 3, rowStart: 2, rowEnd: 3, content: { ...emptyContent, ...content } }],
    },
    displayTime: 'UNTIL:2030-01-01',
    boxedContentAutoplay: false,
    enableTaskPictureZoom: true,
    overridePanelColor_Normal: '#11111111',
    overridePanelColor_Hover: '#22222222',
    overridePanelColor_Down: '#33333333',
    hasSignificantChanges: false,
  };
}
