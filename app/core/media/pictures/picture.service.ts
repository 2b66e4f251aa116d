import { inject, Injectable } from '@angular/core';
import type Konva from 'konva';
import { defer, finalize, firstValueFrom, map, type Observable } from 'rxjs';
import type { Size } from '../../../model/size';
import { ImpossibleError } from '../../dialogs/toast/request-failure';
import { AppConfigService } from '../../platform/config/app-config.service';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { orNothing } from '../../platform/http/or-gone';
import { serviceUrl } from '../../platform/http/service-url';
import { canWriteWebP, canvasToPictureFile, withEnding } from './canvas-to-picture-file';
import { type Area, areaInPicture, frameOnPicture } from './crop-area';

/** What is read of a shape on the canvas. */
type Frame = Pick<Konva.Shape, 'getClientRect'>;
type PictureItem = Frame & Pick<Konva.Image, 'image' | 'scaleX' | 'scaleY'>;

/** A picture on the canvas and its own size. */
export interface CroppableSource extends Size {
  image: Konva.Image;
}

/** Pixels of the longer side: what the largest screens show. */
export const SCREEN_SIZE = 1920;
/** Enough for what is never shown large. */
const EMBLEM_SIZE = 800;

/**
 * Turns any picture into a file that can be uploaded. A source is an object URL, an absolute address or the identifier of
 * a stored picture. Mind that the operations release an object URL they were given, once they have succeeded.
 */
