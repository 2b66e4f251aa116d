import { DOCUMENT, Injectable, Injector, NgZone, afterNextRender, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { InputCommand, commandForKey } from '../../../model/options/input-command';

/** Milliseconds in which a trembling hand presses the same place again, and a switch that bounces the same key. */
const ECHO = 300;
/** The same for switches that lead from thing to thing, which people press quickly, too. */
const BOUNCE = 100;
/** The same for what deletes: who always clicks twice, at his own pace, would delete the next thing, too. */
const DOUBLE_CLICK = 500;
/** Milliseconds in which nobody has seen what has come under his hand, and presses it on purpose. */
const UNSEEN = { key: 300, mouse: 400, touch: 400 };
/** The same for staff's mice: they know what comes after the last of several steps. */
const KNOWN = 200;
/** The same for somebody who presses one place again and again, or waits for what comes: he goes on before he notices. */
const IMPATIENCE = 1000;
/** Pixels by which a hand misses the place that it presses again. */
const REACH = 64;
/** The same for a mouse that has come to another thing. */
const MOUSE_REACH = 8;

/** Of a press; the event itself would keep the former screen in memory. */
interface Press {
  readonly kind: keyof typeof UNSEEN;
  /** As in events: milliseconds since the page was opened. */
  readonly time: number;
  /** When the finger came down. */
  readonly start: number;
  /** The name of what it came down on. */
  readonly startedOn: string;
  /** Absent for fingers and mice. */
  readonly key?: string;
  readonly x: number;
  readonly y: number;
  readonly thing: WeakRef<Element>;
  /** Another one once it has been switched. Empty for what is no button, such as a film. */
  readonly name: string;
  /** It deletes something. */
  readonly isBin: boolean;
}

/**
 * Decides for the whole application which press counts: hands tremble and press twice, switches bounce, and screens change
 * under a finger. The rule stands in the README of `core/`. Whoever needs quicker presses listens to `pointerdown`, or has the
 * attribute `data-quick`.
 */
@Injectable({ providedIn: 'root' })
export class Presses {
  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);
  /** A finger, or the mouse, that hasn't clicked yet. */
  private down?: Pick<Press, 'kind' | 'start' | 'startedOn'>;
  /** The latest that counted. */
  private last?: Press & { readonly isHabit: boolean };
  private echoStart = 0;
  private changedAt = -Infinity;
  /** Since when something else is on its way to the screen. */
  private comingSince = -Infinity;
  private path = '';

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd) this.followPath(event.urlAfterRedirects);
    });
    const window = this.document.defaultView;
    // The first to hear of all presses, so that nobody else hears of those that don't count.
    const on = <Type extends 'pointerdown' | 'click' | 'dblclick' | 'keydown'>(
      type: Type,
      isMeant: (event: WindowEventMap[Type]) => boolean,
    ) => window?.addEventListener(type, (event) => isMeant(event) || keepFromAll(event), { capture: true });
    inject(NgZone).runOutsideAngular(() => {
      on('pointerdown', (event) => this.comeDown(event));
      on('click', (event) => this.isClickMeant(event));
      on('dblclick', () => !this.last || this.last.time >= this.changedAt);
      on('keydown', (event) => this.isKeyMeant(event));
    });
  }

  /** To be called when something else is about to fill the screen, or most of it. */
  screenHasChanged(): void {
    this.comingSince = -Infinity;
    this.noteChange();
  }

  /** To be called when that may take a while. It ends with `screenHasChanged`. */
  screenIsComing(): void {
    this.comingSince = performance.now();
  }

  /** To be called with each press of a switch that sends no keys. */
  isSwitchMeant(key: string, command: InputCommand): boolean {
    const isStep = command !== InputCommand.ENTER && command !== InputCommand.BACK;
    return this.counts(pressOfKey(key, performance.now(), command, this.document.activeElement), isStep ? BOUNCE : ECHO);
  }

  /** What stands behind the path only says more about the same screen. That may still be waiting for what it shows. */
  private followPath(url: string): void {
    const path = url.split(/[?#]/)[0];
    if (path !== this.path) this.noteChange();
    this.path = path;
  }

  /** It is on its way from now on, and there with the next frame. */
  private noteChange(): void {
    const change = () => (this.changedAt = performance.now());
    change();
    afterNextRender(change, { injector: this.injector });
  }

  private comeDown({ target, timeStamp: start, pointerType }: PointerEvent): boolean {
    this.down = { kind: pointerType === 'mouse' ? 'mouse' : 'touch', start, startedOn: pressOf(target).name };
    return true;
  }

  private isClickMeant({ target, timeStamp: time, detail, clientX: x, clientY: y }: MouseEvent): boolean {
    const { down } = this;
    this.down = undefined;
    // Keys and programs mean what is there. Browsers pass a click on a label on to its field.
    return !detail || !down || this.counts(pressOf(target, { ...down, time, x, y }));
  }

  private isKeyMeant(event: KeyboardEvent): boolean {
    const { target, timeStamp: time, key, repeat } = event;
    const command = commandForKey(event);
    const presses = command === InputCommand.ENTER || command === InputCommand.BACK || key === 'Escape';
    const isFree = !presses || isWriting(target);
    // Whoever rests on the key means one press; browsers press the button again and again.
    if (repeat) return isFree || key !== 'Enter';
    return this.counts(pressOfKey(key, time, command, target)) || isFree;
  }

  private counts(press: Press, echo = ECHO): boolean {
    const { last, changedAt } = this;
    const isOneThing = last?.thing.deref() === press.thing.deref();
    const hasChanged = !!last && last.time < changedAt;
    const reach = press.kind === 'mouse' && !isOneThing ? MOUSE_REACH : REACH;
    if (last?.key === press.key && last && Math.hypot(press.x - last.x, press.y - last.y) < reach) {
      // Such as the way back, which the next screen has in the same place. Films, and boxes to tick, are others after each press.
      const isSame = !!press.name && press.name === last.name;
      if (last.time < this.comingSince && press.time - last.time < IMPATIENCE) return false;
      // Clocks of touch screens jump at times, also back.
      const pause = Math.abs(press.time - this.echoStart);
      if (pause < (last.isBin && press.isBin ? DOUBLE_CLICK : echo) && !(!hasChanged && this.isForQuickHands(press, isOneThing))) {
        // What has just been switched stays so while the hand goes on trembling. Nobody else has to wait for longer.
        if (!isSame) this.echoStart = press.time;
        return false;
      }
      const unseen = press.kind === 'mouse' && this.isAmongStaff() ? KNOWN : UNSEEN[press.kind];
      if (hasChanged && !isSame && press.start - changedAt < (last.isHabit ? IMPATIENCE : unseen)) return false;
    } else if (press.start < changedAt && press.startedOn !== press.name) return false;
    this.last = { ...press, isHabit: isOneThing && !hasChanged };
    this.echoStart = press.time;
    return true;
  }

  /** Staff press one button as quickly as they like, and tick after tick, but nothing that deletes, or makes one too many. */
  private isForQuickHands(press: Press, isOneThing: boolean): boolean {
    const thing = press.thing.deref();
    if (!this.isAmongStaff()) return false;
    return isOneThing ? !press.isBin && !thing?.closest('[data-once]') : !!thing?.matches('[type=checkbox]');
  }

  private isAmongStaff(): boolean {
    return !!this.document.querySelector('[data-quick]');
  }
}

function pressOf(target: EventTarget | null, press: Partial<Press> = {}): Press {
  const element = target instanceof Element ? target : document.body;
  const control = element.closest('a, button, input, label, .touchable, [role=button], [role=checkbox], [role=radio], [role=option]');
  const label = control && (control.getAttribute('aria-label') || control.textContent);
  const name = label ? label + ['checked', 'pressed', 'expanded'].map((state) => control.getAttribute(`aria-${state}`)) : '';
  const isBin = !!control?.querySelector('[class*=icon-delete]');
  const { time = 0 } = press;
  return { kind: 'key', time, start: time, startedOn: name, x: 0, y: 0, thing: new WeakRef(control ?? element), name, isBin, ...press };
}

/** Only Enter presses what has the focus. Others mean the same on every screen, such as the way back. */
function pressOfKey(key: string, time: number, command: InputCommand | undefined, focused: EventTarget | null): Press {
  const press = { kind: 'key', time, key } as const;
  return command === InputCommand.ENTER ? pressOf(focused, press) : pressOf(null, { ...press, name: key, startedOn: key });
}

function isWriting(target: EventTarget | null): boolean {
  return (
    target instanceof HTMLElement && (target.isContentEditable || target.matches('textarea, input:not([type=checkbox], [type=radio])'))
  );
}

function keepFromAll(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
