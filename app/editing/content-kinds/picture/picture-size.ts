/** Percent of the window's width that the picture fills in its own size, in steps of 5. */
export function pictureSize(naturalWidth: number, windowWidth: number): number {
  return Math.min(100, Math.ceil(((naturalWidth / windowWidth) * 100) / 5) * 5);
}

export async function measurePictureSize(address: string): Promise<number> {
  const picture = new Image();
  picture.src = address;
  await picture.decode();
  return pictureSize(picture.naturalWidth, document.documentElement.clientWidth);
}
