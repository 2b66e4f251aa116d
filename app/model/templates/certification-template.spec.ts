/*
 * A single test that renames a template and compares its `changed` flag before and after.
 */
import { emptyCreateInformation } from '../board/create-information';
import { emptyEditInformation } from '../board/edit-information';
import { CertificationTemplate } from './certification-template';

it('knows whether it was renamed', () => {
  const template = new CertificationTemplate(1, 'Urkunde', 'guid', emptyCreateInformation(), emptyEditInformation());
  expect(template.changed).toBe(false);
  template.name = 'Zeugnis';
  expect(template.name).toBe('Zeugnis');
  expect(template.changed).toBe(true);
});
