/** Draws an element as it looks now, for the small picture of a task. */
export async function drawThumbnail(element: HTMLElement): Promise<File> {
  const { snapdom } = await import('@zumer/snapdom');
  const picture = await snapdom.toBlob(element, { type: 'png', dpr: 1, backgroundColor: '#ffffff', exclude: '[data-no-thumbnail]' });
  return new File([picture], 'thumbnail.png', { type: 'image/png', lastModified: Date.now() });
}
