/*
 * Fetches a stored HTML document by its path and shows it in one of three ways: as a clip of the
 * video platform, as the page of another site, or as a blob in a sandboxed frame. The path drives
 * everything: each new one leads to a request, the parsed result lands in the `document` signal,
 * and `clip` and `clipDetails` are derived from its frame address. The template tries the clip
 * first, then the frame address, and falls back to the blob. The blob's address lives as long as
 * the subscription that made it, so a new path or the end of the component releases it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { SafeResourceUrl } from '@angular/platform-browser';
import { Observable, catchError, from, of, switchMap } from 'rxjs';
import { withProgress } from '../../audio/news-page';
import { YtService } from '../../audio/yt.service';
import { BrowserDetectionService } from '../../core/platform/browser/browser-detection.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { SecureService } from '../../core/platform/http/secure.service';
import { YouTubeContent } from '../../model/contents/you-tube-content';
import { YouTubeDisplayComponent } from '../boxes/you-tube-display.component';
import { LimitedWindowsDirective, linkScript } from './limited-windows.directive';
import { loadedFrame } from './loaded-frame';
import { type StoredDocument, readDocument } from './stored-document';
import { WebPageFrameComponent } from './web-page-frame.component';

export interface LoadedDocument {
  iframe: HTMLIFrameElement;
  /**
   * The document's text as `readDocument` returned it, without what is added for the frame.
   */
  text: string;
}

/** Shown in the document's place. */
export interface LoadedClip {
  iframe: HTMLIFrameElement;
  content: YouTubeContent;
}

/**
 * `address` points to the blob and holds until `whileShown` is unsubscribed.
 */
interface ShownDocument extends StoredDocument {
  address: SafeResourceUrl;
}

/**
 * An HTML document that staff have stored, such as the embed code of another site. Anybody may have written its scripts:
 * they run in a frame of no origin, from where they reach neither the user's token nor the application.
 */
