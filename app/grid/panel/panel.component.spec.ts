/*
 * Mounts one real PanelComponent among faked services and checks what a touch sets off. `setup`
 * has the fakes and the tile's output write into one array of strings, so a test sees both what
 * happened and in which order. The table runs plain clicks through different roles, settings and
 * failures. The tests after it take the other ways in: gestures, keys, and touches while several
 * tiles are being selected.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, Subject, of, throwError } from 'rxjs';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { StatisticsService } from '../../core/boards/statistics.service';
import { UserService } from '../../core/session/current-user/user.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import type { PlaybackEnd } from '../../core/media/sound/audio-queue-entry';
import { AudioService } from '../../core/media/sound/audio.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { UserSettingsService } from '../../core/resources/people/user-settings.service';
import type { Panel } from '../../model/board/panel';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { Role } from '../../model/users/role';
import { aPage } from '../../testing/a-page';
import { aPanel } from '../../testing/a-panel';
import { fakeServices } from '../../testing/core-service';
import { InteractionService } from '../../interaction/interaction.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { PanelComponent } from './panel.component';

const sound = { file: 'sound', volume: 1, startsAt: 0 };
const talking = { panelContentDescriptors: [aPage([{ audioContents: [sound] }])] };

/**
 * What a case leaves out falls back to a viewer with the right to read, an enabled tile and a
 * sound that plays to its end.
 */
interface Situation {
  roles?: Role[];
  mayRead?: boolean;
  disabled?: boolean;
  /**
   * An Error is thrown by the faked playback; another value is returned as the way the sound
   * ended.
   */
  end?: PlaybackEnd | Error;
  isCountFailing?: boolean;
  skipsSounds?: boolean;
  gestures?: boolean;
  readsMore?: boolean;
}

/** One tile; everything it may set off is written down in `heard`, in order. */
async function setup(panel: Partial<Panel>, situation: Situation = {}) {
  const { roles = [Role.Viewer], mayRead = true, disabled = false, end = 'ended', readsMore = false } = situation;
  const heard: string[] = [];
  // Makes a fake method that writes down its label and its arguments, joined by spaces:
  // `navigateToPanel(7, 0)` becomes 'pages 7 0'.
  const note =
    (what: string) =>
    (...details: unknown[]) => {
      heard.push([what, ...details].join(' '));
      return Promise.resolve(true);
    };
  // Accessibility counts as active for gestures and for additional reading alike, as both are
  // settings of the same faked service.
  const isActive$ = new BehaviorSubject(!!situation.gestures || readsMore);
  TestBed.configureTestingModule({ imports: [PanelComponent] });
  fakeServices([
    {
      provide: NavigationService,
      useValue: {
        currentGridId$: new Subject(),
        currentLearningManagementGrid$: new Subject(),
        mobilePanelPath: [],
        navigateToPanel: note('pages'),
        // Passes on the id alone, so that further arguments don't end up in the entry.
        navigateToGrid: (id: number) => note('grid')(id),
      },
    },
    { provide: PolicyHierarchyService, useValue: { roles, may: () => mayRead } },
    { provide: UserService, useValue: { person: () => 'lena' } },
    {
      provide: StatisticsService,
      useValue: {
        onPanelClick: (id: number, isViewer: boolean) => {
          // Written before the result is known: 'count 7' also stands in the list when counting
          // fails. Staff leave no entry, even though the method may be called for them.
          if (isViewer) heard.push(`count ${id}`);
          return situation.isCountFailing ? throwError(() => new Error()) : of(true);
        },
      },
    },
    {
      provide: AudioService,
      useValue: {
        stopAudio: async () => undefined,
        playAudioContent: async ({ file }: { file: string }) => {
          heard.push(`play ${file}`);
          // In an async function this rejects the promise, as a sound that can't be loaded would.
          if (end instanceof Error) throw end;
          return end;
        },
      },
    },
    {
      provide: AccessibilityService,
      useValue: {
        isActive$,
        getIsActive: () => isActive$.value,
        isGestureControlled: !!situation.gestures,
        currentConfig: { voiceOutput: { readAdditionalInfo: readsMore } },
        playSound: note('say'),
      },
    },
    { provide: UserSettingsService, useValue: { get: () => situation.skipsSounds } },
    { provide: ToastService, useValue: { error: (summary: string, detail: string) => heard.push(detail) } },
    {
      provide: InteractionService,
      useValue: {
        isKeyboardMode$: () => of(false),
        isScanning: () => of(false),
        getIsScanning: () => false,
        // Runs the opening at once and returns its promise, so that nothing is left waiting for a
        // choice.
        choose: (open: () => Promise<void>) => open(),
      },
    },
  ]);
  await TestBed.compileComponents(); // for the part of its template that is loaded later
  const fixture = TestBed.createComponent(PanelComponent);
  // `panel` is a required input: reading it before it is set throws, so this comes before the
  // first change detection.
  fixture.componentRef.setInput('panel', aPanel(panel));
  fixture.componentRef.setInput('disabled', disabled);
  fixture.componentInstance.clickedForNavigationID.subscribe((id) => heard.push(`tell ${id}`));
  fixture.detectChanges();
  const tile = fixture.componentInstance;
  // Calls the handler directly, because its promise can be awaited until the touch is over. The
  // event was never dispatched and has no target, so the tile doesn't take it for a click on its
  // own box.
  const click = () => tile.onClick(new MouseEvent('click'));
  return { heard, tile, click, fixture, element: fixture.nativeElement as HTMLElement };
}

