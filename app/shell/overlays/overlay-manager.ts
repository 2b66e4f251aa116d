import { type Observable, Subject } from 'rxjs';
import type { OverlaySupervisor } from './overlay-supervisor';

export interface OverlayShowEvent {
  /** What the user did to open the pop-up. */
  event: Event;
  /** The element the pop-up belongs to. */
  target: Element;
}

/** Opens and closes one pop-up, and with it those that were opened from it. */
export class OverlayManager {
  private readonly shows = new Subject<OverlayShowEvent>();
  private readonly hides = new Subject<void>();
  private readonly toggles = new Subject<Event>();
  private readonly children: OverlayManager[] = [];
  /** Set by the supervisor itself. */
  supervisor?: OverlaySupervisor;

  readonly show$: Observable<OverlayShowEvent> = this.shows.asObservable();
  readonly hide$: Observable<void> = this.hides.asObservable();
  readonly toggle$: Observable<Event> = this.toggles.asObservable();

  /** Leaves the children as they are. */
  show(event: Event, target: Element): void {
    this.shows.next({ event, target });
    this.supervisor?.hideAllExcept(this);
  }

  hide(): void {
    this.hides.next();
    this.hideChildren();
  }

  toggle(event: Event): void {
    this.toggles.next(event);
    this.supervisor?.hideAllExcept(this);
    this.hideChildren();
  }

  addChild(manager: OverlayManager): void {
    this.children.push(manager);
  }

  private hideChildren(): void {
    for (const child of this.children) child.hide();
  }
}
