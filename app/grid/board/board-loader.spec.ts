import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { LearningPathNavigationService } from '../../core/learning-paths/learning-path-navigation.service';
import { UserService } from '../../core/user/user.service';
import { fakeServices } from '../../testing/core-service';
import { BoardLoader } from './board-loader';
import { BoardState } from './board-state';
import { DateSimulation } from './date-simulation';
import { LoadFailure } from './load-failure';
import { PanelZoom } from './panel-zoom';

it('forgets on the home board, and only there, which learning path somebody was in', () => {
  const state = { currentGridId: signal(0), rootGridId: signal(0), isOpening: signal(false), isEditor: () => false, isCoordinator: () => false };
  fakeServices([
    BoardLoader,
    LoadFailure,
    { provide: BoardState, useValue: state },
    { provide: DateSimulation, useValue: {} },
    { provide: PanelZoom, useValue: { close: () => undefined } },
    { provide: UserService, useValue: { getRoles: async () => [], getGroups: async () => [] } },
  ]);
  vi.spyOn(TestBed.inject(GridService), 'getRootGridId').mockReturnValue(of(1));
  const reset = vi.spyOn(TestBed.inject(LearningPathNavigationService), 'reset');
  const loader = TestBed.inject(BoardLoader);
  loader.open(2);
  expect(reset).not.toHaveBeenCalled();
  loader.open(1);
  expect(reset).toHaveBeenCalledOnce();
});
