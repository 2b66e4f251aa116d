/**
 * Encodes what is drawn as a file. Its name gets the ending of its type; a name without an ending stays as it is.
 * PNG stands in for WebP where the browser can't write that.
 */
export async function canvasToPictureFile(canvas: HTMLCanvasElement, fileName: string, asPng = false): Promise<File> {
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, asPng ? 'image/png' : 'image/webp', 0.8));
  if (!blob && asPng) throw new Error('Picture could not be created');
  if (!blob) return canvasToPictureFile(canvas, fileName, true);
  const { type } = blob; // browsers answer with PNG when they don't know a type
  return new File([blob], withEnding(fileName, type.replace('image/', '')), { type });
}

export function withEnding(fileName: string, ending: string): string {
  return fileName.replace(/\.[^./]+$/, `.${ending}`);
}

let isAble: boolean | undefined;

/** Safari can't. */
export function canWriteWebP(): boolean {
  return (isAble ??= !!document.createElement('canvas').toDataURL('image/webp')?.startsWith('data:image/webp'));
}
