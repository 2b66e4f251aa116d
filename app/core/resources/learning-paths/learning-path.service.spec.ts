/*
 * Checks two rules of LearningPathService against a faked core service: category names are looked
 * up at each read, and a unit whose reference changes gets a new id that the other units then
 * follow. The first test depends on the order of its reads, because what was read before decides
 * which requests go out. The second flushes no request, as renewUnits works on the two paths
 * alone.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { aLearningPath, aUnit, anEvent } from '../../../testing/a-learning-path';
import { fakeServices } from '../../../testing/core-service';
import { LearningPathBridge } from './learning-path-bridge';
import { LearningPathCategoryService } from './learning-path-category.service';
import { LearningPathService } from './learning-path.service';

it('names the categories of paths as they are called now', () => {
  const services = fakeServices();
  TestBed.inject(LearningPathBridge).availableCertificationTemplates.observe(() => of([]));
  const categories = TestBed.inject(LearningPathCategoryService);
  const names: string[] = [];
  const read = (name?: string) => {
    TestBed.inject(LearningPathService)
      .getLearningPaths()
      .subscribe(([path]) => names.push(path.categories[0].name));
    // A name is passed only where the category list is expected to be requested. The last read
    // passes none: were it to send a request, nothing would answer it and names would hold two
    // entries instead of three.
    if (name) services.expectOne('http://core/learningpath/learning-path-category').flush([{ data: { id: 1, name, description: '' } }]);
  };
  read('Küche');
  // Paths are answered just once and hold only the category id 1, so the second read can show the
  // new name only by looking it up again.
  services
    .expectOne('http://core/learningpath/learning-path')
    .flush([{ data: { id: 5, name: 'Kochen', categories: [1], units: [], actions: [] }, meta: {} }]);
  categories.updateCategory(1, { id: 1, name: 'Kochen', description: '', members: [], subCategories: [] }).subscribe();
  services.expectOne('http://core/learningpath/learning-path-category/1').flush(null);
  read('Kochen');
  read();
  expect(names).toEqual(['Küche', 'Kochen', 'Kochen']);
});

it('makes a new unit of one that stands for something else now', () => {
  fakeServices();
  const [opens, completes] = [anEvent(2), anEvent(0)];
  const before = aLearningPath([aUnit(1, [opens]), aUnit(2, [completes]), aUnit(3, [], { parent: 2, referenceType: 'subpanel' })]);
  // Only unit 2 gets another referenceId. Units 1 and 3 merely change their name, which must not
  // cost them their ids.
  const path = { ...before, units: before.units.map((unit) => (unit.id === 2 ? { ...unit, referenceId: '9' } : { ...unit, name: 'neu' })) };
  const { units } = TestBed.inject(LearningPathService).renewUnits(path, before);
  expect(units.map(({ id, parent, events: [event] }) => [id, parent, event?.targetId, event?.id])).toEqual([
    [1, undefined, -1, opens.id],
    [-1, undefined, undefined, -1],
    [3, -1, undefined, undefined],
  ]);
});
