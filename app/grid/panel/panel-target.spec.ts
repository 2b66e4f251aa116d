import type { Panel } from '../../model/board/panel';
import { aPanel } from '../../testing/a-panel';
import { type PanelTarget, panelTarget, targetIcons } from './panel-target';

const cases: { case: string; panel: Partial<Panel>; target: PanelTarget; icons: string[] }[] = [
  {
    case: 'a back button, whatever else it has',
    panel: { panelAction: 'NAVIGATE_BACK', hasPageContent: true },
    target: { kind: 'action', action: 'NAVIGATE_BACK' },
    icons: ['page-content', 'undo'],
  },
  {
    case: 'pages before the board behind',
    panel: { hasPageContent: true, navigationGridId: 4 },
    target: { kind: 'pages', panelId: 7 },
    icons: ['grid', 'page-content'],
  },
  {
    case: 'the board before a calendar view',
    panel: { navigationGridId: 4, calendarViewId: 5 },
    target: { kind: 'grid', gridId: 4 },
    icons: ['grid', 'calendar'],
  },
  {
    case: 'a calendar view',
    panel: { calendarViewId: 5 },
    target: { kind: 'calendarView', viewId: 5 },
    icons: ['calendar'],
  },
  {
    case: 'the pages of a linked panel before its own board',
    panel: { linkedPanelId: 9, hasLinkedPanelPageContent: true, linkedPanelNavigationGridId: 8, navigationGridId: 4 },
    target: { kind: 'pages', panelId: 9 },
    icons: ['grid', 'page-content', 'link'],
  },
  {
    case: 'the board of a linked panel',
    panel: { linkedPanelId: 9, linkedPanelNavigationGridId: 8, hasPageContent: true },
    target: { kind: 'grid', gridId: 8 },
    icons: ['grid', 'link'],
  },
  {
    case: 'a link to a panel that leads nowhere',
    panel: { linkedPanelId: 9, navigationGridId: 4, calendarViewId: 5 },
    target: { kind: 'emptyLink' },
    icons: ['link'],
  },
  { case: 'nothing', panel: {}, target: { kind: 'nothing' }, icons: [] },
];

it.each(cases)('leads to $case', ({ panel, target, icons }) => {
  expect(panelTarget(aPanel(panel))).toEqual(target);
  expect(targetIcons(aPanel(panel), false)).toEqual(icons);
});

it('shows that a linked panel is gone', () => {
  expect(targetIcons(aPanel({ linkedPanelId: 9 }), true)).toEqual(['link-off']);
});
