import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';
import { Observable, Subscription, fromEvent } from 'rxjs';
import { AudioService } from '../core/media/sound/audio.service';
import { BoardGuide } from './board-guide';
import { InteractionService, type ReachableTile } from './interaction.service';
import { type Point, type SwipeDirection, swipeOf } from './swipe';
import { TileReader } from './tile-reader';

// All times in milliseconds.
const maxSwipeTime = 1400;
/** How long fingers must stay down after a swipe. */
const longPressDuration = 1000;
/** A second finger that comes within this time is about to swipe; a later one opens the tile under the first. */
const swipeStartTime = 300;
const magicClickDelay = 200;
const scanDelay = 1500;
/** A finger that slides further sideways (pixels) doesn't mean to open the tile. */
const magicClickTolerance = 30;

/** From the first finger's touch until the last one leaves. */
class Gesture {
  /** Fingers that all come at once are a resting hand, which never swipes. */
  private readonly startTime: number;
  /** Where the fingers were when the latest came. */
  starts: Point[];
  /** The last one under the first finger. */
  tile?: ReachableTile;
  /** One finger that is left of several doesn't look for tiles. */
  isMultiTouch = false;
  swipe?: SwipeDirection;
  magicClick?: ReturnType<typeof setTimeout>;
  hold?: ReturnType<typeof setTimeout>;
  /** What a swipe that was held brings when the fingers leave. */
  outcome?: () => void;

  constructor(
    fingers: Point[],
    readonly isInScan: boolean,
  ) {
    this.starts = fingers;
    this.startTime = fingers.length === 1 ? Date.now() : -Infinity;
  }

  get age(): number {
    return Date.now() - this.startTime;
  }

  stopTimers(): void {
    clearTimeout(this.hold);
    clearTimeout(this.magicClick);
    this.magicClick = undefined;
  }
}

/**
 * For people who can't see the tiles. One finger has the tile under it read, a second one opens that tile. Two fingers that
 * swipe and stay down lead back, or have all tiles read. While they are being read, a tap anywhere opens the current one.
 */
