/*
 * Saves board 5 through GridSaveService and records which steps run, in their order. The calls
 * that would store size and design or lead back to the board are replaced by ones that log a word,
 * while the editor that supplies the design is the real one. The tests vary what differs from the
 * loaded board, whether it has a design, and what fails on the way.
 */
import { TestBed } from '@angular/core/testing';
import { type Observable, defer, firstValueFrom, of, throwError } from 'rxjs';
import { Grid } from '../../model/board/grid';
import { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';
import { GridDesign } from '../../model/board/grid-design';
import { fakeServices } from '../../testing/core-service';
import { UploadService } from '../media/files/upload.service';
import { NavigationService } from '../navigation/navigation.service';
import { UserService } from '../session/current-user/user.service';
import { SessionKeys } from '../session/identity/session-keys';
import { GridEditorService } from './design/grid-editor.service';
import { GridBackgroundService } from './grid-background.service';
import { GridSaveService } from './grid-save.service';
import { GridService } from './grid.service';

describe('saving a board', () => {
  function setup({ upload = () => of('new-file') as Observable<string>, isLeaving = false, hasDesign = true } = {}) {
    const steps: string[] = [];
    // Logs on subscription, not on the call: the service builds its steps before it runs them, so
    // logging the call would give the wrong order.
    const step = (name: string) => () =>
      defer(() => {
        steps.push(name);
        return of(undefined);
      });
    // Without a chosen file there is no file id, and nothing is noted as uploaded.
    const tryPostFile = (_: string, file?: File) => (file ? upload() : of(undefined));
    fakeServices([
      {
        provide: NavigationService,
        useValue: {
          currentGridId$: of(),
          currentLearningManagementGrid$: of(),
          isLeaving: () => isLeaving,
          navigateToGrid: async () => steps.push('show'),
        },
      },
      { provide: UserService, useValue: {} },
      { provide: UploadService, useValue: { tryPostFile } },
    ]);
    const gridService = TestBed.inject(GridService);
    const saveGridDesign = vi.spyOn(gridService, 'saveGridDesign').mockImplementation(step('design'));
    vi.spyOn(gridService, 'deleteGridDesign').mockImplementation(step('no design'));
    const service = TestBed.inject(GridSaveService);
    // Replaced on the service under test itself, since onSaveClick calls its own updateGrid.
    vi.spyOn(service, 'updateGrid').mockImplementation(step('size'));

    const background = TestBed.inject(GridBackgroundService);
    const editor = TestBed.inject(GridEditorService);
    editor.gridId = 5;
    editor.selectFirstTemplate();
    const design = new GridDesign(background.createDefaultColorConfig(), background.createDefaultGridBackground(), 5);
    const reading = new GridAccessibilitySettings();
    // Two rows, three columns and no editing space: a save with the same numbers and reading
    // settings has no size to send.
    const grid = new Grid(5, 2, 3, 0, 0, [], reading, [], undefined, hasDesign ? design : undefined);
    // The promise rejects when a step fails, which the tests with errors rely on.
    const save = (isInherited: boolean, columns = 3, settings = new GridAccessibilitySettings()) =>
      firstValueFrom(service.onSaveClick(5, isInherited, grid, 2, columns, 0, 0, settings));
    return { steps, save, editor, saveGridDesign };
  }

  // The design goes last when the board has its own, but is removed first when it inherits. A
  // changed reading direction is sent with the size, so it logs 'size' even with three columns.
  it.each([
    ['a design alone', false, 3, undefined, ['design', 'show']],
    ['another size, then the design', false, 4, undefined, ['size', 'design', 'show']],
    ['that it inherits again, then another size', true, 4, undefined, ['no design', 'size', 'show']],
    ['how it is read out', true, 3, new GridAccessibilitySettings('ColumnByColumn'), ['no design', 'size', 'show']],
  ])('sends %s', async (_, isInherited, columns, reading, expected) => {
    const { steps, save } = setup();
    await save(isInherited, columns, reading);
    expect(steps).toEqual(expected);
  });

  it('gives a board without a design one only when it is new, or somebody has chosen it', async () => {
    const { steps, save, editor, saveGridDesign } = setup({ hasDesign: false });
    editor.lockConfig.set(false);
    editor.markAsClean();
    // Marks board 5 as just made. The id is compared as text, and a successful save removes the
    // mark.
    sessionStorage.setItem(SessionKeys.NewGridId, '5');
    await save(false, 4);
    // Taking the entries out with splice leaves the log empty for the next save.
    expect(steps.splice(0)).toEqual(['size', 'design', 'show']);
    // The loaded board still says three columns, so the size is sent again; with the mark gone and
    // nothing chosen, the design is not.
    await save(false, 4);
    expect(steps).toEqual(['size', 'show']);
    const white = editor.gridBackgroundEditor.solidBackground$.value;
    editor.gridBackgroundEditor.solidBackground$.next('#ff0000');
    steps.length = 0;
    // Takes the place of the logging step for one call, so the failed save adds 'size' but no
    // 'design'.
    saveGridDesign.mockReturnValueOnce(throwError(() => new Error('The answer was lost')));
    await expect(save(false, 4)).rejects.toThrow('lost');
    // The colour is back to what it was, yet the design must be sent: the failed save may have
    // stored the red one.
    editor.gridBackgroundEditor.solidBackground$.next(white);
    await save(false, 4);
    // The first 'size' comes from the failed save, the other three entries from the repeated one.
    expect(steps).toEqual(['size', 'size', 'design', 'show']);
  });

  it('shows the board only to those who are not on their way already', async () => {
    const { steps, save } = setup({ isLeaving: true });
    await save(false);
    // The save itself is complete; just the way back to the board is left out.
    expect(steps).toEqual(['design']);
  });

  it('stores a chosen picture first, and only once', async () => {
    const { editor, save, saveGridDesign } = setup();
    editor.gridBackgroundEditor.imageBackground.backgroundImage = new File(['x'], 'Wiese.png');
    await save(false);
    // The design is read after the upload has ended, so it already carries the new address.
    expect(saveGridDesign.mock.lastCall?.[0].gridBackground.imageConfig.url).toBe('http://core/files/pictures/new-file');
    // With the file gone from the editor, another save has nothing to upload.
    expect(editor.gridBackgroundEditor.imageBackground.backgroundImage).toBeUndefined();
  });

  it('ends with a picture that cannot be stored', async () => {
    const { editor, save, steps } = setup({ upload: () => throwError(() => new Error('full')) });
    editor.gridBackgroundEditor.imageBackground.backgroundImage = new File(['x'], 'Wiese.png');
    await expect(save(false, 4)).rejects.toThrow('full');
    // The upload is the first step and the steps run one after another, so its error keeps size
    // and design from being sent, although the fourth column would need it.
    expect(steps).toEqual([]);
  });
});