@Component({
  selector: 'frontend-stored-document-frame',
  imports: [LimitedWindowsDirective, WebPageFrameComponent, YouTubeDisplayComponent],
  template: `
    @if (document(); as document) {
      @if (clip(); as clip) {
        <!-- The platform refuses players in frames of no origin. -->
        <frontend-yt-display
          [content]="clip"
          [details]="clipDetails()"
          [isOnTile]="!isScrollable()"
          [style]="document.size"
          (loaded)="loaded.emit($event)"
          (togglePlayback)="togglePlayback.emit()"
        />
      } @else if (document.frameAddress; as address) {
        <!-- Maps and players of other sites stay blank in frames of no origin, too. -->
        <frontend-web-page-frame [url]="address" [style]="document.size" (loaded)="loaded.emit(undefined)" />
      } @else {
        <iframe
          limitedWindows
          title="Inhalt"
          sandbox="allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox allow-presentation"
          allow="autoplay; encrypted-media; fullscreen"
          [attr.scrolling]="isScrollable() ? 'yes' : 'no'"
          [style]="document.size"
          [src]="document.address"
          (load)="onLoad($event, document.text)"
        ></iframe>
      }
    } @else if (document() === null) {
      <p class="state">Der Inhalt konnte nicht geladen werden.</p>
    }
  `,
  styleUrls: ['./frame.css', './stored-document-frame.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StoredDocumentFrameComponent {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly secureService = inject(SecureService);
  private readonly ytService = inject(YtService);
  private readonly isFirefox = inject(BrowserDetectionService).isFirefox();

  /** Whole address of the document. */
  readonly filePath = input.required<string>();
  /**
   * When false, a clip is also told that it is on a tile.
   */
  readonly isScrollable = input(true);
  /** Absent where the page of another site is shown in the document's place. */
  readonly loaded = output<LoadedDocument | LoadedClip | undefined>();
  /** Somebody touched a clip that has no controls of its own. */
  readonly togglePlayback = output<void>();

  /**
   * `undefined` until the first answer, `null` after a failure; the template shows its error
   * message for `null` alone. `catchError` sits inside `switchMap`, so one failed document doesn't
   * end the stream and the next path is still loaded.
   */
  protected readonly document = toSignal(
    toObservable(this.filePath).pipe(
      // The HTTP layer has logged the failure.
      switchMap((filePath) => this.show(filePath).pipe(catchError(() => of(null)))),
    ),
  );
  /**
   * `undefined` both without a frame address and with one that isn't the platform's.
   */
  protected readonly clip = computed(() => this.clipAt(this.document()?.frameAddress));
  /** What an embed code says besides: the part of a clip, or the list that it stands for. */
  protected readonly clipDetails = computed(() => {
    const address = this.document()?.frameAddress;
    // `new URL` throws on an address that can't be parsed, such as a relative one.
    if (!address || !URL.canParse(address)) return '';
    const { searchParams } = new URL(address);
    // The order is that of this array, not of the address: `?list=a&start=30` becomes
    // `&start=30&list=a`. Other parameters are dropped.
    const names = ['start', 'end', 'list', 'listType', 'channel'].filter((name) => searchParams.has(name));
    // `get` returns the decoded value, so it must be encoded again; otherwise an `&` inside it
    // would begin another parameter. The filter above guarantees that it isn't null.
    return names.map((name) => `&${name}=${encodeURIComponent(searchParams.get(name)!)}`).join('');
  });

  protected onLoad(event: Event, text: string): void {
    const iframe = loadedFrame(event);
    // The load of a frame that has no address yet is passed over, so listeners don't get an empty
    // page.
    if (iframe) this.loaded.emit({ iframe, text });
  }

  /**
   * A failure in fetching, reading or parsing ends up as `null` in `document`. The last step stays
   * open, which keeps the blob's address alive.
   */
  private show(filePath: string): Observable<ShownDocument> {
    return this.coreHttpService.getBlobResponse(filePath).pipe(
      switchMap((file) => from(file.text())),
      switchMap((text) => this.whileShown(readDocument(text))),
    );
  }

  private whileShown(document: StoredDocument): Observable<ShownDocument> {
    // Deliberately never completes: completing would run the teardown and release the address
    // while the frame still needs it.
    return new Observable((subscriber) => {
      // In Firefox `LimitedWindowsDirective` keeps the frame's windows within its limits, so the
      // added script reports clicked links to it and the application opens them.
      const file = new Blob([withProgress(document.text), this.isFirefox ? linkScript : ''], { type: 'text/html;charset=utf-8' });
      const address = this.secureService.createSafeResourceUrlForBlob(file);
      subscriber.next({ ...document, address });
      return () => this.secureService.release(address);
    });
  }

  /** The platform's clip that the address shows. */
  private clipAt(address: string | undefined): YouTubeContent | undefined {
    // An absent or empty address has no id and ends at the next line.
    const videoId = address && this.ytService.getYTVideoId(address);
    if (!videoId || !URL.canParse(address)) return undefined;
    const { host, searchParams } = new URL(address);
    // An id alone isn't enough: the host must equal that of an address the service generates,
    // either the ordinary or the private one. `find` returns the flag itself, so `false` is a hit
    // and just `undefined` means that neither matched.
    const isPrivate = [false, true].find((isPrivate) => host === new URL(this.ytService.generateSrc(videoId, true, isPrivate)).host);
    if (isPrivate === undefined) return undefined;
    // An absent parameter counts as off, while `controls` below is on unless it is `0`. So
    // `?autoplay=1&controls=0` gives true for `autoplay`, false for `mute` and false for
    // `controls`.
    const isOn = (name: string) => searchParams.get(name) === '1';
    return new YouTubeContent(
      videoId,
      isPrivate,
      isOn('autoplay'),
      isOn('mute'),
      searchParams.get('controls') !== '0',
      isOn('cc_load_policy'),
      searchParams.get('cc_lang_pref') ?? undefined,
    );
  }
}
