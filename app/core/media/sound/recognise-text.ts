import { joinRecognisedLines } from './speech-text';

interface Rectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface CanvasRegion {
  getClientRect(): Rectangle;
}

export interface CanvasPicture {
  toDataURL(part: Rectangle & { pixelRatio: number }): string;
}

/** Reads German text from a part of a canvas. The engine is large and loaded on first use, from our own server. */
export async function recogniseText(region: CanvasRegion, canvas: CanvasPicture): Promise<string> {
  const { x, y, width, height } = region.getClientRect();
  const picture = canvas.toDataURL({ x, y, width, height, pixelRatio: 2 });
  const { default: tesseract } = await import('tesseract.js');
  const files = `${location.origin}/assets/lib/tesseract`;
  // An engine that doesn't get its language says so here alone: its promise stays open for ever.
  let fail: (reason: unknown) => void = () => undefined;
  const failure = new Promise<never>((_, reject) => (fail = reject));
  const engine = tesseract.createWorker('deu', undefined, {
    corePath: `${files}/core`,
    langPath: `${files}/lang`,
    workerPath: `${files}/worker.min.js`,
    errorHandler: (reason) => fail(new Error(String(reason))),
  });
  const worker = await Promise.race([engine, failure]);
  try {
    const { data } = await worker.recognize(picture);
    return joinRecognisedLines(data.text.split('\n'));
  } finally {
    await worker.terminate();
  }
}
