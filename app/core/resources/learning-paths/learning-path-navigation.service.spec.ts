/*
 * Checks the levels that LearningPathNavigationService keeps while somebody goes through a
 * learning path, and where each step back leads. The tests run a real router with one catch-all
 * screen and read the outcome through shown: address, open unit and open folder. A handler on the
 * bridge notes the boards asked for instead of opening them. Since the way is kept in
 * sessionStorage, a second setup within a test can play the part of a reload.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { of } from 'rxjs';
import { LearningPathBridge } from './learning-path-bridge';
import { LearningPathNavigationService } from './learning-path-navigation.service';

@Component({ template: '' })
class AnyScreen {}

function setup() {
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', component: AnyScreen }])] });
  const service = TestBed.inject(LearningPathNavigationService);
  const router = TestBed.inject(Router);
  const boards: number[] = [];
  // Nothing navigates here, so the address stays as it was when the way back reaches a board.
  TestBed.inject(LearningPathBridge).navigation.navigateToGrid.observe((gridId) => {
    boards.push(gridId);
    return of(true);
  });
  let [unit, folder] = [0, 0];
  // Both streams emit their current value on subscribing, so the zeros are replaced at once, by -1
  // where nothing is open.
  service.childUnitsNavigation$.subscribe((id) => (unit = id));
  service.folderNavigation$.subscribe((id) => (folder = id));
  // navigateBack doesn't hand out the router's promise, so waiting for a timer lets the navigation
  // finish first.
  const settled = () => new Promise((resolve) => setTimeout(resolve));
  return {
    service,
    router,
    boards,
    /** Address, open unit and open folder. */
    async shown() {
      await settled();
      return [router.url, unit, folder];
    },
  };
}

describe('the way through a learning path', () => {
  it('leads back level by level, each with one step, and then to the board', async () => {
    const { service, boards, shown } = setup();
    await service.openFromGrid(5, 1);
    await service.learningPathForUser(2); // a path that is a unit of the first
    // Asking again for the path on show adds no level; nor does the repeated folder 41 below.
    await service.learningPathForUser(2);
    service.navigateToNavigationGrid(30);
    service.navigateToFolder(40);
    service.navigateToFolder(41);
    service.navigateToFolder(41);
    expect(await shown()).toEqual(['/learning-path/show/2', 30, 41]);

    const levels = [];
    // The stack holds path 1, path 2, unit 30, folder 40 and folder 41, so five steps empty it.
    // The fifth asks for board 5 and leaves the address alone, which is why the last two rows are
    // alike.
    while (!boards.length) {
      service.navigateBack();
      levels.push(await shown());
    }
    expect(levels).toEqual([
      ['/learning-path/show/2', 30, 40],
      ['/learning-path/show/2', 30, -1],
      ['/learning-path/show/2', -1, -1],
      ['/learning-path/show/1', -1, -1],
      ['/learning-path/show/1', -1, -1],
    ]);
    expect(boards).toEqual([5]);
  });

  it("opens the touched tile's path, whatever way somebody else has left behind", async () => {
    const { service, boards, shown } = setup();
    await service.openFromGrid(5, 1);
    service.navigateToNavigationGrid(30);
    await service.openFromGrid(6, 2);
    // The entry for unit 30 is gone, because openFromGrid empties the stack before it adds path 2.
    expect(await shown()).toEqual(['/learning-path/show/2', -1, -1]);
    service.navigateBack();
    expect(boards).toEqual([6]);
  });

  it('leads from a board or page that was opened from the path back to the level on show', async () => {
    const { service, router, boards, shown } = setup();
    await service.openFromGrid(5, 1);
    service.navigateToNavigationGrid(30);
    // An address below /menu/ counts as a board opened from the path, so the step back keeps the
    // stack and just shows the path again, with unit 30 still open.
    await router.navigateByUrl('/menu/0/77');
    service.navigateBack();
    expect(await shown()).toEqual(['/learning-path/show/1', 30, -1]);
    expect(boards).toEqual([]);
  });

  it('keeps how somebody came to the board, but not by another path', async () => {
    const { service, router } = setup();
    // The second row drops everything up to the last path stop and keeps 9; an address without a
    // way gives an empty list.
    for (const [address, wayBack] of [
      ['/menu/5?path=1,-7', [1, -7]],
      ['/menu/6?path=0,9', [9]],
      ['/menu', []],
    ] as const) {
      await router.navigateByUrl(address);
      await service.openFromGrid(5, 1);
      expect(service.wayBackFromGrid).toEqual(wayBack);
    }
  });

  it('is still known after a reload, and follows the browser back to the path before', async () => {
    const first = setup();
    await first.service.openFromGrid(5, 1);
    await first.service.learningPathForUser(2);
    first.service.navigateToNavigationGrid(30);
    // Throws away the service and router but not sessionStorage, from which the next service
    // restores its stack.
    TestBed.resetTestingModule();

    const { service, boards, shown } = setup();
    // Path 2 is already the path on show, so unit 30 stays open.
    service.assertPathInNavigation(2);
    expect((await shown()).slice(1)).toEqual([30, -1]);
    // Path 1 is found at the start of the stack, and all that lies above it is cut off.
    service.assertPathInNavigation(1);
    expect((await shown()).slice(1)).toEqual([-1, -1]);
    service.navigateBack();
    expect(boards).toEqual([5]);
  });

  it('leads home from a path that was opened by its address', () => {
    const { service, boards } = setup();
    service.assertPathInNavigation(1);
    // Path 2 isn't in the stack, so it replaces path 1 instead of lying above it. The first step
    // back therefore already empties the stack, and the second finds it empty; both ask for -1,
    // the value for no board.
    service.assertPathInNavigation(2);
    service.navigateBack();
    service.navigateBack();
    expect(boards).toEqual([-1, -1]);
  });
});

it('opens the editor for a new path, or for a copy', async () => {
  const { service, router } = setup();
  await service.createLearningPath();
  expect(router.url).toBe('/learning-path/create');
  // The id of the path to copy travels in the address as copyId.
  await service.createLearningPath(3);
  expect(router.url).toBe('/learning-path/create?copyId=3');
});
