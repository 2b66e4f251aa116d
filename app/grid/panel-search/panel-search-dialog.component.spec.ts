/*
 * Drives the search dialog through its rendered page: a test picks names in the tree and looks at
 * the preview, the spinner, the confirm button and the toasts. The setup function replaces the
 * panel service by observables that the test passes in, so a test decides when a panel arrives or
 * fails. The real tile is swapped for a small one that prints only the name of its panel.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { providePrimeNG } from 'primeng/config';
import { type Observable, Subject, of, throwError } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { OPEN_DIALOG } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NameTreeNode } from '../../model/board/name-tree-node';
import { kitConfig } from '../../shell/theme/kit';
import { PanelComponent } from '../panel/panel.component';
import { PanelSearchDialogComponent } from './panel-search-dialog.component';

@Component({ selector: 'frontend-panel', template: '{{ panel().name }}' })
class TileComponent {
  /**
   * The inputs have to cover what the dialog's template binds, or Angular rejects the unknown
   * properties.
   */
  readonly panel = input.required<{ name: string }>();
  readonly preview = input(false);
  readonly disabled = input(false);
  readonly disablePositioning = input(false);
}

/**
 * The number comes first because it is also the key under which setup finds the answer for that
 * panel.
 */
const node = (id: number, name: string, isHit: boolean, ...children: NameTreeNode[]) =>
  new NameTreeNode(id, name, isHit, new Date(), 0, children, undefined);

async function setup(names: Observable<NameTreeNode[]>, panels: Record<string, Observable<{ name: string }>> = {}) {
  const dialog = { close: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      providePrimeNG(kitConfig),
      { provide: OPEN_DIALOG, useValue: dialog },
      { provide: PanelService, useValue: { getNameTree: () => names, getById: (id: number) => panels[id] } },
    ],
  }).overrideComponent(PanelSearchDialogComponent, { remove: { imports: [PanelComponent] }, add: { imports: [TileComponent] } });
  // The spy has to be there before the component is created: the dialog asks for the names while
  // its fields are set up, and a failing observable reports at once. The override above must in
  // turn come before this first inject, which fixes the testing module.
  const toast = vi.spyOn(TestBed.inject(ToastService), 'error');
  // The list draws the rows for which there is room.
  vi.spyOn(HTMLElement.prototype, 'offsetParent', 'get').mockReturnValue(document.body);
  vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockReturnValue(480);
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(300);
  document.body.insertAdjacentHTML(
    'afterbegin',
    '<style>ul { padding-top: 0px; padding-bottom: 0px; padding-left: 0px; padding-right: 0px }</style>',
  );
  const fixture = TestBed.createComponent(PanelSearchDialogComponent);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  // Compares the whole trimmed text, so a folder does not match by the names of its children.
  const withText = (selector: string, text: string) =>
    [...page.querySelectorAll<HTMLElement>(selector)].find((element) => element.textContent?.trim() === text);
  const choose = async (name: string) => {
    (await vi.waitUntil(() => withText('.p-tree-node-content', name))).click(); // the list is drawn a moment later
    await fixture.whenStable();
  };
  // Gives undefined as long as no tile is drawn.
  const shown = () => page.querySelector('frontend-panel')?.textContent;
  const confirm = () => withText('button', 'Speichern') as HTMLButtonElement;
  return { page, dialog, toast, choose, shown, confirm };
}

it('gives the panel chosen last, from the learning contents and never a mere folder', async () => {
  // Stays silent until the test sends a value, which keeps "Küche" loading for as long as needed.
  const slow = new Subject<{ name: string }>();
  const names = of([node(9, 'Essen', true), node(0, 'Lernsystem', false, node(1, 'Küche', true), node(2, 'Bus', true))]);
  const bus = { name: 'Bus' };
  const { page, choose, confirm, dialog, shown } = await setup(names, { 1: slow, 2: of(bus) });
  expect(page.textContent).not.toContain('Essen');

  await choose('Lernsystem');
  // A folder leaves the button disabled and starts no loading, hence no spinner.
  expect([confirm().disabled, page.querySelector('p-progress-spinner')]).toEqual([true, null]);
  await choose('Küche');
  expect([confirm().disabled, page.querySelector('p-progress-spinner')]).toEqual([true, expect.anything()]);
  await choose('Bus');
  // The answer for "Küche" comes after "Bus" was chosen. The dialog has dropped that request by
  // then; without that, the late panel would replace the one chosen last.
  slow.next({ name: 'Küche' });
  expect(shown()).toBe('Bus');
  confirm().click();
  expect(dialog.close).toHaveBeenCalledWith({ panel: bus });
});

it('tells once of what cannot be loaded, and lets people choose again', async () => {
  const error = new Error('offline');
  const names = of([node(0, 'Lernsystem', false, node(1, 'Küche', true), node(2, 'Bus', true))]);
  const { choose, confirm, shown, toast } = await setup(names, { 1: throwError(() => error), 2: of({ name: 'Bus' }) });
  await choose('Küche');
  // Comparing the whole list of calls also proves that there was just one toast.
  expect(toast.mock.calls).toEqual([expect.arrayContaining(['Die Taste konnte nicht geladen werden.', error])]);
  expect(confirm().disabled).toBe(true);
  // Works only if the failure ended the one request and not the stream that listens to the choice.
  await choose('Bus');
  expect(shown()).toBe('Bus');
});

it('shows an empty tree when the names cannot be loaded', async () => {
  const { page, toast } = await setup(throwError(() => new Error('offline')));
  // The failure happens while the component is created, so no click is needed to see the toast.
  expect(toast).toHaveBeenCalledOnce();
  expect(page.querySelector('[role=treeitem]')).toBeNull();
});
