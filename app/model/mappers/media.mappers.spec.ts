/*
 * Checks the media mappers in both directions, from a record to the model and from the model to
 * the request. Most cases feed a sparse record to one mapper and look at the substitutes it fills
 * in, or send the result back through its counterpart to see that nothing changed on the way. File
 * references get special care, since they carry a prefix on the screen and lose it again in
 * requests. The cases share only the constant `style`, which no case changes.
 */
import { Direction } from '../options/direction';
import {
  fromBoxedAudioContentDto,
  fromBoxedContentStyleDto,
  fromBoxedLinkContentDto,
  fromBoxedWebVideoContentDto,
  fromCheckboxContentDto,
} from './boxed-content.mapper';
import { fromPictureContentDto, toPictureContentRequest } from './picture-content.mapper';
import {
  fromQuestionContentDto,
  fromQuestionContentRequest,
  toQuestionContentRequest,
  trimQuestionPicture,
} from './question-content.mapper';
import { toOrderingTaskContentRequest } from './task-content.mapper';
import { OrderingEntry, OrderingTaskContent } from '../tasks/ordering-task-content';
import { fromWebContentDto, toWebContentRequest } from './web-content.mapper';
import { weatherSettingsFromResponse, weatherSettingsToRequest } from './weather-widget.mapper';
import { dateTimeWidgetFromResponse, dateTimeWidgetToRequest } from './date-time-widget.mapper';

const style = { scaleType: 2, size: 50 };

describe('files', () => {
  it.each([
    ['abc', 'https://core/abc', 'abc'],
    ['', '', ''],
  ])('of pictures are URLs on the screen and ids in the store: "%s"', (file, filePath, sent) => {
    const picture = fromPictureContentDto({ file, style }, 'https://core/')!;
    expect(picture.filePath).toBe(filePath);
    expect(toPictureContentRequest(picture).file).toBe(sent);
  });

  it('that only one machine ever had give no picture', () => {
    // A `blob:` address ends with the browser session that made it, so the whole picture is
    // dropped, style included, just as for a missing record.
    expect(fromPictureContentDto({ file: 'blob:https://core/1', style }, 'https://core/')).toBeUndefined();
    expect(fromPictureContentDto(undefined, 'https://core/')).toBeUndefined();
  });

  it('of web pages may be missing', () => {
    // Only the url is given here. The missing file must stay undefined rather than become the
    // prefix alone, and the whitelist becomes an empty list.
    const content = fromWebContentDto({ url: 'https://example.org' }, 'https://core/');
    expect(content).toMatchObject({ filePath: undefined, restrictionType: 'CurrentSite', whitelist: [] });
    expect(toWebContentRequest(content).file).toBeUndefined();
  });

  it('of questions stay as they are until the request leaves', () => {
    const question = fromQuestionContentDto({ pictureContent: { file: 'abc', style } }, 'https://core/');
    const request = toQuestionContentRequest(question);
    // The request still carries the full address; only `trimQuestionPicture` cuts it down to
    // `abc`.
    expect(request.pictureContent?.file).toBe('https://core/abc');
    expect(trimQuestionPicture(request).pictureContent?.file).toBe('abc');
    // This compares the untrimmed request, which still holds the full address because trimming
    // returns a copy. A trimmed one would come back with `abc` as its path and differ from the
    // question.
    expect(fromQuestionContentRequest(request)).toEqual(question);
    // A local address is accepted on this way back, unlike in `fromPictureContentDto`, because the
    // chosen picture has yet to be uploaded.
    const justChosen = { pictureContent: { file: 'blob:1', style } };
    expect(fromQuestionContentRequest(justChosen).pictureContent?.filePath).toBe('blob:1');
    expect(toQuestionContentRequest(undefined)).toBeUndefined();
  });
});

describe('boxes', () => {
  const box = { order: 1, location: { x: 100, y: 50, width: -40, height: -20 }, style: null };

  it('drawn backwards are turned round, but for web videos and links', () => {
    // A negative size moves the corner and changes sign: x is 100 - 40 = 60 with width 40, and y
    // is 50 - 20 = 30 with height 20. The covered area stays the same.
    const turned = { x: 60, y: 30, width: 40, height: 20 };
    expect(fromBoxedAudioContentDto(box).location).toEqual(turned);
    expect(fromBoxedWebVideoContentDto(box).location).toEqual(box.location);
    expect(fromBoxedLinkContentDto({ ...box, text: '' }).location).toEqual(box.location);
  });

  it('fill in what older ones lack', () => {
    // The box has no caption at all, so text, position and style are all substitutes.
    expect(fromCheckboxContentDto({ ...box, id: 1 }).caption).toEqual({
      text: '',
      position: Direction.East,
      style: { fontFamily: 'Arial', color: 'black', scale: 1 },
    });
    // This state lacks the four newer fields, and the null radius below has to become 0. Fields
    // that did arrive must survive the filling in, hence the spread of `state` in the expectation.
    const state = { borderColor: 'red', borderSize: 1, borderStyle: 'solid', hasShadow: false };
    const frame = fromBoxedContentStyleDto({ normal: state, active: state, borderRadius: null });
    expect(frame.borderRadius).toBe(0);
    expect(frame.normal).toEqual({
      ...state,
      backgroundColor: '#ffffff',
      backgroundOpacity: 0,
      showAudioIcon: false,
      audioIconPosition: 'bottom-right',
    });
  });
});

it('sends entries without a place in the order as -1', () => {
  // The entry's place is undefined in the model, while the request needs a number, so -1 stands
  // for having none.
  const task = new OrderingTaskContent([new OrderingEntry(1, undefined)], 1);
  expect(toOrderingTaskContentRequest(task).entriesToOrder[0]).toMatchObject({ orderNumber: -1, isFixedAtStart: false });
});

it('reads unknown kinds of widgets as the first one, and sends them back as they came', () => {
  const weather = { forecastSettings: { viewType: 7 }, locationSettings: { locationPrefix: 'beyond' } };
  // The values lie outside the declared types, so `as never` gets them past the compiler. The
  // model shows `detail` for the unknown 7, yet the request must return 7: saving would otherwise
  // overwrite a setting that the screen merely couldn't show.
  const weatherSettings = weatherSettingsFromResponse(weather as never);
  expect(weatherSettings).toMatchObject({
    forecastSettings: { viewType: 'detail' },
    locationSettings: { locationPrefix: { description: 'in' } },
  });
  expect(weatherSettingsToRequest(weatherSettings)).toMatchObject({ forecast: { viewType: 7 }, location: { locationPrefix: 'beyond' } });
  const clock = dateTimeWidgetFromResponse({ type: 8, seasons: 2 } as never);
  expect(clock).toMatchObject({ common: { type: 'clockAnalog' }, typeSettings: { seasons: 'meterological' } });
  expect(dateTimeWidgetToRequest(clock)).toMatchObject({ type: 8, seasons: 2 });
});
