/**
 * Encodes what is drawn as a file. Its name gets the ending of its type; a name without an ending stays as it is.
 * PNG stands in for WebP where the browser can't write that.
 */
export async function canvasToPictureFile(canvas: HTMLCanvasElement, fileName: string, asPng = false): Promise<File> {
  const extension = asPng ? 'png' : 'webp';
  const type = `image/${extension}`;
  const name = fileName.replace(/\.[^./]+$/, `.${extension}`);
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, 0.8));
  // Browsers answer with PNG when they don't know a type.
  if (blob?.type === type) return new File([blob], name, { type });
  if (asPng) throw new Error('Picture could not be created');
  return canvasToPictureFile(canvas, name, true);
}
