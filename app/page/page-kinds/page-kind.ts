import type { Signal } from '@angular/core';
import type { AudioStatus } from '../../model/options/audio-status';

/**
 * A kind of content that has a say in how pages are played: a task that is judged before the next page comes, an H5P
 * content with steps of its own, a survey whose answers go out at the end.
 *
 * A new kind is a class in a folder of its own, and a line in `page-kinds.ts`; the page player itself needs no change.
 * Every player makes its own instances, in the order of that file. They inject what they need to know: `PageState` has the
 * pages, the participant's records and what happens on the page, `ParticipantLog` the protocol, for whose id every answer waits.
 */
export interface PageKind {
  /** Somebody wants to go on or back. Gives true when the kind takes that step itself, inside the page. */
  takeStep?(direction: 'next' | 'previous'): Promise<boolean>;
  /** There are steps inside the page to go back to. */
  readonly canStepBack?: Signal<boolean>;
  /**
   * Somebody goes on from a page. Gives true when the page has to stay: an answer is missing, or its result is shown now
   * (`InactivityAdvance` goes on for people who do nothing more). Fails when the answer can't be sent; it stays open and is
   * judged with the next try.
   */
  judge?(): Promise<boolean>;
  /** The last page has been passed: sends what hasn't been sent. After a failure the next try sends the rest. */
  finish?(): Promise<void>;
  /** Pages come: begins with what was answered to them before a reload, else with nothing. */
  open?(): void;
  /**
   * They go, whichever way: keeps nothing, and sends what was answered if that counts.
   *
   * @param hasFinished somebody has seen the last page
   */
  leave?(hasFinished: boolean): void;
  /** Somebody has answered something on pages that may stay for the next visitor. */
  readonly hasAnswers?: boolean;
  /** What the play button drives in place of the page's own contents; absent on pages without such a thing. */
  readonly player?: Signal<PageKindPlayer | undefined>;
}

export interface PageKindPlayer {
  readonly playbackStatus: Signal<AudioStatus>;
  /** Plays, pauses or goes on. */
  toggle(): void;
}
