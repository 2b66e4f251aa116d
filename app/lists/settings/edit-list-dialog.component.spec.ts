/*
 * Checks in one pass through the real dialog that saving merges the user's change into the newest
 * stored list. The description is typed here, the name was changed elsewhere, and the groups never
 * load.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { OPEN_DIALOG } from '../../core/dialogs/dialogs';
import type { CollectionList } from '../../model/lists/collection-list';
import { fakeServices } from '../../testing/core-service';
import { EditListDialogComponent } from './edit-list-dialog.component';

it('leaves a list in its groups when these have not come, and keeps what others have changed meanwhile', async () => {
  const list: CollectionList = { id: 3, name: 'Chor', description: '', enabled: true, logOutAllowed: true, groupIds: [4], entries: [] };
  // The empty signal stands for groups that have not come: the dialog has no option for group 4,
  // yet must send it.
  const dialog = { data: { list, groups: signal([]) }, close: vi.fn(), protect: vi.fn() };
  const services = fakeServices([provideRouter([]), { provide: OPEN_DIALOG, useValue: dialog }]);
  const fixture = TestBed.createComponent(EditListDialogComponent);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const description = element.querySelector<HTMLInputElement>('#list-description')!;
  description.value = 'Montags';
  // Setting `value` from code fires no event, so the form would not notice the text without this.
  description.dispatchEvent(new Event('input'));
  const buttons = [...element.querySelectorAll('button')];
  buttons.find(({ textContent }) => textContent.trim() === 'Speichern')!.click();
  // Saving first reads the list again. The form still says 'Chor', but the user never touched the
  // name, so the write that follows must carry 'Frauenchor'.
  services.expectOne('http://core/dadez-list/lists/3').flush({ ...list, name: 'Frauenchor' });
  expect(services.expectOne('http://core/dadez-list/lists/3').request.body).toMatchObject({
    name: 'Frauenchor',
    description: 'Montags',
    groupIds: [4],
  });
});
