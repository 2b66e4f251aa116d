/*
 * Runs KonvaService against a faked canvas, with pictures that load within the call and a
 * container whose size is made up. The draw helper works out the scaling for a page, makes the
 * stage and adds the contents in page order; the tests then reach the shapes through each
 * content's konvaNode. They fire events on shapes, keys or the window and read back positions,
 * sizes and stored locations straight away, since nothing has to be awaited. The pictures object
 * is shared by all tests, so a changed width has to be put back.
 */
import { TestBed } from '@angular/core/testing';
import type Konva from 'konva';
import { contentSamples, samplePage } from '../../backend/testing/content-samples';
import { createBoxedAudio } from '../editing/content-kinds/boxed-audio/boxed-audio-kind';
import { createBoxedVideo } from '../editing/content-kinds/boxed-video/boxed-video-kind';
import { createCheckbox } from '../editing/content-kinds/checkbox/checkbox-kind';
import { createPicture } from '../editing/content-kinds/picture/picture-kind';
import { createError } from '../editing/content-kinds/spot-the-errors/spot-the-errors-kind';
import { createText } from '../editing/content-kinds/text/text-kind';
import { readPage } from '../editor/pages/read-page';
import type { CanvasEditorState } from '../model/canvas/canvas-editor-state';
import { addContent } from '../model/editor/add-content';
import { type ContentPage, EditorCell, createEditorPage } from '../model/editor/content-page';
import type { EditorContent } from '../model/editor/editor-content';
import { fakeServices } from '../testing/core-service';
import { fakeCanvas } from '../testing/fake-canvas';
import { CanvasPictures } from './canvas-pictures.service';
import { KonvaAddService } from './konva-add.service';
import { KonvaEventService } from './konva-event.service';
import { KonvaScalingConfigService } from './konva-scaling-config.service';
import { KonvaService } from './konva.service';

/** Every picture is there at once. */
const pictures = {
  width: 800,
  icon: () => undefined,
  picture: () => undefined,
  file: () => undefined,
  // Reads the width at the moment of the call, so a test can change pictures.width between two
  // drawings and only the later one sees it.
  show(shape: Konva.Image, _: unknown, stands?: () => void) {
    shape.image({
      width: this.width,
      height: 400,
      complete: true,
      src: 'a',
      removeEventListener: () => undefined,
    } as unknown as HTMLImageElement);
    // Called before show returns, so whatever waits for the picture has run by the time the
    // content is added.
    stands?.();
  },
};

