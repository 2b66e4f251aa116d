/*
 * Checks which device comes first: the saved one, else the one with the id `default`, else the
 * first. The others keep their order.
 */
import { preferredFirst } from './capture-devices';

it.each([
  ['the saved device', 'b', ['a', 'default', 'b'], ['b', 'a', 'default']],
  ['the system’s choice when the saved one has gone', 'x', ['a', 'default'], ['default', 'a']],
  ['the first when nothing else is known', null, ['a', 'b'], ['a', 'b']],
])('begins with %s', (_name, savedId, ids, expected) => {
  const devices = ids.map((deviceId) => ({ deviceId }));
  expect(preferredFirst(devices, savedId).map(({ deviceId }) => deviceId)).toEqual(expected);
});
