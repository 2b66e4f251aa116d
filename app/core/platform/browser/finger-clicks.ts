import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';

/** Pixels: a finger that slides less makes a click by itself. */
const OWN_CLICK = 10;
/** Milliseconds: browsers take a finger that lies longer for one that asks for a menu. */
const REST = 400;
/** Pixels that an unsteady finger slides on a button. On a tile of a board that stands still it may go further. */
const UNSTEADY = 40;
/** Milliseconds after the finger has left until a page that it has pushed tells so. */
const SCROLL_TOLD_AFTER = 50;

/** From the moment it comes down until it leaves. */
interface Finger {
  readonly x: number;
  readonly y: number;
  readonly since: number;
  readonly target: Element;
  /** Others were there, too. */
  hasCompany: boolean;
  /** It has opened a menu. */
  hasMenu: boolean;
}

/**
 * Browsers make a click of a finger that comes alone, stays where it is and leaves at once. Hands do otherwise: they slide,
 * they rest, and their thumb lies on the glass because it holds the tablet. Here each finger counts that lifts on the button
 * on which it came down, once, unless it has pushed the page, dragged something or opened a menu.
 */
@Injectable({ providedIn: 'root' })
export class FingerClicks {
  private readonly document = inject(DOCUMENT);
  /** Those on the glass that may still press something. */
  private readonly fingers = new Map<number, Finger>();
  /** Has just left, and may have pushed the page. */
  private slid?: Finger;

  constructor() {
    const window = this.document.defaultView;
    const on = <Type extends keyof WindowEventMap>(
      type: Type,
      listener: (event: WindowEventMap[Type]) => void,
      options: AddEventListenerOptions = { passive: true },
    ) => window?.addEventListener(type, listener, options);
    const first = { capture: true, passive: true };
    inject(NgZone).runOutsideAngular(() => {
      on('touchstart', (event) => this.comeDown(event), first);
      on('scroll', ({ target }) => this.forgetWithin(target as Node), first);
      // Whoever opens a menu keeps the event for himself.
      on('contextmenu', () => this.noteMenu(true), first);
      on('contextmenu', (event) => this.keepMenuAway(event), { passive: false });
      on('touchmove', (event) => this.move(event));
      on('touchcancel', () => this.fingers.clear());
      // After all others: what is dragged keeps the finger for itself.
      on('touchend', (event) => this.lift(event), { passive: false });
    });
  }

  private comeDown({ touches, changedTouches, timeStamp }: TouchEvent): void {
    const hasCompany = touches.length > 1;
    // Nobody tells that a finger has left whose button had gone before.
    if (!hasCompany) this.fingers.clear();
    for (const finger of this.fingers.values()) finger.hasCompany = true;
    for (const { identifier, clientX: x, clientY: y, target } of changedTouches) {
      if (target instanceof Element) this.fingers.set(identifier, { x, y, since: timeStamp, target, hasCompany, hasMenu: false });
    }
  }

  /** Fingers that slide together enlarge something or push it. */
  private move({ touches, defaultPrevented }: TouchEvent): void {
    const isGesture = () => Array.from(touches).some((touch) => distanceOf(touch, this.fingers.get(touch.identifier)) > UNSTEADY);
    if (touches.length > 1 ? isGesture() : defaultPrevented) this.fingers.clear();
  }

  private forgetWithin(scrolled: Node): void {
    for (const [identifier, { target }] of this.fingers) if (scrolled.contains(target)) this.fingers.delete(identifier);
    if (this.slid && scrolled.contains(this.slid.target)) this.slid = undefined;
  }

  private noteMenu(hasMenu: boolean): void {
    for (const finger of this.fingers.values()) finger.hasMenu = hasMenu;
  }

  /** Nobody has answered with one of his own, and the browser's is of no use on a button. */
  private keepMenuAway(event: Event): void {
    this.noteMenu(false);
    if ([...this.fingers.values()].some(({ target }) => buttonOf(target) && !isField(target))) event.preventDefault();
  }

  private lift(event: TouchEvent): void {
    const { changedTouches, defaultPrevented } = event;
    for (const touch of changedTouches) {
      const finger = this.fingers.get(touch.identifier);
      this.fingers.delete(touch.identifier);
      if (finger && !defaultPrevented) this.answer(finger, touch, event);
    }
  }

  private answer(finger: Finger, touch: Touch, event: TouchEvent): void {
    const { target, hasCompany, hasMenu } = finger;
    const distance = distanceOf(touch, finger);
    const isStill = distance < OWN_CLICK;
    // Nearly all touches end here, and needn't wait for a look at the page.
    const isQuick = event.cancelable && event.timeStamp - finger.since < REST;
    if (isStill && !hasCompany && !hasMenu && (isQuick || isField(target))) return;
    const under = this.document.elementFromPoint(touch.clientX, touch.clientY);
    const pressed = buttonOf(target) ?? (isStill && hasCompany ? target : undefined);
    const counts = !hasMenu && !!under && !!pressed?.contains(under) && (isStill || maySlide(pressed, distance));
    if (!counts && !hasMenu) return;
    if (event.cancelable) event.preventDefault(); // else the browser might click, too
    if (!counts) return;
    // The others only hold the device.
    this.fingers.clear();
    if (isStill) return click(under, touch);
    this.slid = finger;
    setTimeout(() => {
      if (this.slid !== finger) return;
      this.slid = undefined;
      click(under, touch);
    }, SCROLL_TOLD_AFTER);
  }
}

/** There a finger that rests marks a word or pastes, also when the field stands in its label. */
function isField(target: Element): boolean {
  return !!target.closest('textarea, [contenteditable], input:not([type=checkbox], [type=radio])');
}

function buttonOf(target: Element): Element | undefined {
  return target.closest('button, a[href], label, [role=button]') ?? undefined;
}

function distanceOf({ clientX, clientY }: Touch, start: Finger | undefined): number {
  return start ? Math.hypot(clientX - start.x, clientY - start.y) : 0;
}

/** As browsers do it: who writes has finished as soon as he presses something else. */
function click(element: Element, { clientX, clientY }: Touch): void {
  const focusable = element.closest<HTMLElement>('a[href], button, input, select, textarea, [contenteditable], [tabindex]');
  if (focusable) focusable.focus({ preventScroll: true });
  else if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  const place = { bubbles: true, cancelable: true, composed: true, detail: 1, clientX, clientY };
  element.dispatchEvent(new PointerEvent('click', { ...place, pointerType: 'touch', isPrimary: true }));
}

function maySlide(button: Element, distance: number): boolean {
  // What forbids the browser to slide does something with it.
  if (getComputedStyle(button).touchAction === 'none') return false;
  return distance <= UNSTEADY || isOnStillBoard(button);
}

function isOnStillBoard(button: Element): boolean {
  if (!button.closest('.touchable')) return false;
  for (let element = button.parentElement; element; element = element.parentElement) {
    if (element.scrollHeight > element.clientHeight + 1 && /auto|scroll/.test(getComputedStyle(element).overflowY)) return false;
  }
  return true;
}
