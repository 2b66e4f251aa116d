/*
 * Checks which media types are listed for which kinds: unknown names are left out, no kinds give
 * an empty text, and videos in a box lack AVI.
 */
import { AcceptAttributeFactory } from './accept-attribute-factory';

it('lists the media types of the known kinds, in the order given', () => {
  const factory = new AcceptAttributeFactory();
  expect(factory.generateAcceptAttribute('Pdf', 'toString', 'Html')).toBe('application/pdf,text/html');
  expect(factory.generateAcceptAttribute()).toBe('');
  const lacking = factory
    .generateAcceptAttribute('Video')
    .split(',')
    .filter((type) => !factory.generateAcceptAttribute('BoxedVideo').split(',').includes(type));
  expect(lacking).toEqual(['video/avi']);
});