@Injectable({ providedIn: 'root' })
export class PictureService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly coreUrl = serviceUrl(inject(AppConfigService).getAppConfig().coreUrl);

  get apiImageBaseUrl(): string {
    return this.coreHttpService.PictureUrl;
  }

  /** The picture as any browser shows it. */
  async shownByAll(picture: File): Promise<File> {
    return /\.heic$/i.test(picture.name) ? this.loadPicture(picture, picture.name) : picture;
  }

  /** GIF and SVG pictures stay as they are (a GIF may be animated); all others are drawn anew. */
  async loadPicture(source: string | Blob, fileName: string): Promise<File> {
    const unchanged = /\.gif$/i.test(fileName) ? 'image/gif' : /\.svg$/i.test(fileName) ? 'image/svg+xml' : undefined;
    if (unchanged) return this.withUrl(source, (url) => fileAt(url, fileName, unchanged));
    if (!/\.heic$/i.test(fileName)) return this.withPicture(source, (picture) => this.drawn(picture, fileName));
    // Browsers can't show HEIC.
    const heic = await this.withUrl(source, (url) => fileAt(url, fileName, 'image/heic'));
    const webP = await firstValueFrom(this.toWebP(heic));
    return this.withPicture(webP, (picture) => this.drawn(picture, fileName));
  }

  /** For portraits and logos, which stand everywhere: nobody shall wait for a whole photo. */
  async loadEmblem(file: File): Promise<File> {
    const picture = await this.loadPicture(file, file.name);
    return /gif|svg/.test(picture.type) ? picture : this.clampImageSize(picture, picture.name, EMBLEM_SIZE);
  }

  clampImageSize(source: string | Blob, fileName: string, edge = SCREEN_SIZE): Promise<File> {
    return this.withPicture(source, (picture) => {
      const size = clamped(picture, edge);
      // Drawn once more it would only lose detail.
      const isReady = /\.webp$/i.test(fileName) && size.width === picture.naturalWidth;
      return isReady ? fileAt(picture.src, fileName, 'image/webp') : this.drawn(picture, fileName, size);
    });
  }

  turnPictureClockwise(source: string | Blob, fileName: string): Promise<File> {
    return this.turn(source, fileName, 1);
  }

  turnPictureCounterClockwise(source: string | Blob, fileName: string): Promise<File> {
    return this.turn(source, fileName, -1);
  }

  /** `assumedSize`: the size of the picture on which `area` was measured, when that wasn't its own. */
  cropPicture(source: string, fileName: string, area: Area, assumedSize?: Size): Observable<File> {
    let url: string | undefined;
    return defer(async () => {
      url = await this.getPictureUrl(source);
      const picture = await this.loadAndWait(new Image(), url);
      const size = { width: picture.naturalWidth, height: picture.naturalHeight };
      return cropped(picture, fileName, areaInPicture(area, size, assumedSize));
    }).pipe(finalize(() => url && URL.revokeObjectURL(url)));
  }

  /** For a picture that stands somewhere already: its address may be gone, or be used by others. */
  cropShownPicture(picture: HTMLImageElement, fileName: string, area: Area): Promise<File> {
    return cropped(picture, fileName, area);
  }

  cropPictureFile(file: File, area: Area, assumedSize?: Size): Observable<File> {
    return defer(() => this.cropPicture(URL.createObjectURL(file), file.name, area, assumedSize));
  }

  /** The part of a picture on the canvas that lies under the frame; nothing when they don't overlap. */
  async cropIntersectingArea(frame: Frame, picture: PictureItem, fileName: string): Promise<File | undefined> {
    const image = picture.image();
    const area = this.getIntersectionRect(frame, picture);
    if (!image || !area) return undefined;
    const [scaleX, scaleY] = [picture.scaleX(), picture.scaleY()];
    // As sharp as the picture is: the canvas may show it small.
    const own = { x: area.x / scaleX, y: area.y / scaleY, width: area.width / scaleX, height: area.height / scaleY };
    return cropped(image, fileName, own);
  }

  getIntersectionRect(frame: Frame, picture: Frame): Area | undefined {
    return frameOnPicture(frame.getClientRect(), picture.getClientRect());
  }

  createCroppableSource(name: string, picture: HTMLImageElement): Observable<string> {
    return defer(async () => URL.createObjectURL(await fileAt(picture.src, `${name}.avif`, 'image/avif')));
  }

  /** The picture as an item for the canvas, as large as the container. */
  loadCroppableSource(url: string, container: Element): Observable<CroppableSource> {
    return defer(async () => {
      const [{ default: konva }, image] = await Promise.all([import('konva'), this.loadAndWait(new Image(), url)]);
      const { width, height } = container.getBoundingClientRect();
      return {
        image: new konva.Image({ image, width, height }),
        width: image.naturalWidth,
        height: image.naturalHeight,
      };
    });
  }

  cleanupCroppableSource(url: string): void {
    URL.revokeObjectURL(url);
  }

  getImageSize(address: string): Observable<Size> {
    return defer(async () => {
      const { naturalWidth, naturalHeight } = await this.loadAndWait(new Image(), address);
      return { width: naturalWidth, height: naturalHeight };
    });
  }

  async getPictureUrl(source: string): Promise<string> {
    if (source.startsWith('blob')) return source;
    if (!source.startsWith('http')) return this.downloadPicture(`${this.apiImageBaseUrl}/${source}`, true);
    // Models hold stored pictures as whole addresses; the core service gives them only to a known user.
    return this.downloadPicture(source, source.startsWith(this.coreUrl));
  }

  /** The object URL belongs to the caller. */
  async downloadPicture(address: string, withCredentials = false): Promise<string> {
    const picture = withCredentials ? await firstValueFrom(this.fetchAuthorizedBlob(address)) : await fetchBlob(address);
    return URL.createObjectURL(picture);
  }

  loadAndWait(picture: HTMLImageElement, address: string): Promise<HTMLImageElement> {
    return new Promise((resolve, reject) => {
      picture.onload = () => resolve(picture);
      picture.onerror = () => reject();
      picture.crossOrigin = 'anonymous';
      picture.src = address;
    });
  }

  canvasToPictureFile(canvas: HTMLCanvasElement, fileName: string, asPng = false): Promise<File> {
    return canvasToPictureFile(canvas, fileName, asPng);
  }

  fetchAuthorizedBlob(address: string): Observable<Blob> {
    return this.coreHttpService.getBlobResponse(address);
  }

  toWebP(file: File): Observable<Blob> {
    return this.coreHttpService.postFileWithBlobResponse('convert/from/image/to/webp', file);
  }

  /** Identifier of the stored logo; empty when there is none. */
  getCustomLogoId(): Observable<string> {
    return this.coreHttpService.getText('systemvariables/custom-logo').pipe(
      orNothing(),
      map((id) => id ?? ''),
    );
  }

  private async drawn(picture: HTMLImageElement, fileName: string, size?: Size): Promise<File> {
    if (canWriteWebP()) return drawn(picture, fileName, size);
    // Large drawings take such browsers many seconds.
    const png = await drawn(picture, fileName, size ?? clamped(picture, SCREEN_SIZE));
    try {
      // Else everybody who sees a photo would load twelve times as much.
      return new File([await firstValueFrom(this.toWebP(png))], withEnding(png.name, 'webp'), { type: 'image/webp' });
    } catch {
      return png; // the HTTP layer has logged why
    }
  }

  /** After a failure the caller's own object URL lives on: the picture is still shown and can be tried again. */
  private async withUrl<T>(source: string | Blob, work: (url: string) => T | Promise<T>): Promise<T> {
    const url = source instanceof Blob ? URL.createObjectURL(source) : await this.getPictureUrl(source);
    try {
      const result = await work(url);
      URL.revokeObjectURL(url);
      return result;
    } catch (error) {
      if (url !== source) URL.revokeObjectURL(url);
      throw error;
    }
  }

  private turn(source: string | Blob, fileName: string, quarters: 1 | -1): Promise<File> {
    return this.withUrl(source, async (url) => {
      const { type } = await fetchBlob(url);
      if (type === 'image/gif') throw new ImpossibleError('Ein GIF lässt sich nicht drehen: Es stünde danach still.');
      return turned(await this.loadAndWait(new Image(), url), fileName, quarters);
    });
  }

  private withPicture<T>(source: string | Blob, work: (picture: HTMLImageElement) => T | Promise<T>): Promise<T> {
    return this.withUrl(source, async (url) => work(await this.loadAndWait(new Image(), url)));
  }
}

