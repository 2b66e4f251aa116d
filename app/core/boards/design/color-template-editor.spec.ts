/*
 * Drives the editor through a fake service that notes each change, creation and deletion as text,
 * so that the tests can compare what would be sent. setup() loads the templates 1 to 3 first,
 * since the editor compares with what init() has stored. The single tests then edit, save and look
 * at the ids, the selection and the notes.
 */
import { Subject, firstValueFrom, of, throwError } from 'rxjs';
import { ColorConfig } from '../../../model/board/color-config';
import { PanelColor } from '../../../model/board/panel-color';
import { ColorTemplateEditor } from './color-template-editor';
import type { PanelColorTemplateService } from './panel-color-template.service';

/**
 * All have the same colours, so a template differs from its stored state only by what a test does
 * to it.
 */
const template = (templateId: number, name = `Vorlage ${templateId}`) =>
  new ColorConfig([new PanelColor('#ffffff', '#eeeeee', '#dddddd')], false, name, templateId, false);

async function setup(replies: Partial<PanelColorTemplateService> = {}) {
  const sent: string[] = [];
  const note = (text: string) => {
    sent.push(text);
    return of(undefined);
  };
  // New ids start at 10, clear of the stored ones, and show the order of the creations.
  let nextId = 10;
  const service: Partial<PanelColorTemplateService> = {
    getPanelTemplates: () => of([template(1), template(2), template(3)]),
    // A template has as many users as its id says, which lets the expected counts be read off the
    // ids.
    getPanelTemplateUserCount: (id) => of(id),
    postPanelTemplate: (config) => {
      sent.push(`create ${config.name}`);
      return of(config.with({ templateId: nextId++ }));
    },
    putPanelTemplate: ({ templateId }) => note(`change ${templateId}`),
    deletePanelTemplate: (id) => note(`delete ${id}`),
    ...replies,
  };
  const editor = new ColorTemplateEditor(service as PanelColorTemplateService);
  await firstValueFrom(editor.init());
  const save = async () => {
    await firstValueFrom(editor.savePanelTemplateUpdates());
    await firstValueFrom(editor.savePanelTemplateCreations());
    await firstValueFrom(editor.savePanelTemplateDeletions());
    // Emptying the list makes each save report only what was sent since the one before.
    return sent.splice(0);
  };
  const ids = () => editor.colorConfigs$.value.map(({ templateId }) => templateId);
  return { editor, save, ids, selected: () => editor.selectedConfig$.value, service };
}

describe('colour templates that are being edited', () => {
  it('are sent once, and only when something is new', async () => {
    const { editor, save, ids, selected } = await setup();
    expect(await save()).toEqual([]);
    editor.add(template(-1, 'Sommer'));
    editor.add(template(-1, 'Winter'));
    // A new id is one below the lowest, counted from 0: min(0, 1, 2, 3) - 1 = -1, then -2.
    expect(ids()).toEqual([1, 2, 3, -1, -2]);
    editor.select(2);
    editor.changeSelected({ columnColored: true });
    editor.select(3);
    editor.removeSelected();
    editor.select(-2);
    // The order is that of the three save steps, not that of the edits.
    expect(await save()).toEqual(['change 2', 'create Sommer', 'create Winter', 'delete 3']);
    // The ids -1 and -2 are replaced in place by 10 and 11, and the selection moves from -2 to 11
    // with them.
    expect(ids()).toEqual([1, 2, 10, 11]);
    expect(selected()?.name).toBe('Winter');
    expect(selected()?.templateId).toBe(11);
    expect(await save()).toEqual([]);
  });

  it('keep their colours for other boards when somebody copies them, or has only tried others', async () => {
    const { editor, save, selected } = await setup();
    editor.select(1);
    editor.changeSelected({ columnColored: true, name: 'Frühling' });
    editor.copySelected('Eigene');
    expect(selected()).toMatchObject({ name: 'Eigene', columnColored: true });
    // Copying gave template 1 its former colours back but left it the name "Frühling", and a new
    // name alone doesn't count here.
    expect(editor.changedBesideSelected()).toEqual([]);
    for (const id of [2, 3]) {
      editor.select(id);
      editor.changeSelected({ secondaryEnabled: true });
    }
    const others = editor.changedBesideSelected();
    // Template 3 has changed as well, but it is the selected one.
    expect(others.map(({ templateId }) => templateId)).toEqual([2]);
    editor.dropColors(others);
    // Template 1 is sent for its new name alone; 2 equals its stored state again.
    expect(await save()).toEqual(['change 1', 'change 3', 'create Eigene']);
  });

  it('are not created twice when another one could not be', async () => {
    const slow = new Subject<ColorConfig>();
    const { editor, ids, service } = await setup({
      // One request fails at once while the other is still open, so the outcome of the second is
      // known only if the editor waits for it.
      postPanelTemplate: ({ name }) => (name === 'Schlecht' ? throwError(() => new Error('refused')) : slow),
    });
    editor.add(template(-1, 'Schlecht'));
    editor.add(template(-1, 'Gut'));
    const saving = firstValueFrom(editor.savePanelTemplateCreations());
    slow.next(template(20, 'Gut'));
    slow.complete();
    await expect(saving).rejects.toThrow('refused');
    // The error comes after both have ended: "Gut" has its stored id by then, and "Schlecht" keeps
    // -1, which marks it for the next attempt.
    expect(ids()).toEqual([1, 2, 3, -1, 20]);
    service.postPanelTemplate = (config) => of(config.with({ templateId: 21 }));
    await firstValueFrom(editor.savePanelTemplateCreations());
    expect(ids()).toEqual([1, 2, 3, 21, 20]);
  });

  it('leave their place to a neighbour, and the last one stays', async () => {
    const { editor, ids, selected } = await setup();
    editor.select(2);
    editor.removeSelected();
    // Removing index 1 of 1, 2, 3 leaves 1, 3, where index 1 is now 3. The next removal leaves
    // nothing at index 1, so the last one is taken.
    expect(selected()?.templateId).toBe(3);
    editor.removeSelected();
    expect(selected()?.templateId).toBe(1);
    editor.removeSelected();
    expect(ids()).toEqual([1]);
  });

  it('know how many other boards use them', async () => {
    const { editor } = await setup();
    const count = (id: number) => {
      editor.select(id);
      return firstValueFrom(editor.getCountOfCurrentTemplate());
    };
    // Has to be set before the first count, since a count is kept once it has been fetched.
    editor.ownTemplateId = 2;
    editor.add(template(-1));
    // Template 2 has two users, less the board itself; -1 isn't stored, so it gives 0 without a
    // request.
    expect([await count(1), await count(2), await count(3), await count(-1)]).toEqual([1, 1, 3, 0]);
  });
});
