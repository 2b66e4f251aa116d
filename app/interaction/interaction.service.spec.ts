/*
 * Drives InteractionService from outside, by made-up key, focus and touch events, and compares
 * which tile is selected, what is spoken and what is opened. The real guide and gesture modules
 * run; accessibility, sound, speech and pre-transition audio are replaced by small fakes that all
 * end in one loudspeaker log. A test calls openBoard first, then sends input and moves the fake
 * clock on, since sounds, pauses and holds are measured in time. The closures share the variables
 * that beforeEach fills anew, so nothing spoken or opened is carried from one test to the next.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, of } from 'rxjs';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { PanelService } from '../core/boards/panel.service';
import type { AudioQueueEntry } from '../core/media/sound/audio-queue-entry';
import { AudioService } from '../core/media/sound/audio.service';
import { TtsService } from '../core/media/sound/tts.service';
import { GridAccessibilitySettings } from '../model/board/grid-accessibility-settings';
import type { Grid } from '../model/board/grid';
import type { Panel } from '../model/board/panel';
import { replaceMembers } from '../testing/replace-members';
import { InteractionService, type ReachableTile } from './interaction.service';
import { ReachableParts } from './reachable.directive';

/** Every sound lasts a second; a new one cuts off the one before. */
class Loudspeaker {
  readonly heard: string[] = [];
  /**
   * Does nothing until a sound plays, so that stopping in silence is harmless.
   */
  private stop = () => undefined as unknown;

  /**
   * Ends the running sound before it logs the new one, so whoever awaited the earlier promise gets
   * 'stopped' and isn't left hanging. A queue is logged as one joined entry: two sounds in one
   * queue give "a, b", two calls give two entries.
   */
  async playAudioQueue(entries: AudioQueueEntry[]): Promise<string> {
    await this.stopAudio();
    this.heard.push(entries.map(({ audio }) => audio).join(', '));
    return new Promise((resolve) => {
      const end = setTimeout(() => resolve('ended'), entries.length * 1000);
      this.stop = () => {
        clearTimeout(end);
        resolve('stopped');
      };
    });
  }

  /**
   * May come after the sound has ended: clearing a timer that has fired and resolving a settled
   * promise both change nothing.
   */
  async stopAudio(): Promise<void> {
    this.stop();
  }
}

