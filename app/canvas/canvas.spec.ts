/*
 * Exercises the canvas services on real Konva shapes, with the drawing surface faked before each
 * test. Contents are reduced to the fields that a case needs, and the expected values are exact
 * pixels or shares of an area. They therefore pin down the arithmetic of the services: a changed
 * margin, line height or rounding shows up here.
 */
import { TestBed } from '@angular/core/testing';
import Konva from 'konva';
import { Subject } from 'rxjs';
import { createEditorPage } from '../model/editor/content-page';
import type { EditorContent } from '../model/editor/editor-content';
import { Direction } from '../model/options/direction';
import { fakeServices } from '../testing/core-service';
import { fakeCanvas } from '../testing/fake-canvas';
import { CanvasPictures } from './canvas-pictures.service';
import { KonvaScalingConfigService } from './konva-scaling-config.service';
import { KonvaScalingService } from './konva-scaling.service';
import { TextContentService } from './text-content.service';
import { TransformerService } from './transformer.service';

const rect = (x: number, y: number, width: number, height: number) => new Konva.Rect({ x, y, width, height });
/**
 * The cast lets a case leave out what it doesn't use; a field that a service newly reads would be
 * undefined here without a type error.
 */
const content = (type: string, konvaNode?: Konva.Node, rest: object = {}) => ({ type, konvaNode, ...rest }) as unknown as EditorContent;

beforeEach(fakeCanvas);

describe('the handles', () => {
  const service = TestBed.inject(TransformerService);

  it('lie around the frames of boxes; videos keep their proportions', () => {
    const transformer = new Konva.Transformer();
    const frames = [rect(0, 0, 1, 1), rect(0, 0, 1, 1)];
    // The frame has to be the first child, since the handles are expected around it and not around
    // the group.
    const groups = frames.map((frame) => new Konva.Group().add(frame, rect(0, 0, 1, 1)));
    // The second content has no node, so it adds nothing to the selection.
    service.selectContents(transformer, [content('BoxedAudioContent', groups[0]), content('AudioContent')]);
    expect([transformer.nodes(), transformer.enabledAnchors().length]).toEqual([[frames[0]], 8]);
    service.selectContent(transformer, content('BoxedVideoContent', groups[1]));
    expect([transformer.nodes(), transformer.enabledAnchors().length, transformer.keepRatio()]).toEqual([[frames[1]], 4, true]);
    service.deselectAll(transformer);
    expect(transformer.nodes()).toEqual([]);
  });
});

it('writes a box’s new place into its content', () => {
  const scaling = TestBed.inject(KonvaScalingService);
  // Scaled by half, the picture is drawn 400 by 200; the percentages of the location refer to that
  // size.
  const picture = new Konva.Rect({ x: 100, y: 50, width: 800, height: 400, scaleX: 0.5, scaleY: 0.5 });
  const box = new Konva.Rect({ strokeWidth: 4 });
  const boxed = content('BoxedAudioContent', undefined, {
    content: { location: { x: 10, y: 10, width: 50, height: 25 } },
    parentContent: content('PictureContent', picture),
  }) as EditorContent<'BoxedAudioContent'>;
  scaling.rescaleBoxedContent(box, boxed);
  // 10 % of 400 is 40, so the box begins at 140, and half of its border of 4 moves the frame out
  // to 138. The width is 50 % of 400 plus the border, 204; the same sums give 68 and 54 upright.
  expect([box.position(), box.size()]).toEqual([
    { x: 138, y: 68 },
    { width: 204, height: 54 },
  ]);
  // As after dragging a handle: the size is still 204, and only the scale has doubled.
  box.setAttrs({ x: 98, scaleX: 2 });
  scaling.updateBoxedContentPos(box, boxed);
  // 98 plus half the border is the picture's left edge, so x is 0. The width is (408 - 4) / 400,
  // or 101 %: it isn't cut off at 100.
  expect(boxed.content.location).toEqual({ x: 0, y: 10, width: 101, height: 25 });
  // The scale has been folded into the width; left at 2, it would count again at the next update.
  expect([box.scaleX(), box.width()]).toEqual([1, 408]);
});

it('wraps a text that is wider than its area, and keeps it inside', () => {
  const text = new Konva.Text({ text: 'Zehn Worte' });
  const config = { y: 0.84, maxWidth: 0, maxHeight: 0.15, center: false };
  TestBed.inject(KonvaScalingService).scaleTextContent({ width: 500, height: 500 }, text, config);
  // 0.15 of 500 gives a font size of 75. Starting at 0.84 the text would begin at 420; it is moved
  // up to 413.75, which leaves 86.25, one line of 1.15 times the font size.
  expect([text.fontSize(), text.width(), text.x(), text.y()]).toEqual([75, 375, 62.5, 413.75]);
  TestBed.inject(KonvaScalingService).scaleTextContent({ width: 250, height: 500 }, text, config);
  // 10 pixels stay free on either side of 250. Two lines need 172.5, so the text begins at 327.5.
  expect([text.width(), text.x(), text.y()]).toEqual([230, 10, 327.5]);
});

it('lays out the first content of each kind beside the text of its area', () => {
  const page = createEditorPage();
  const [cell] = page.layout.cells;
  const text = { text: 'Zwei\nZeilen', position: 'Top', style: { scale: 1, fontFamily: 'Arial' } };
  cell.contents = [content('PictureContent'), content('TextContent', undefined, { content: text }), content('PictureContent')];
  TestBed.inject(KonvaScalingConfigService).autoSetConfigs(page, 1000, 500);
  const [first, , second] = cell.contents;
  // The text has two lines: 2 * 0.135 * 1.15 = 0.3105, where the first picture begins. The second
  // picture gets no configuration.
  expect([cell.mainText?.scalingConfig?.maxHeight, first.scalingConfig?.y, second.scalingConfig]).toEqual([0.135, 0.3105, undefined]);
});

it.each([
  [true, true, 'italic bold'],
  [true, false, 'bold'],
  [false, true, 'italic'],
  [false, false, 'normal'],
])('styles texts: bold %s, italic %s', (bold, italic, style) => {
  // Italic comes before bold, and neither gives a word of its own, not an empty string.
  expect(TestBed.inject(TextContentService).generateFontStyle({ bold, italic })).toBe(style);
});

it('puts a caption beside its box', () => {
  const text = new Konva.Text({ text: 'Ja' });
  const caption = { text: 'Ja', position: Direction.East, style: { scale: 1, fontFamily: 'Arial', color: 'black' } };
  TestBed.inject(TransformerService).positionTextNextTo(rect(100, 100, 40, 40), text, caption);
  // The box ends at 140 and the caption begins 10 further right; 20 high and centred on 120, it
  // starts at 110.
  expect([text.fontSize(), text.position()]).toEqual([20, { x: 150, y: 110 }]);
});

it('shows the picture that was wanted last, also when the former one comes later', () => {
  fakeServices();
  const [shape, first, last] = [new Konva.Image({ image: undefined }), new Subject<HTMLImageElement>(), new Subject<HTMLImageElement>()];
  // The second call drops the subscription of the first, so the late picture below reaches nobody.
  for (const picture$ of [first, last]) TestBed.inject(CanvasPictures).show(shape, picture$);
  const [old, wanted] = [new Image(), new Image()];
  last.next(wanted);
  first.next(old);
  expect(shape.image()).toBe(wanted);
});
