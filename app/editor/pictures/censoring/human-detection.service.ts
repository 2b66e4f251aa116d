import { Injectable } from '@angular/core';
import type { Area } from '../../../core/media/pictures/crop-area';

/** What the detector computes with. Its own types leave this out. */
interface Engine {
  setWasmPaths(folder: string): void;
  setBackend(name: 'wasm'): Promise<boolean>;
}

/** Finds faces in pictures, on this machine. What it needs for that is large, and loaded on first use from our own server. */
@Injectable({ providedIn: 'root' })
export class HumanDetectionService {
  /** Boxes in fractions (0 to 1) of the picture's width and height. */
  async detectFaces(picture: HTMLImageElement): Promise<Area[]> {
    const { SsdMobilenetv1Options, detectAllFaces, nets, tf } = await import('@vladmandic/face-api');
    const detector = nets.ssdMobilenetv1;
    if (!detector.isLoaded) {
      const files = new URL('./assets/models/', document.baseURI).href;
      const engine = tf as unknown as Engine;
      // The graphics card would need half a minute for the first picture where it is only pretended.
      engine.setWasmPaths(files);
      await engine.setBackend('wasm');
      await detector.loadFromUri(files);
    }
    const faces = await detectAllFaces(picture, new SsdMobilenetv1Options({ maxResults: 100, minConfidence: 0.3 }));
    return faces.map(({ relativeBox: { x, y, width, height } }) => ({ x, y, width, height }));
  }
}