async function fetchBlob(address: string): Promise<Blob> {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`${address}: ${response.status} ${response.statusText}`);
  return response.blob();
}

async function fileAt(url: string, name: string, type: string): Promise<File> {
  return new File([await fetchBlob(url)], name, { type });
}

function createSurface(width: number, height: number) {
  const canvas = document.createElement('canvas');
  // Whole pixels; what was scaled to 1920 may be a hair below it.
  canvas.width = Math.trunc(width + 1e-6);
  canvas.height = Math.trunc(height + 1e-6);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('Picture could not be created');
  return { canvas, context };
}

/** With its proportions, and never larger than it is. */
function clamped({ naturalWidth: width, naturalHeight: height }: HTMLImageElement, edge: number): Size {
  const scale = Math.min(1, edge / width, edge / height);
  return { width: width * scale, height: height * scale };
}

function drawn(
  picture: HTMLImageElement,
  fileName: string,
  { width, height }: Size = { width: picture.naturalWidth, height: picture.naturalHeight },
): Promise<File> {
  const { canvas, context } = createSurface(width, height);
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvasToPictureFile(canvas, fileName);
}

function cropped(picture: CanvasImageSource, fileName: string, { x, y, width, height }: Area): Promise<File> {
  const { canvas, context } = createSurface(width, height);
  context.drawImage(picture, x, y, width, height, 0, 0, canvas.width, canvas.height);
  return canvasToPictureFile(canvas, fileName);
}

/** `quarters`: 1 turns to the right, -1 to the left. */
function turned(picture: HTMLImageElement, fileName: string, quarters: 1 | -1): Promise<File> {
  const { naturalWidth: width, naturalHeight: height } = picture;
  const { canvas, context } = createSurface(height, width);
  context.translate(height / 2, width / 2);
  context.rotate((quarters * Math.PI) / 2);
  context.drawImage(picture, -width / 2, -height / 2);
  return canvasToPictureFile(canvas, fileName);
}
