/*
 * Runs the unit editor against stubbed services and picks the same panel again, to check how the
 * children are matched with the parts that the panel has now. Known parts have to keep their id
 * and events, vanished ones drop out and new ones get fresh ids.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { OPEN_DIALOG } from '../../../core/dialogs/dialogs';
import { LearningPathBridge } from '../../../core/resources/learning-paths/learning-path-bridge';
import { LearningPathService } from '../../../core/resources/learning-paths/learning-path.service';
import { aUnit, anEvent } from '../../../testing/a-learning-path';
import type { EditedUnit } from '../path-changes';
import { LearningUnitEditorComponent } from './learning-unit-editor.component';

it('keeps the parts of a unit that its panel still has, with what they open', async () => {
  const dialog = { data: undefined, close: () => undefined, protect: () => undefined };
  const paths = { getLearningPaths: () => of([]), filterLearningPathsNotReferencingPath: () => ({ valid: [], invalid: 0 }) };
  TestBed.configureTestingModule({
    providers: [
      { provide: OPEN_DIALOG, useValue: dialog },
      { provide: LearningPathService, useValue: paths },
    ],
  });
  const child = (id: number, isFolder = false) => ({ id, name: `Taste ${id}`, isFolder, parent: 9 });
  // Answers the editor's request for a panel at once: two plain children, 20 and 21, and the
  // folder 22.
  TestBed.inject(LearningPathBridge).panelSelection.observe(() =>
    of({ id: 9, name: 'Küche', children: [child(20), child(21), child(22, true)] }),
  );
  const fixture = TestBed.createComponent(LearningUnitEditorComponent);
  const part = (id: number, referenceId: string) => aUnit(id, [anEvent(5)], { parent: 1, referenceType: 'subpanel', referenceId });
  fixture.componentRef.setInput('unit', aUnit(1, [], { referenceId: '9' }));
  // Part 2 points to 19, which the panel no longer has; part 3 points to 20, which it still has.
  fixture.componentRef.setInput('initialChildren', [part(2, '19'), part(3, '20')]);
  fixture.componentRef.setInput('pathId', 7);
  let edited: EditedUnit | undefined;
  fixture.componentInstance.close.subscribe((result) => (edited = result));
  fixture.autoDetectChanges();
  await fixture.whenStable();

  const press = async (label: string) => {
    const buttons = [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
    buttons.find(({ textContent }) => textContent.trim() === label)!.click();
    await fixture.whenStable();
  };
  // The button carries this label, and not the one for a first choice, because the unit already
  // refers to panel 9.
  await press('Taste ändern');
  await press('Speichern');
  expect(edited?.unit).toMatchObject({ id: 1, name: 'Küche', referenceId: '9', referenceType: 'panel' });
  // Unit 3 survives with its one event and takes over the new name. 21 and 22 were unknown, so
  // they get the new ids -1 and -2 and no events, and the folder becomes a subfolder.
  expect(edited?.children.map(({ id, name, referenceType, events }) => [id, name, referenceType, events.length])).toEqual([
    [3, 'Taste 20', 'subpanel', 1],
    [-1, 'Taste 21', 'subpanel', 0],
    [-2, 'Taste 22', 'subfolder', 0],
  ]);
  expect(edited?.children.map(({ parent }) => parent)).toEqual([1, 1, 1]);
});