describe('KonvaService', () => {
  let service: KonvaService;
  let container: HTMLElement;

  beforeEach(() => {
    fakeCanvas();
    // Has to come before the first inject, or KonvaService would be built with the real pictures.
    fakeServices([{ provide: CanvasPictures, useValue: pictures }]);
    service = TestBed.inject(KonvaService);
    container = document.body.appendChild(document.createElement('div'));
    // Two pixels of each side don't count for the areas: 1002 by 502 leaves 1000 by 500 to share.
    resize(1002, 502);
  });
  afterEach(() => container.remove());

  // Changes only what is measured. Nobody hears of it until the test sends a resize event to the
  // window.
  const resize = (width: number, height: number) => {
    for (const [name, value] of Object.entries({ offsetWidth: width, offsetHeight: height, clientWidth: width, clientHeight: height })) {
      // Without configurable, the second resize of a test would throw, because the property
      // couldn't be defined again.
      Object.defineProperty(container, name, { value, configurable: true });
    }
  };
  const draw = (page: ContentPage): CanvasEditorState => {
    // The same size as the container's, which refit reads for itself later on.
    TestBed.inject(KonvaScalingConfigService).autoSetConfigs(page, 1002, 502);
    const state = service.initKonva(container, page.layout);
    for (const content of page.layout.cells.flatMap(({ contents }) => contents)) service.addContentToKonva(state, content, page);
    return state;
  };
  // A box is a group whose first child is its frame, the shape that gets dragged, resized and
  // selected.
  const frameOf = ({ konvaNode }: EditorContent) => (konvaNode as Konva.Group).getChildren()[0] as Konva.Rect;

  it.each(Object.entries(contentSamples))('shows what can be seen, and forgets it with the canvas: %s', (_, sample) => {
    const page = readPage(samplePage(sample));
    const contents = page.layout.cells.flatMap((cell) => cell.contents);
    const state = draw(page);
    const isUnseen = ({ type, content }: EditorContent) =>
      ['AudioContent', 'PdfContent'].includes(type) || (type === 'BoxedPictureContent' && !content.pictureContent);
    // Equal lists check both directions: what is unseen has no shape, and whatever else is on the
    // page has one.
    expect(contents.filter(({ konvaNode }) => !konvaNode)).toEqual(contents.filter(isUnseen));
    state.stage.destroy();
    expect(contents.filter(({ konvaNode }) => konvaNode)).toEqual([]);
    // The service stops listening to the window when its stage is destroyed, so this event finds
    // no stage to rescale.
    expect(() => window.dispatchEvent(new Event('resize'))).not.toThrow();
  });

  it('gives the place of a content that has been removed to the next of its kind', () => {
    const page = createEditorPage();
    const [first, second] = ['Eins', 'Zwei'].map((text) => addContent(page, 0, 'TextContent', createText(text)));
    const state = draw(page);
    // The second text does have a shape, but it hangs on no stage, hence null; without a shape it
    // would be undefined.
    expect([first, second].map(({ konvaNode }) => konvaNode?.getStage())).toEqual([state.stage, null]);
    first.konvaNode!.destroy();
    // Destroying the shape isn't enough: refit shares the room among the contents that the page
    // lists.
    page.layout.cells[0].contents = [second];
    service.refit(state, page);
    expect(second.konvaNode?.getStage()).toBe(state.stage);
  });

  it('fits areas, pictures and boxes anew when the window changes', () => {
    const page = createEditorPage();
    page.layout.columnTemplate = '100px 1fr';
    page.layout.cells = [new EditorCell(), new EditorCell(undefined, 2, 3)];
    const parentContent = addContent(page, 1, 'PictureContent', createPicture('a'));
    const box = addContent(page, 1, 'BoxedAudioContent', createBoxedAudio('b'), { parentContent });
    const { areas } = draw(page);
    // An area is moved by a negative offset, so one that starts at 100 has -100. Its width is 1002
    // - 2 - 100 = 900.
    expect([areas[1].areaGroup.offsetX(), areas[1].areaGroup.width()]).toEqual([-100, 900]);
    const { location } = box.content;
    const expectOnPicture = () => {
      const picture = parentContent.konvaNode!;
      const frame = frameOf(box);
      // Konva centres a stroke on the outline, so half its width further in is where the marked
      // part begins, counted from the picture's left edge.
      const inside = frame.x() + frame.strokeWidth() / 2 - picture.x();
      // Locations are percentages of the picture as drawn, scale included: an x of 30 has to come
      // out as 0.3.
      expect(inside / (picture.width() * picture.scaleX())).toBeCloseTo(location.x / 100);
    };
    expectOnPicture();
    const before = frameOf(box).width();
    resize(502, 302);
    window.dispatchEvent(new Event('resize'));
    // 502 - 2 - 100: the fixed column keeps its 100 pixels and the other one takes the whole loss.
    expect(areas[1].areaGroup.width()).toBe(400);
    expect(frameOf(box).width()).toBeLessThan(before);
    expectOnPicture();
  });

  describe('boxes', () => {
    let page: ContentPage;
    let state: CanvasEditorState;
    let boxes: EditorContent[];

    beforeEach(() => {
      page = createEditorPage();
      const parentContent = addContent(page, 0, 'PictureContent', createPicture('a'));
      // Listed as they are added, not as they are played: the video has order 1, the sound 0.
      boxes = [
        addContent(page, 0, 'BoxedVideoContent', createBoxedVideo('a', { width: 20, height: 20 }, 1), { parentContent }),
        addContent(page, 0, 'BoxedAudioContent', createBoxedAudio('b', 0), { parentContent }),
        addContent(page, 0, 'CheckboxContent', createCheckbox(), { parentContent }),
      ];
      state = draw(page);
    });
    const locationOf = ({ content }: EditorContent) => ('location' in content ? content.location : undefined)!;

    it('lie in the order in which they are played, and show it', () => {
      const groups = state.areas[0].dynamicContents.getChildren() as Konva.Group[];
      expect(groups.map((group) => group.id())).toEqual([boxes[1].id, boxes[0].id, boxes[2].id]);
      // Numbers count from one, so order 0 shows 1 and order 1 shows 2. The checkbox isn't played
      // and its text stays empty.
      expect(groups.map((group) => group.find<Konva.Text>('Text').map((text) => text.text()))).toEqual([['1'], ['2'], ['']]);
    });

    it('are stored where somebody lets go of them, and aligned with others', () => {
      const [video, sound] = boxes;
      const frame = frameOf(sound);
      const updates = vi.fn();
      TestBed.inject(KonvaEventService).contentUpdate$.subscribe(updates);
      frame.fire('dragstart');
      // Four pixels off the video's left edge, near enough to snap to it. The position has to be
      // set before dragmove, which is fired by hand and brings no pointer.
      frame.position({ x: frameOf(video).x() + 4, y: 37 });
      frame.fire('dragmove');
      expect(state.stage.find('.guide-line').length).toBeGreaterThan(0);
      expect(updates).not.toHaveBeenCalled();
      frame.fire('dragend');
      expect(state.stage.find('.guide-line')).toEqual([]);
      // Equal to the video's x although the frame was put four pixels beside it: the aligned place
      // is stored, not the one it was dragged to.
      expect(locationOf(sound).x).toBeCloseTo(locationOf(video).x);
      expect(frame.getLayer()).toBe(state.layer);
      expect(updates).toHaveBeenCalledOnce();
    });

    it('follow another picture that takes the place of theirs', () => {
      const [picture] = page.layout.cells[0].contents;
      const before = frameOf(boxes[0]).size();
      picture.konvaNode!.destroy();
      // At a height of 400 the picture goes from 2:1 to 1:1.
      pictures.width = 400;
      service.addContentToKonva(state, picture, page);
      // Put back before the expectation, so that a failure here doesn't leave the narrow picture
      // to later tests.
      pictures.width = 800;
      expect(frameOf(boxes[0]).width()).toBeLessThan(before.width);
    });

    it('follow arrow keys, unless somebody writes', () => {
      const [video, sound] = boxes;
      const events = TestBed.inject(KonvaEventService);
      const press = (key: string, target: HTMLElement = document.body, shiftKey = false, altKey = false) => {
        // It must be cancelable, since defaultPrevented is how press tells whether the key was
        // taken.
        const event = new KeyboardEvent('keydown', { key, shiftKey, altKey, cancelable: true, bubbles: true });
        target.addEventListener('keydown', (pressed) => events.moveSelectedBoxesByKeyboard(pressed, state), { once: true });
        target.dispatchEvent(event);
        return event.defaultPrevented;
      };
      const { x, y } = frameOf(video).position();
      const width = frameOf(sound).width();
      // Nothing is selected yet, so the key is left to the browser.
      expect(press('ArrowRight')).toBe(false);
      state.transformer!.nodes([frameOf(video), frameOf(sound)]);
      expect([press('ArrowRight'), press('ArrowUp', document.body, true), press('a')]).toEqual([true, true, false]);
      // With alt as well, the arrow changes the size instead of the place.
      expect(press('ArrowLeft', document.body, true, true)).toBe(true);
      const field = container.appendChild(document.createElement('input'));
      expect(press('ArrowRight', field)).toBe(false);
      // One pixel right from the plain arrow, ten up from the one with shift. Neither alt nor the
      // key in the field has moved the box.
      expect(frameOf(video).position()).toEqual({ x: x + 1, y: y - 10 });
      expect(frameOf(sound).width()).toBeCloseTo(width - 10);
    });

    it('mark errors in a colour each, without a number', () => {
      const [picture] = page.layout.cells[0].contents as EditorContent<'PictureContent'>[];
      const errors = [0, 1].map(() => addContent(page, 0, 'BoxedAudioContent', createError(), { parentContent: picture }));
      // Called directly, because these errors have the type BoxedAudioContent and
      // addContentToKonva would draw them as ordinary sounds.
      for (const error of errors) TestBed.inject(KonvaAddService).addSpotTheErrorsErrorbox(state, error);
      expect(errors.map((error) => frameOf(error).fill())).toEqual(['rgba(255, 255, 255, 0.3)', 'rgba(255, 0, 0, 0.3)']);
      expect((errors[0].konvaNode as Konva.Group).find('Text')).toEqual([]);
    });

    it('are copied by a double click, right below', () => {
      boxes[2].konvaNode!.fire('dblclick');
      // The copy joins the end of the cell's contents and is drawn before fire returns.
      const copy = page.layout.cells[0].contents.at(-1)!;
      expect([copy.type, locationOf(copy), copy.konvaNode?.getStage()]).toEqual([
        'CheckboxContent',
        { x: 30, y: 60, width: 30, height: 30 },
        state.stage,
      ]);
    });
  });
});