const leadsOn = { ...talking, hasPageContent: true };

// Each `heard` is the complete list. A viewer's touch on `leadsOn` is counted first, then the
// sound plays, and only when that admits it do the pages open: 'count 7', 'play sound', 'pages 7
// 0'. The right to read is checked before the tile tells its target, `disabled` after it; so the
// first refusal gives an empty list and the second still gives 'tell 4'.
it.each<{ case: string; panel: Partial<Panel>; situation?: Situation; heard: string[] }>([
  { case: 'a participant hears the tile and goes on', panel: leadsOn, heard: ['count 7', 'play sound', 'pages 7 0'] },
  { case: 'a sound that was cut off leads nowhere', panel: leadsOn, situation: { end: 'stopped' }, heard: ['count 7', 'play sound'] },
  {
    case: 'a sound that fails keeps nobody here',
    panel: leadsOn,
    situation: { end: new Error('404') },
    heard: ['count 7', 'play sound', 'Bitte noch einmal versuchen.', 'pages 7 0'],
  },
  {
    case: 'a touch that could not be counted counts',
    panel: leadsOn,
    situation: { isCountFailing: true },
    heard: ['count 7', 'play sound', 'pages 7 0'],
  },
  {
    case: 'somebody without any role is a participant',
    panel: leadsOn,
    situation: { roles: [] },
    heard: ['count 7', 'play sound', 'pages 7 0'],
  },
  { case: 'staff are not counted', panel: leadsOn, situation: { roles: [Role.Editor] }, heard: ['play sound', 'pages 7 0'] },
  { case: 'staff may skip sounds', panel: leadsOn, situation: { roles: [Role.Editor], skipsSounds: true }, heard: ['pages 7 0'] },
  {
    case: 'participants hear them always',
    panel: leadsOn,
    situation: { skipsSounds: true },
    heard: ['count 7', 'play sound', 'pages 7 0'],
  },
  { case: 'without the right to read nothing happens', panel: { navigationGridId: 4 }, situation: { mayRead: false }, heard: [] },
  {
    case: 'a disabled tile only tells where it would lead',
    panel: { navigationGridId: 4 },
    situation: { disabled: true },
    heard: ['tell 4'],
  },
  { case: 'a tile without a target is silent', panel: {}, heard: ['count 7'] },
  {
    case: 'and says so to those who have more read out',
    panel: {},
    situation: { readsMore: true },
    heard: ['count 7', 'say Kein weiterer Inhalt'],
  },
])('$case', async ({ panel, situation, heard }) => {
  const { click, heard: really, element } = await setup(panel, situation);
  await click();
  expect(really).toEqual(heard);
  // The mark must be gone once the promise settles, also after a refused touch or a failed sound.
  expect(element.classList).not.toContain('opening');
});

it('leaves the way on to gestures where they are in use', async () => {
  const { click, tile, heard } = await setup({ hasPageContent: true }, { gestures: true });
  await click();
  // The click is still admitted and counted; it just doesn't lead on.
  expect(heard).toEqual(['count 7']);
  await tile.onMagicClick();
  await tile.onKeyboardClick();
  // Filtered, because these two touches are counted as well.
  expect(heard.filter((what) => what.startsWith('pages'))).toHaveLength(2);
});

it('refuses gestures and keys like fingers', async () => {
  const { tile, heard } = await setup({ hasPageContent: true }, { disabled: true });
  await tile.onMagicClick();
  await tile.onKeyboardClick();
  // Stays empty because the panel has no `navigationGridId`; with one, even a disabled tile would
  // tell it.
  expect(heard).toEqual([]);
});

it('is chosen wherever staff touch it while they choose several, also by keys, and doesn’t open', async () => {
  const { heard, element, fixture, tile } = await setup(leadsOn, { roles: [Role.Editor] });
  const selection = TestBed.inject(SelectedPanelsService);
  selection.selectionActive = true;
  // The box belongs to the part of the template that is loaded later, so each attempt renders
  // again until it is there.
  await vi.waitFor(() => {
    fixture.detectChanges();
    expect(element.querySelector('input')).not.toBeNull();
  });
  // A real DOM click this time, so that it passes through the host listener. The tile then clicks
  // its box, all of it synchronously, which is why the result can be checked without waiting.
  element.click();
  expect([selection.selectedPanelIds, heard]).toEqual([[7], []]);
  await tile.onKeyboardClick();
  // The second touch unticks the box: [7] becomes [] again, and still nothing has opened.
  expect([selection.selectedPanelIds, heard]).toEqual([[], []]);
  fixture.componentRef.setInput('origin', NavigationOrigin.CALENDAR_VIEW); // nothing ends the choice there
  await tile.onKeyboardClick();
  // Selection is still active, but the tile only obeys it with the origin GRID, so the same key
  // now opens the pages. The 2 comes from the new origin, where the table has 0.
  expect(heard).toContain('pages 7 2');
});
