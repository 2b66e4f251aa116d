/*
 * Runs the page timer on a fake clock and counts how often it reports that a page's time is over.
 */
import { IntervalService } from './interval.service';

describe('the page timer', () => {
  beforeEach(() => vi.useFakeTimers());

  const setup = (...seconds: number[]) => {
    const service = new IntervalService();
    let turns = 0;
    service.nextIntervalStarts$.subscribe(() => turns++);
    service.loadIntervalList(seconds);
    // Moves the clock first and then returns the turns since `setup`, not just those of this wait.
    return { service, turnsAfter: (wait: number) => (vi.advanceTimersByTime(wait * 1000), turns) };
  };

  it('gives each page its own time, one start at a time', () => {
    const { service, turnsAfter } = setup(2, 3);
    service.startNextSegment();
    expect(turnsAfter(1.9)).toBe(0);
    // A minute brings one turn and not two: the next page's time only runs after another start.
    expect(turnsAfter(60)).toBe(1);
    expect(service.isRunning).toBe(false);
    service.startNextSegment();
    expect(turnsAfter(2.9)).toBe(1);
    expect(turnsAfter(0.1)).toBe(2);
    // The list is used up, so this start sets no timer.
    service.startNextSegment();
    expect(turnsAfter(60)).toBe(2);
  });

  it('starts the page anew after a pause', () => {
    const { service, turnsAfter } = setup(10);
    service.startNextSegment();
    turnsAfter(9);
    service.pauseInterval();
    expect(turnsAfter(60)).toBe(0);
    // Nine of ten seconds had passed, yet the full ten are due again: nothing after nine, the turn
    // after one more.
    service.resumeInterval();
    expect(turnsAfter(9)).toBe(0);
    expect(turnsAfter(1)).toBe(1);
  });

  it('leaves pages without a time alone and stays in step when somebody turns the page', () => {
    const { service, turnsAfter } = setup(0, 5, 2);
    // The start itself drops the 0, so that the next one finds the 5. `skipCurrent` drops that in
    // turn, and the last start runs for 2 seconds.
    service.startNextSegment();
    expect(turnsAfter(60)).toBe(0);
    service.startNextSegment();
    service.skipCurrent();
    service.startNextSegment();
    expect(turnsAfter(2)).toBe(1);
  });
});
