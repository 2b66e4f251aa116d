/*
 * Creates the bridges component with stubbed services and then asks its questions through the
 * bridge, as a learning-path screen would. Navigation is recorded instead of carried out, panels
 * come from a small table, and some stubs fail or stay empty on purpose. So the tests see both the
 * answers and how errors and empty streams reach the asker.
 */
import type { ComponentRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { EMPTY, firstValueFrom, of, throwError } from 'rxjs';
import { type HistoryState, HistoryStateService } from '../../core/navigation/history-state.service';
import { GridService } from '../../core/boards/grid.service';
import { PanelService } from '../../core/boards/panel.service';
import { LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import { PATH_PLACEMENT } from '../../core/resources/learning-paths/path-placement';
import { PANEL_SEARCH_DIALOG } from '../../core/boards/panel-search-dialog';
import { Dialogs } from '../../core/dialogs/dialogs';
import { AudioService } from '../../core/media/sound/audio.service';
import { createNewLearningPath } from '../../model/learning-paths/learning-path';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { LibraryContextBridgesComponent } from './library-context-bridges.component';

function setup() {
  // Panel 5 has pages and a grid of its own. Panel 6 has neither, only a link to panel 5, so it
  // shows where the linked panel counts and where it doesn't.
  const panels: Record<number, object> = {
    5: { id: 5, navigationGridId: 50, hasPageContent: true, hasLinkedPanelPageContent: false, panelContentDescriptors: ['face'] },
    6: {
      id: 6,
      hasPageContent: false,
      linkedPanelId: 5,
      linkedPanelNavigationGridId: 50,
      hasLinkedPanelPageContent: true,
      panelContentDescriptors: [],
    },
  };
  // Addresses and states in the order in which they were asked for.
  const visited: [string, HistoryState][] = [];
  // push returns the new length, which is at least 1, so a recorded navigation counts as
  // successful.
  const navigateWithState = async (url: string, state: HistoryState) => !!visited.push([url, state]);
  // The component imports some of these services lazily, yet gets the stubs: the import yields the
  // same class that serves as the token here.
  const services = [
    { provide: HistoryStateService, useValue: { navigateWithState } },
    { provide: PanelService, useValue: { getById: (id: number) => (panels[id] ? of(panels[id]) : throwError(() => new Error('gone'))) } },
    { provide: GridService, useValue: { getById: () => of({ panels: Object.values(panels) }) } },
    { provide: AudioService, useValue: { playAudioFileId: async () => 'ended', stopAudio: async () => undefined } },
    { provide: PANEL_SEARCH_DIALOG, useValue: undefined },
    { provide: Dialogs, useValue: { open: () => EMPTY } },
    { provide: PATH_PLACEMENT, useValue: () => Promise.reject(new Error('offline')) },
  ];
  TestBed.configureTestingModule({ providers: services });
  // Its constructor registers the observers, so it has to be created before a test sends the first
  // request. Nothing of its view is needed.
  TestBed.createComponent(LibraryContextBridgesComponent);
  return { bridge: TestBed.inject(LearningPathBridge), visited };
}

describe('the application answers the learning-path screens', () => {
  it('with ways to boards and pages', async () => {
    const { bridge, visited } = setup();
    const { navigateToGrid, navigateToNavigationGrid, navigateToPageContent } = bridge.navigation;
    expect(await firstValueFrom(navigateToGrid.request(0))).toBe(true);
    await firstValueFrom(navigateToGrid.request(7));
    await firstValueFrom(navigateToNavigationGrid.request(5));
    // Panel 6 has no grid of its own. That of the linked panel 5 isn't taken instead, so the
    // answer is false and nothing is visited.
    expect(await firstValueFrom(navigateToNavigationGrid.request(6))).toBe(false);
    expect(await firstValueFrom(navigateToNavigationGrid.request(0))).toBe(false);
    await firstValueFrom(navigateToPageContent.request({ panelId: 6, pageIndex: 2, progressPanelId: 5 }));
    // Six requests, but four entries: the array's length is compared too, so the two that were
    // answered with false must not have navigated. Of the states, only the properties named here
    // are compared, which leaves out the changing navigation date.
    expect(visited).toMatchObject([
      ['/menu', {}],
      ['/menu/7?path=', { origin: NavigationOrigin.GRID, gridId: 7, editPanelId: -1 }],
      ['/menu/50?path=0', { origin: NavigationOrigin.LEARNING_PATH, gridId: 50 }],
      ['/menu/0/6?path=', { origin: NavigationOrigin.LEARNING_PATH, currentIndex: 2, previewIndex: 2, progressPanelId: 5 }],
    ]);
    expect(bridge.navigation.navigationContext()).toBeDefined();
  });

  it('with what a panel leads to, and with its face', async () => {
    const { bridge } = setup();
    expect(await firstValueFrom(bridge.panelNavigationInfo.request(6))).toEqual({
      hasPageContent: false,
      navigationGridId: undefined,
      linkedPanelId: 5,
      linkedPanelNavigationGridId: 50,
      hasLinkedPanelPageContent: true,
    });
    // Panel 6 has no navigation grid; toEqual treats the undefined property in the answer like one
    // that is missing here.
    expect(await firstValueFrom(bridge.panelIdsInGrid.request(1))).toEqual([
      { id: 5, navigationGrid: 50, hasPageContent: true },
      { id: 6, hasPageContent: false },
    ]);
    // Stands in for a real display component: setInput only notes the values by name, so what the
    // bridge sets can be read afterwards.
    const inputs: Record<string, unknown> = {};
    const componentRef = { setInput: (name: string, value: unknown) => (inputs[name] = value) } as unknown as ComponentRef<unknown>;
    await firstValueFrom(bridge.fillRequiredContentDisplayValues.request({ componentRef, panelId: 5 }));
    expect(inputs).toMatchObject({ panelId: 5, contentDescriptor: 'face', isPanelContent: true, isInteractable: false });
  });

  it('also after something has failed, and lets nobody wait for a dialog that was closed', async () => {
    const { bridge } = setup();
    // An error goes to the one who asked, but must not end the observer: the same question for
    // panel 5 is answered right after it.
    await expect(firstValueFrom(bridge.panelNavigationInfo.request(404))).rejects.toThrow('gone');
    expect(await firstValueFrom(bridge.panelNavigationInfo.request(5))).toBeDefined();
    await expect(firstValueFrom(bridge.learningPathAllocations.request(createNewLearningPath()))).rejects.toThrow('offline');
    // The stubbed dialog stream completes without a value. The request has to complete as well, or
    // this line would wait until the test times out; the default value only keeps firstValueFrom
    // from rejecting an empty stream.
    expect(await firstValueFrom(bridge.panelSelection.request(), { defaultValue: 'nothing chosen' })).toBe('nothing chosen');
  });
});
