/*
 * Checks with a fake canvas how an encoded picture gets its name and type, which follow what the
 * browser really wrote.
 */
import { canvasToPictureFile } from './canvas-to-picture-file';

/** A drawing surface of a browser that can write the given types, and answers with PNG for others. */
function surface(...types: string[]) {
  const toBlob = (callback: BlobCallback, type = '') => {
    const written = types.includes(type) ? type : 'image/png';
    // Without types it gives null, as a canvas that can't be encoded does: the code tries once
    // more as PNG, then throws.
    callback(types.length ? new Blob(['x'], { type: written }) : null);
  };
  return { toBlob } as HTMLCanvasElement;
}

// Only the last ending is replaced, so 'Haus.1.jpeg' keeps its '.1'.
it.each([
  { canvas: surface('image/webp', 'image/png'), name: 'Haus.1.jpeg', expected: ['Haus.1.webp', 'image/webp'] },
  { canvas: surface('image/webp', 'image/png'), name: 'Haus', expected: ['Haus', 'image/webp'] },
  { canvas: surface('image/png'), name: 'Haus.jpeg', expected: ['Haus.png', 'image/png'] },
])('names the file after what it holds: $expected', async ({ canvas, name, expected }) => {
  const file = await canvasToPictureFile(canvas, name);
  expect([file.name, file.type]).toEqual(expected);
});

it('fails when nothing can be written', async () => {
  await expect(canvasToPictureFile(surface(), 'Haus.jpeg')).rejects.toThrow('Picture could not be created');
});