describe('InteractionService', () => {
  let interaction: InteractionService;
  let loudspeaker: Loudspeaker;
  let accessibility: ReturnType<typeof fakeAccessibility>;
  let opened: string[];
  // Empties the log as it reads it, so an expectation sees only what was said since the call
  // before. Some tests call it just to drop what doesn't matter.
  const heard = () => loudspeaker.heard.splice(0);
  const selected = () => interaction.selectedPanel$.value?.name;
  // The async variant lets promises settle, too; `pass(0)` therefore waits for pending work
  // without letting time go by.
  const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

  // Announcements go to the same loudspeaker as the tiles, so one can cut off the other.
  function fakeAccessibility() {
    const isActive$ = new BehaviorSubject(true);
    return {
      isActive$,
      getIsActive: () => isActive$.value,
      currentConfig: { voiceOutput: { readAdditionalInfo: true } },
      // A getter, because the service asks for it anew whenever `isActive$` emits; a plain field
      // would keep gestures on after the features are switched off.
      get isGestureControlled() {
        return isActive$.value;
      },
      currentOverrideAccessibilitySettings: false,
      playSound: async (audio: string) => void (await loudspeaker.playAudioQueue([{ audio, volume: 1, audioType: 'fileId' }])),
    };
  }

  /** Tiles are named "row/column"; those that `hasSound` names have a sound, "♪row/column". */
  function openBoard(rows: number, columns: number, { id = 1, hasSound = [] as string[], onOpen = () => undefined as unknown } = {}): void {
    document.body.innerHTML = '';
    const tiles = Array.from({ length: rows * columns }, (_, index): [HTMLElement, ReachableTile] => {
      // With 3 columns, index 5 becomes row 1, column 2: "1/2".
      const [row, column] = [Math.floor(index / columns), index % columns];
      const panel = { id: index, row, column, name: `${row}/${column}` } as Panel;
      const open = async () => {
        opened.push(panel.name);
        onOpen();
      };
      const element = document.createElement('frontend-panel');
      // Without it an unknown element can't take the focus, and the check of
      // `document.activeElement` would fail.
      element.tabIndex = 0;
      element.className = 'touchable';
      document.body.append(element);
      return [element, { panel: () => panel, onKeyboardClick: open, onMagicClick: open }];
    });
    // Tells getPreTransitionAudio, which looks here only when it is asked, which tiles of this
    // board have a sound.
    sounds = hasSound;
    interaction.panelMap = new Map(tiles);
    const gridAccessibilitySettings = new GridAccessibilitySettings('RowByRow', true, true);
    // The tile objects are new at each call, so the service takes them for another board even when
    // the id is the same: it drops the selection and stops reading, but a scan still counts as
    // going on.
    interaction.init(
      tiles.map(([, tile]) => tile),
      { id, gridAccessibilitySettings } as Grid,
    );
  }
  let sounds: string[];

  async function press(key: string, target: EventTarget = document.body, more: KeyboardEventInit = {}): Promise<void> {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, ...more });
    // Comes before the service is called, because it gives the event its target and lets the
    // listeners on the document see the key. They switch to keyboard mode, and forget the end of a
    // scan unless the key means Enter.
    target.dispatchEvent(event);
    interaction.handleKeyboardNavigation(event);
    await pass(0);
  }

  beforeEach(async () => {
    await Promise.all([import('./board-guide'), import('./touch-gestures')]); // so that fake time is enough
    vi.useFakeTimers();
    // Must precede the TestBed setup, which hands over this very object as the audio service.
    loudspeaker = new Loudspeaker();
    accessibility = fakeAccessibility();
    opened = [];
    const getPreTransitionAudio = ({ name }: Panel) => (sounds.includes(name) ? `♪${name}` : undefined);
    TestBed.configureTestingModule({
      providers: [
        { provide: AccessibilityService, useValue: accessibility },
        { provide: AudioService, useValue: loudspeaker },
        { provide: PanelService, useValue: { getPreTransitionAudio } },
        {
          provide: TtsService,
          useValue: { createAudioToHear: ({ text }: { text: string }) => of(text), isValidText: (text: string) => /\w/.test(text) },
        },
      ],
    });
    interaction = TestBed.inject(InteractionService);
    // The service asks for the gestures as soon as it is created, since the features start out
    // active; this lets that settle before a test sends touches.
    await pass(0);
  });

  it('walks the tiles as one row, in the direction of the key, and says where the board ends', async () => {
    openBoard(3, 3);
    // Left and right run along the rows: after 0/2 comes 1/0. Up and down run along the columns:
    // below 2/0 comes 0/1, the top of the next column, and up from there leads back to 2/0.
    const way = ['ArrowLeft', 'ArrowRight', 'ArrowRight', 'ArrowRight', 'ArrowDown', 'ArrowDown', 'ArrowUp'];
    const reached = [];
    for (const key of way) {
      await press(key);
      reached.push(selected());
    }
    expect(reached).toEqual(['0/0', '0/1', '0/2', '1/0', '2/0', '0/1', '2/0']);
    // The map keeps the order of the tiles, so key 6 of a board with 3 columns is 2/0.
    expect(document.activeElement).toBe([...interaction.panelMap.keys()][6]);
    expect(heard()[0]).toBe('Anfang der Tasten erreicht');
    await press('Enter');
    expect(opened).toEqual(['2/0']);

    interaction.isTransposed = true; // on an upright screen
    // With rows shown as columns, down raises the column, 2/0 to 2/1, and left lowers the row, 2/1
    // to 1/1.
    await press('ArrowDown');
    expect(selected()).toBe('2/1');
    await press('ArrowLeft');
    expect(selected()).toBe('1/1');
  });

  it('leads on to what stands among the tiles or beside them, such as a learning path and the next day', async () => {
    openBoard(1, 3);
    const part = (name: string, place?: { row: number; column: number }) => {
      const element = document.body.appendChild(document.createElement('button'));
      TestBed.inject(ReachableParts).add({ element, reachable: () => name, reachablePlace: () => place });
      return element;
    };
    // Added first but reached last: without a place it comes after the tiles, while column 1.5
    // puts the other part between 0/1 and 0/2.
    const nextDay = part('Nächster Tag');
    part('Lernpfad', { row: 0, column: 1.5 });
    const reached = [];
    for (let step = 0; step < 4; step++) {
      await press('ArrowRight');
      reached.push(selected());
    }
    expect(reached).toEqual(['0/1', 'Lernpfad', '0/2', 'Nächster Tag']);
    expect([document.activeElement, nextDay.classList.contains('reached')]).toEqual([nextDay, true]);
    const click = vi.spyOn(nextDay, 'click');
    // A made-up keydown causes no click by itself, so the one counted comes from the service. It
    // leaves Enter to a button unless it knows that button as something to reach.
    await press('Enter', nextDay);
    expect(click).toHaveBeenCalledOnce();
    // Has no character that isValidText accepts, so its position is spoken in place of the name:
    // three tiles and three parts make it number 6.
    part('👍');
    await press('ArrowRight');
    expect(heard().at(-1)).toMatch(/Taste 6$/);
  });

  it('opens the tile to which somebody has gone on, though the one before still speaks', async () => {
    openBoard(1, 2);
    // Never resolves, so the first tile is still being opened when the second Enter comes. The
    // mock adds nothing to `opened`, which is why only 0/1 is expected there.
    vi.spyOn(interaction.tiles[0], 'onKeyboardClick').mockReturnValue(new Promise(() => undefined));
    for (const key of ['Enter', 'ArrowRight', 'Enter']) await press(key);
    expect(opened).toEqual(['0/1']);
  });

  it('names column, row and tile to those who want to hear more', async () => {
    openBoard(2, 2, { hasSound: ['0/1', '1/0'] });
    await press('ArrowRight');
    await press('ArrowRight');
    await press('ArrowRight');
    // For 1/1 the top tile of its column and the first tile of its row are heard before its own
    // name. They come in one queue, as separate calls would cut each other off.
    expect(heard()).toEqual(['♪0/1', '♪1/0', '♪0/1, ♪1/0, 1/1']);

    accessibility.isActive$.next(false);
    await press('ArrowLeft');
    // The selection still moves while the features are off; only the voice is missing.
    expect([selected(), heard()]).toEqual(['1/0', []]);
    accessibility.currentOverrideAccessibilitySettings = true; // a gamepad
    await press('ArrowRight');
    expect(heard()).toEqual(['♪0/1, ♪1/0, 1/1']);
  });

  it('leaves keys to those they are meant for', async () => {
    openBoard(1, 3);
    const elsewhere = document.createElement('div');
    elsewhere.innerHTML = '<input><textarea></textarea><button></button><div role="menu"><a href="#"></a></div>';
    document.body.append(elsewhere);
    const [input, textArea, button, entry] = elsewhere.querySelectorAll('input, textarea, button, a');
    await press('ArrowRight', input);
    await press('ArrowRight', textArea);
    await press('Enter', button);
    // The link lies within a menu, and that keeps even arrow keys away from the board; outside
    // one, a link would hold back only Enter.
    await press('ArrowRight', entry);
    await press('+', document.body, { ctrlKey: true });
    await press('x');
    expect([selected(), opened, heard()]).toEqual([undefined, [], []]);
    // Who tabs to a tile goes on from there.
    [...interaction.panelMap.keys()][2].dispatchEvent(new FocusEvent('focusin', { bubbles: true }));
    // The key says nothing here, so the command has to be found by `code`.
    await press('Unidentified', document.body, { code: 'Space' });
    expect(opened).toEqual(['0/2']);
  });

  describe('in a scan', () => {
    it('reads all tiles one after another, with time to choose one', async () => {
      openBoard(1, 2, { hasSound: ['0/1'] });
      const modes: boolean[] = [];
      interaction.isScanning().subscribe((isScanning) => modes.push(isScanning));
      await press('+');
      // The introduction takes the first second, then 0/0 is read. The next tile follows four
      // seconds after that, at second 5: at 4.9 the selection is still 0/0.
      await pass(1);
      expect([selected(), heard()]).toEqual(['0/0', ['Alle Tasten werden vorgelesen.', '0/0']]);
      await pass(3.9);
      expect(selected()).toBe('0/0');
      await pass(0.1);
      expect([selected(), heard()]).toEqual(['0/1', ['♪0/1']]);
      await pass(5);
      expect([heard(), modes]).toEqual([['Ende der Tasten erreicht'], [false, true, false]]);
    });

    it.each([
      ['+', '0/0', ['Vorlesen beendet']],
      ['ArrowRight', '0/1', ['Vorlesen beendet, 0/1']],
    ])('ends with the key %s', async (key, reached, said) => {
      openBoard(1, 3);
      await press('+');
      await pass(2);
      heard();
      await press(key);
      await pass(20);
      expect([selected(), heard(), interaction.getIsScanning()]).toEqual([reached, said, false]);
    });

    it('goes on over the boards until somebody ends it', async () => {
      // Stops reading while the tile is opened, as leaving a board does. `choose` then finds that
      // its scan is no longer the current one and doesn't start again on this board, though
      // `getIsScanning()` stays true for the next.
      openBoard(1, 3, { onOpen: () => interaction.stopGridScan(false) });
      await press('+');
      await pass(5);
      await press('Enter');
      await pass(9);
      expect([opened, interaction.getIsScanning()]).toEqual([['0/1'], true]);
      heard();
      openBoard(1, 2, { id: 2 });
      void interaction.startGridScan();
      await pass(0);
      expect(heard()).toEqual(['0/0']);
      // Ends the scan for good, in contrast to opening a tile, which only interrupts it.
      accessibility.isActive$.next(false);
      await pass(9);
      expect([heard(), interaction.getIsScanning()]).toEqual([[], false]);
    });

    it('ends with the way back, and goes on for people who choose too late', async () => {
      openBoard(1, 2, { onOpen: () => interaction.stopGridScan(false) });
      const element = document.createElement('button');
      const goBack = vi.spyOn(element, 'click');
      document.body.append(element);
      TestBed.inject(ReachableParts).add({ element, reachable: () => 'Zurück', isWayOut: () => true });
      await press('+');
      // One second of introduction and two tiles of four seconds each: the way back is read at
      // second 9.
      await pass(9.1);
      expect([selected(), heard().at(-1)]).toEqual(['Zurück', 'Zurück']);
      await pass(9);
      // Once the way back has been read too, the selection returns to the last tile, so a late
      // Enter opens 0/1 and not the way back.
      expect([selected(), interaction.getIsScanning()]).toEqual(['0/1', false]);
      await press('Enter');
      expect([opened, interaction.getIsScanning()]).toEqual([['0/1'], true]);

      await press('Enter'); // nothing has come: it is read once more
      // This round has no introduction: 0/0 at once, 0/1 after 4 seconds, the way back after 8.
      await pass(8.1);
      await press('Enter');
      expect([goBack.mock.calls.length, interaction.getIsScanning()]).toEqual([1, true]);
    });

    it('counts a second press on a tile that still speaks as one, and begins anew when the tile leads nowhere', async () => {
      openBoard(1, 3);
      await press('+');
      await pass(5);
      heard();
      let hasSpoken!: () => void;
      // Hands the resolver to the test, which decides when the tile has finished speaking.
      vi.spyOn(interaction.tiles[1], 'onKeyboardClick').mockReturnValue(new Promise((resolve) => (hasSpoken = resolve)));
      await press('Enter');
      await press('Enter');
      await pass(9);
      expect([vi.mocked(interaction.tiles[1].onKeyboardClick).mock.calls.length, heard()]).toEqual([1, []]);
      // Nothing has replaced the interrupted scan, so `choose` starts it again from the first
      // tile, without an introduction.
      hasSpoken();
      await pass(0);
      expect([heard(), interaction.getIsScanning()]).toEqual([['0/0'], true]);
    });

    it('reads nothing over a tile that somebody else touches, and leaves it to the one who touched last to go on', async () => {
      openBoard(1, 3);
      await press('+');
      await pass(5);
      heard();
      const ends: (() => void)[] = [];
      const touch = () => void interaction.choose(() => new Promise((resolve) => ends.push(resolve)));
      touch();
      touch();
      // By now `opening` belongs to the second touch, so the end of the first must not restart the
      // scan. Only `ends[1]` does.
      ends[0](); // cut off by the second
      await pass(9);
      expect([heard(), interaction.getIsScanning()]).toEqual([[], true]);
      ends[1]();
      await pass(0);
      expect(heard()).toEqual(['0/0']);
    });

    it('is silent when it was stopped before it began', async () => {
      openBoard(1, 3);
      void interaction.startGridScan();
      // startGridScan sets up its abort signal before it first waits, so a call in the same turn
      // already has something to abort.
      interaction.endScan();
      await pass(9);
      expect(heard()).toEqual([]);
    });
  });

  describe('with gestures', () => {
    type Finger = [x: number, y: number];
    /** Where the tiles lie: one hundred pixels each, side by side. */
    beforeEach(() => {
      replaceMembers(document, {
        // Asks for the tiles at each call, so it fits whichever board is open. With three tiles, x
        // = 150 gives the second one and x = 900 an empty list.
        elementsFromPoint: (x: number) => [...interaction.panelMap.keys()].slice(Math.floor(x / 100)).slice(0, 1),
      });
    });

    /** The browser's touch events; returns whether a click follows. */
    function touch(type: string, ...fingers: Finger[]): boolean {
      const touches = fingers.map(([clientX, clientY]) => ({ clientX, clientY }));
      // `dispatchEvent` returns false once a listener has called `preventDefault`, which works
      // only on a cancelable event. `touches` holds the fingers still down, so lifting the last
      // one passes none.
      return document.body.dispatchEvent(Object.assign(new Event(`touch${type}`, { bubbles: true, cancelable: true }), { touches }));
    }

    /** Two fingers that swipe and stay down for a while. */
    async function swipe([x, y]: Finger, holdTime: number): Promise<void> {
      // Lies to the right of a board of three tiles, which ends at 300, so the first finger alone
      // reads nothing before the second one joins it.
      touch('start', [500, 300]);
      await pass(0.1);
      touch('start', [500, 300], [550, 300]);
      touch('move', [500 + x, 300 + y], [550 + x, 300 + y]);
      await pass(holdTime);
      touch('end', [500, 300]);
      touch('end');
    }

    it('reads the tile under the finger, and opens it with a second one', async () => {
      openBoard(1, 3, { hasSound: ['0/0', '0/2'] });
      touch('start', [150, 10]);
      touch('move', [160, 10]);
      await pass(0);
      touch('move', [250, 10]);
      await pass(0);
      // The move from 150 to 160 stays on the same tile and doesn't read it again.
      expect(heard()).toEqual(['0/1', '♪0/0, ♪0/2']);
      await pass(0.5);
      // The second finger may be anywhere: 600 is beside the tiles, and what opens is the tile
      // under the first. Sliding by 40 pixels spoils the tap, so it has to be lifted and put down
      // again.
      touch('start', [250, 10], [600, 10]);
      await pass(0.1);
      touch('move', [250, 10], [640, 10]);
      await pass(1);
      expect(opened).toEqual([]); // it has slid
      touch('end', [250, 10]);
      touch('start', [250, 10], [600, 10]);
      await pass(0.2);
      expect(opened).toEqual(['0/2']);
    });

    it('makes no click of a tap that was to read a tile', () => {
      openBoard(1, 3);
      touch('start', [150, 10]);
      expect(touch('end')).toBe(false);
      touch('start', [900, 10]);
      expect(touch('end')).toBe(true);
    });

    it('goes back after a swipe that is held', async () => {
      openBoard(1, 3);
      const moveBack = vi.fn();
      interaction.moveBack$.subscribe(moveBack);
      // Far enough but too short a hold; the next one is held long enough but covers too little of
      // the width. Only the third meets both conditions.
      await swipe([-0.5 * innerWidth, 0], 0.6);
      await swipe([-0.3 * innerWidth, 0], 2);
      expect([moveBack.mock.calls.length, heard()]).toEqual([0, []]);
      await swipe([-0.5 * innerWidth, 0], 1);
      expect([moveBack.mock.calls.length, heard()]).toEqual([1, ['zurück']]);
    });

    it('reads all tiles after an upright swipe, opens one with a tap, and can be ended for good', async () => {
      openBoard(1, 3);
      await swipe([0, -0.5 * innerHeight], 1);
      await pass(1.4);
      expect(heard()).toEqual(['Alle Tasten werden vorgelesen.']);
      await pass(5);
      expect(selected()).toBe('0/1');
      // The finger is over 0/2, yet 0/1 opens: during a scan a tap chooses the tile being read,
      // wherever it lands.
      touch('start', [250, 10]);
      expect(touch('end')).toBe(false);
      expect(opened).toEqual(['0/1']);

      await pass(0);
      void interaction.startGridScan();
      heard();
      await swipe([0, 0.5 * innerHeight], 1);
      await pass(9);
      expect([opened, heard().at(-1), interaction.getIsScanning()]).toEqual([['0/1'], 'Vorlesen beendet', false]);
      touch('start', [150, 10]); // a finger finds the tiles again
      await pass(0);
      expect(heard()).toEqual(['0/1']);
    });

    it('goes on with a tap beside the tiles when all has been read', async () => {
      openBoard(1, 1);
      void interaction.startGridScan();
      await pass(9);
      heard();
      // A touchstart, unlike a click with a pointer, doesn't make the service forget that the scan
      // has ended, so the tap can still set it going again.
      touch('start', [900, 10]);
      touch('end');
      await pass(0);
      expect([heard(), interaction.getIsScanning()]).toEqual([['0/0'], true]);
    });

    it('leaves touches alone while the features are off', () => {
      openBoard(1, 3);
      accessibility.isActive$.next(false);
      touch('start', [150, 10]);
      expect([touch('end'), heard()]).toEqual([true, []]);
    });
  });

  it('knows whether somebody works with keys', () => {
    const modes: boolean[] = [];
    interaction.isKeyboardMode$().subscribe((isKeyboard) => modes.push(isKeyboard));
    // The repeated keydown emits nothing new. The click has no `detail` above 0, so it passes for
    // one caused by a key and doesn't count as a touch.
    for (const type of ['keydown', 'keydown', 'touchstart', 'click', 'keydown']) document.dispatchEvent(new Event(type));
    expect(modes).toEqual([false, true, false, true]);
  });
});
