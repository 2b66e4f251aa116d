import { Injectable, Injector, SecurityContext, inject, signal, untracked } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { EMPTY, type Observable, catchError, firstValueFrom, lastValueFrom, map, of, shareReplay, take, throwError } from 'rxjs';
import { ColorConfig } from '../../model/board/color-config';
import { GradientConfig, GridBackground, ImageConfig } from '../../model/board/grid-background';
import type { GridDesign } from '../../model/board/grid-design';
import { PanelColor } from '../../model/board/panel-color';
import { ScreenShape } from '../platform/browser/screen-shape';
import { SecureService } from '../platform/http/secure.service';
import { GridService } from './grid.service';

const white = '#ffffff';

/** So many background pictures are kept; most boards share that of a board above them. */
const KEPT_PICTURES = 5;

interface AppliedDesign {
  gridId: number;
  designGridId: number;
  colorConfig?: ColorConfig;
  gridBackground?: GridBackground;
}

/** The design of the board on screen: panel colours and background. Pages keep the background of the board they were opened from. */
@Injectable({ providedIn: 'root' })
export class GridBackgroundService {
  private readonly secureService = inject(SecureService);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly injector = inject(Injector);

  /** A signal, so that tiles follow a new design. */
  private readonly applied = signal<AppliedDesign>({ gridId: -1, designGridId: -1 });

  private readonly styleText = signal('');
  /** A style declaration for the screen's whole container. */
  readonly gridBackgroundString = this.styleText.asReadonly();

  /** Local addresses of background pictures by their URL, the one used last at the end. */
  private readonly safeUrls = new Map<string, Observable<string>>();

  /** The grid for which a design was applied last. */
  get gridId(): number {
    return this.applied().gridId;
  }

  /** The grid that owns the applied design; -1 when nobody does. */
  get designGridId(): number {
    return this.applied().designGridId;
  }

  get colorConfig(): ColorConfig | undefined {
    return this.applied().colorConfig;
  }

  get gridBackground(): GridBackground | undefined {
    return this.applied().gridBackground;
  }

  get isInheritedDesign(): boolean {
    return this.designGridId !== -1 && this.designGridId !== this.gridId;
  }

  createDefaultColorConfig(name = 'Neue Vorlage'): ColorConfig {
    return new ColorConfig([new PanelColor(white, white, white)], false, name, -1, false);
  }

  createDefaultGridBackground(): GridBackground {
    return new GridBackground(
      'solid',
      white,
      new GradientConfig('to bottom', [{ color: white, percentage: 100 }]),
      new ImageConfig('', 0, 'cover', 'top left'),
    );
  }

  /**
   * Resolves when the new background can be shown. While its picture loads, and when that fails, the last one stays.
   * With `vertical`, a background for upright screens is preferred.
   */
  async applyGridDesign(gridId: number, gridDesign?: GridDesign | null, vertical = false): Promise<void> {
    const applied: AppliedDesign = {
      gridId,
      designGridId: gridDesign?.gridId ?? -1,
      colorConfig: gridDesign?.colorConfig ?? this.createDefaultColorConfig(),
      gridBackground: (vertical && gridDesign?.verticalGridBackground) || gridDesign?.gridBackground || this.createDefaultGridBackground(),
    };
    this.applied.set(applied);
    const style = untracked(() => this.generateGridBackgroundString());

    const text = await lastValueFrom(style.pipe(catchError(() => EMPTY)), { defaultValue: undefined });
    // A slow picture must not come back over the board that was opened meanwhile.
    if (text !== undefined && untracked(this.applied) === applied) this.styleText.set(text);
  }

  /** For pages that people open without their board, as after a reload: their words may be legible on its background only. */
  async applyFirstDesign(gridId: number): Promise<void> {
    if (this.gridId !== -1) return;
    try {
      const { gridDesign } = await firstValueFrom(this.injector.get(GridService).getById(gridId));
      if (this.gridId === -1) await this.applyGridDesign(gridId, gridDesign, this.injector.get(ScreenShape).isPortrait());
    } catch {
      // Logged with the request. The page can be read without in most cases.
    }
  }

  /** The style declaration of the current background. */
  generateGridBackgroundString(): Observable<string> {
    const background = this.gridBackground;
    switch (background?.backgroundType) {
      case 'solid':
        return of(`background: ${background.solidColor}`);
      case 'linear':
      case 'radial':
        return of(`background: ${this.gradientStringBuilder(background.backgroundType, background.gradientConfig)}`);
      case 'image':
        return this.imageStyle(background);
      default:
        return EMPTY;
    }
  }

  gradientStringBuilder(type: string, { direction, colors }: GradientConfig): string {
    const name = { linear: 'linear-gradient(', radial: 'radial-gradient(' }[type] ?? '';
    return `${name}${direction}${colors.map(({ color, percentage }) => `,${color} ${percentage}%`).join('')})`;
  }

  /** Moves gradient stops that lie behind their successor to just before it. */
  validatePercentages(): void {
    const stops = this.gridBackground?.gradientConfig.colors ?? [];
    for (let i = stops.length - 1; i > 0; i--) {
      if (stops[i].percentage < stops[i - 1].percentage) stops[i - 1].percentage = stops[i].percentage - 1;
    }
  }

  /** Whether the picture itself is in the address, as it is until a chosen one has been uploaded. */
  isBase64PngData(url: string): boolean {
    return url.startsWith('data');
  }

  private imageStyle({ imageConfig, solidColor }: GridBackground): Observable<string> {
    const { url, opacity, position, state } = imageConfig;
    // The editor offers pictures before one is chosen.
    if (!url) return of(`background: ${solidColor}`);
    const veil = `rgba(255, 255, 255, ${opacity})`;
    return this.pictureAddress(url).pipe(
      map((address) => `background: linear-gradient(${veil}, ${veil}), url("${address}") no-repeat ${position} / ${state}, ${solidColor}`),
    );
  }

  private pictureAddress(url: string): Observable<string> {
    if (this.isBase64PngData(url)) return of(url.replaceAll('"', '%22'));
    const address = this.safeUrls.get(url) ?? this.loadPicture(url);
    this.safeUrls.delete(url);
    this.safeUrls.set(url, address);
    const [[oldestUrl, oldest]] = this.safeUrls;
    if (this.safeUrls.size > KEPT_PICTURES) {
      this.safeUrls.delete(oldestUrl);
      oldest.subscribe({ next: (unused) => URL.revokeObjectURL(unused), error: () => undefined });
    }
    return address;
  }

  private loadPicture(url: string): Observable<string> {
    return this.secureService.createSafeUrl(url).pipe(
      take(1),
      map((safeUrl) => this.sanitizer.sanitize(SecurityContext.URL, safeUrl) ?? ''),
      catchError((error: unknown) => {
        this.safeUrls.delete(url);
        return throwError(() => error);
      }),
      shareReplay(1),
    );
  }
}