@Injectable({ providedIn: 'root' })
export class TouchGestures {
  private readonly interactionService = inject(InteractionService);
  private readonly boardGuide = inject(BoardGuide);
  private readonly tileReader = inject(TileReader);
  private readonly audioService = inject(AudioService);
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);
  private gesture?: Gesture;
  /** Several fingers press nothing, not even the one that leaves last. */
  private hasSeveral = false;

  /** Works as long as somebody follows it. */
  follow(): Observable<never> {
    return new Observable<never>(() => {
      const listeners = new Subscription();
      const on = (type: string, listener: (event: TouchEvent) => void, passive = true) =>
        listeners.add(fromEvent<TouchEvent>(this.document, type, { capture: true, passive }).subscribe(listener));
      this.zone.runOutsideAngular(() => {
        on('touchstart', ({ touches }) => this.touch(positions(touches)));
        on('touchmove', ({ touches }) => this.move(positions(touches)));
        on('touchend', (event) => this.lift(event), false);
        on('touchcancel', () => this.end());
      });
      // The browser's own gestures would turn the page back or enlarge it.
      const { style } = this.document.documentElement;
      style.touchAction = style.overscrollBehavior = 'none';
      return () => {
        listeners.unsubscribe();
        this.end();
        style.touchAction = style.overscrollBehavior = '';
      };
    });
  }

  private touch(fingers: Point[]): void {
    this.hasSeveral = fingers.length > 1;
    if (fingers.length === 1 || !this.gesture) {
      this.end();
      this.gesture = new Gesture(fingers, this.interactionService.isReadingTiles);
      // A scan knows more of them.
      if (!this.gesture.isInScan) this.boardGuide.takeBesides();
      if (fingers.length === 1) this.explore(this.gesture, fingers[0]);
    } else if (fingers.length === 2) {
      this.addFinger(this.gesture, fingers);
    }
  }

  private addFinger(gesture: Gesture, fingers: Point[]): void {
    gesture.starts = fingers;
    const { tile } = gesture;
    if (gesture.age < swipeStartTime) gesture.isMultiTouch = true;
    else if (tile) {
      clearTimeout(gesture.magicClick);
      gesture.magicClick = setTimeout(() => {
        this.end();
        this.open(tile);
      }, magicClickDelay);
    }
  }

  private move(fingers: Point[]): void {
    const { gesture } = this;
    if (!gesture) return;
    if (fingers.length === 1) {
      if (!gesture.isMultiTouch) this.explore(gesture, fingers[0]);
      return;
    }
    if (fingers.length !== 2 || gesture.starts.length !== 2) return;
    if (gesture.magicClick) {
      const hasSlid = fingers.some(({ x }, finger) => Math.abs(x - gesture.starts[finger].x) > magicClickTolerance);
      if (!hasSlid) return;
      gesture.stopTimers();
      gesture.isMultiTouch = true;
    }
    if (gesture.swipe || gesture.age >= maxSwipeTime) return;
    const { innerWidth, innerHeight } = window;
    gesture.swipe = swipeOf(gesture.starts, fingers, { x: innerWidth, y: innerHeight });
    if (gesture.swipe) this.startHold(gesture);
  }

  private startHold(gesture: Gesture): void {
    gesture.isMultiTouch = true;
    this.tileReader.hush();
    void this.audioService.stopAudio();
    gesture.hold = setTimeout(() => {
      gesture.outcome = gesture.swipe === 'horizontal' ? this.announceWayBack() : this.switchScan();
    }, longPressDuration);
  }

  private announceWayBack(): () => void {
    void this.tileReader.say('zurück');
    return () => this.interactionService.moveBack$.next();
  }

  private switchScan(): (() => void) | undefined {
    if (this.interactionService.getIsScanning()) {
      this.interactionService.endScan();
      void this.tileReader.say('Vorlesen beendet');
      return undefined;
    }
    if (!this.interactionService.grid) return undefined;
    const introduction = this.tileReader.say('Alle Tasten werden vorgelesen.');
    return () => {
      const pause = new Promise((resolve) => setTimeout(resolve, scanDelay));
      void Promise.all([introduction, pause]).then(() => this.interactionService.startGridScan());
    };
  }

  private lift(event: TouchEvent): void {
    if (this.hasSeveral && event.cancelable) event.preventDefault();
    const { gesture } = this;
    if (!gesture) return;
    clearTimeout(gesture.hold);
    if (event.touches.length > 0) return;
    this.end();
    // Else the browser makes a click of it, which would cut off what is being read.
    if (gesture.tile && event.cancelable) event.preventDefault();
    if (gesture.outcome) this.zone.run(gesture.outcome);
    else if (gesture.swipe) return;
    else if (gesture.isInScan) this.chooseReadTile(event);
    else if (!gesture.tile && this.interactionService.isScanWaiting && !isOnControl(event)) {
      this.zone.run(() => void this.interactionService.startGridScan());
    }
  }

  /** The touch has done its work: it doesn't press what lies under the finger. */
  private chooseReadTile(event: TouchEvent): void {
    const tile = this.interactionService.isReadingTiles && this.interactionService.selectedTile;
    if (!tile) return;
    event.stopPropagation();
    if (event.cancelable) event.preventDefault();
    this.open(tile);
  }

  /** Each tile is read once as the finger comes to it. */
  private explore(gesture: Gesture, { x, y }: Point): void {
    if (this.interactionService.isReadingTiles) return;
    const below = this.document.elementsFromPoint(x, y);
    // Locks lie over their tiles. What lies under a dialog isn't meant.
    const element = below[0]?.closest('dialog, [role=dialog]') ? undefined : below.find((each) => each.matches('.touchable'));
    const tile = element && this.interactionService.tileOf(element);
    if (!tile || tile === gesture.tile) return;
    gesture.tile = tile;
    const panel = tile.panel();
    const name = this.tileReader.nameOf(panel);
    const headers = typeof name === 'string' ? [] : this.tileReader.readRowColPanel(panel.column, panel.row);
    void this.tileReader.say(...headers, name);
  }

  private open(tile: ReachableTile): void {
    if (this.interactionService.isOpening(tile)) return;
    this.tileReader.hush();
    this.zone.run(() => this.interactionService.choose(() => tile.onMagicClick(), tile)).catch((error: unknown) => console.error(error));
  }

  private end(): void {
    this.gesture?.stopTimers();
    this.gesture = undefined;
  }
}

/** Somebody presses it himself. */
function isOnControl({ target }: Event): boolean {
  return target instanceof Element && !!target.closest('a, button, input, textarea, [role=button]');
}

function positions(touches: TouchList): Point[] {
  return Array.from(touches, ({ clientX: x, clientY: y }) => ({ x, y }));
}
