import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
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
    if (name) services.expectOne('http://core/learningpath/learning-path-category').flush([{ data: { id: 1, name, description: '' } }]);
  };
  read('Küche');
  services
    .expectOne('http://core/learningpath/learning-path')
    .flush([{ data: { id: 5, name: 'Kochen', categories: [1], units: [], actions: [] }, meta: {} }]);
  categories.updateCategory(1, { id: 1, name: 'Kochen', description: '', members: [], subCategories: [] }).subscribe();
  services.expectOne('http://core/learningpath/learning-path-category/1').flush(null);
  read('Kochen');
  read();
  expect(names).toEqual(['Küche', 'Kochen', 'Kochen']);
});
