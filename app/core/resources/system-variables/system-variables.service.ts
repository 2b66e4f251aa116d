/*
 * Reads and writes system-wide settings, each under its own name below one common path. The public
 * methods pick the name and the default, while a few private helpers do the transport as JSON,
 * plain text or file. A value that was never stored arrives as nothing rather than as an error,
 * and several getters turn that into 0, an empty text, undefined or a notice. No values are kept
 * here; the only shared state is the signal that text styles have changed, which has to be given
 * separately from storing them.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, Subject, forkJoin, from, map, of, switchMap } from 'rxjs';
import type { AudioContent } from '../../../model/contents/audio-content';
import { fromAudioContentDto } from '../../../model/mappers/audio-content.mapper';
import { fileReference } from '../../../model/mappers/file-reference';
import type { BoxedContentStyleRecord } from '../../../model/mappers/records/boxed-content.record';
import type { AudioContentRecord } from '../../../model/mappers/records/media.record';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { orNothing } from '../../platform/http/or-gone';

/** How well a task was answered. */
export type TestAnswerKind = 'Correct' | 'Partial' | 'Wrong';

/** Names of panels, or texts on pages. */
export type TextStyleTarget = 'panel' | 'page';

export interface DefaultFontStyle {
  color: string;
  family: string;
  /** 1 is the normal size; absent when none is set. */
  scale: number | undefined;
}

/** Settings that hold for the whole system. Times are seconds, and 0 means never. */
@Injectable({ providedIn: 'root' })
export class SystemVariablesService {
  private readonly coreHttpService = inject(CoreHttpService);
  /**
   * A plain Subject replays nothing: who subscribes after a change isn't told of it and has to
   * read the styles once on its own.
   */
  private readonly textStyleChanges = new Subject<void>();

  /** Whoever works with the default text styles reads them anew. */
  readonly textStyleChange$ = this.textStyleChanges.asObservable();

  /** Until new users are logged out. */
  getAutoLogout(): Observable<number> {
    // A time that was never stored counts as 0 and so as never; a stored 0 gives the same.
    return this.read<number | null>('autologout').pipe(map((seconds) => seconds ?? 0));
  }

  setAutoLogout(seconds: number): Observable<void> {
    return this.write('autologout', seconds);
  }

  /** Until the home board returns for new users. */
  getRootGridRedirectTimeOut(): Observable<number> {
    return this.read<number | null>('inactivity-timeout').pipe(map((seconds) => seconds ?? 0));
  }

  setRootGridRedirectTimeOut(seconds: number): Observable<void> {
    return this.write('inactivity-timeout', seconds);
  }

  getAudioForTestAnswer(kind: TestAnswerKind): Observable<AudioContent | undefined> {
    return this.read<AudioContentRecord | null>(`testaudio/${kind}`).pipe(map(fromAudioContentDto));
  }

  /** Stores the sound; a new file is uploaded first and then named in `content`. */
  putAudioForTestAnswer(kind: TestAnswerKind, content: AudioContent, file?: File): Observable<void> {
    // Without a file one value still has to be emitted, or the switchMap below would never run and
    // nothing would be written. If the upload fails, the write is skipped and `content` stays as
    // it was.
    const location$ = file ? this.coreHttpService.postFile('files/audios', file) : of('');
    return location$.pipe(
      switchMap((location) => {
        // Changes the caller's own object, so it names the new file as soon as the upload is
        // through, even if the write after it fails. A location ending in `files/audios/new` gives
        // `new`.
        if (location) content.file = fileReference(location);
        return this.write(`testaudio/${kind}`, content);
      }),
    );
  }

  deleteAudioForTestAnswer(kind: TestAnswerKind): Observable<void> {
    return this.coreHttpService.delete(pathOf(`testaudio/${kind}`)).pipe(mapToVoid());
  }

  /** @param whenMissing what it begins with for whoever writes it */
  getImprint(whenMissing = 'Es wurde noch kein Impressum hinterlegt'): Observable<string> {
    return this.readText('imprint', whenMissing);
  }

  getPrivacyNotice(whenMissing = 'Es wurden noch keine Datenschutzhinweise hinterlegt'): Observable<string> {
    return this.readText('privacy', whenMissing);
  }

  updateImprint(text: string): Observable<void> {
    return this.writeText('imprint', text);
  }

  updatePrivacy(text: string): Observable<void> {
    return this.writeText('privacy', text);
  }

  /**
   * Handed on as read; unlike the times above, no default is put in here.
   */
  getDefaultPanelSettingLogActivity(): Observable<boolean> {
    return this.read('panel-settings/log-activity');
  }

  setDefaultPanelSettingLogActivity(isOn: boolean): Observable<void> {
    return this.write('panel-settings/log-activity', isOn);
  }

  getDefaultPanelSettingShowEachResultImmediately(): Observable<boolean> {
    return this.read('panel-settings/show-each-result-immediately');
  }

  setDefaultPanelSettingShowEachResultImmediately(isOn: boolean): Observable<void> {
    return this.write('panel-settings/show-each-result-immediately', isOn);
  }

  getDefaultPanelSettingEnableTaskPictureZoom(): Observable<boolean> {
    return this.read('panel-settings/enable-task-picture-zoom');
  }

  setDefaultPanelSettingEnableTaskPictureZoom(isOn: boolean): Observable<void> {
    return this.write('panel-settings/enable-task-picture-zoom', isOn);
  }

  getDefaultPageInterval(): Observable<number> {
    return this.read('panel-settings/page-interval');
  }

  setDefaultPageInterval(seconds: number): Observable<void> {
    return this.write('panel-settings/page-interval', seconds);
  }

  getDefaultEnableFontSizeSlider(): Observable<boolean> {
    return this.read('panel-settings/enable-font-size-slider');
  }

  setDefaultEnableFontSizeSlider(isOn: boolean): Observable<void> {
    return this.write('panel-settings/enable-font-size-slider', isOn);
  }

  getDefaultEnableVolumeSlider(): Observable<boolean> {
    return this.read('panel-settings/enable-volume-slider');
  }

  setDefaultEnableVolumeSlider(isOn: boolean): Observable<void> {
    return this.write('panel-settings/enable-volume-slider', isOn);
  }

  getDefaultBoxedContentStyle(): Observable<BoxedContentStyleRecord> {
    return this.read('panel-settings/boxed-content-style');
  }

  setDefaultBoxedContentStyle(style: BoxedContentStyleRecord): Observable<void> {
    return this.write('panel-settings/boxed-content-style', style);
  }

  getDefaultFontColor(target: TextStyleTarget): Observable<string> {
    return this.readWord(`${target}-text-style/color`);
  }

  getDefaultFontFamily(target: TextStyleTarget): Observable<string> {
    return this.readWord(`${target}-text-style/font-family`);
  }

  getDefaultFontScale(target: TextStyleTarget): Observable<number | undefined> {
    // Stored as whole percent: 115 becomes 1.15. Both null and 0 become undefined, so a scale of 0
    // never reaches the display.
    return this.read<number | null>(`${target}-text-style/font-scale`).pipe(map((percent) => (percent ? percent / 100 : undefined)));
  }

  getDefaultFontStyle(target: TextStyleTarget): Observable<DefaultFontStyle> {
    // Asks for all three at once and emits a single time, when the last has completed. Values that
    // were never stored don't hold it up, but any other error fails the whole style.
    return forkJoin({
      color: this.getDefaultFontColor(target),
      family: this.getDefaultFontFamily(target),
      scale: this.getDefaultFontScale(target),
    });
  }

  updateDefaultFontColor(color: string, target: TextStyleTarget): Observable<void> {
    // Sent wrapped in an object, though reading gives back the bare word; the two directions
    // differ on purpose of the format, so `readWord` must not look for `value`.
    return this.write(`${target}-text-style/color`, { value: color });
  }

  updateDefaultFontFamily(family: string, target: TextStyleTarget): Observable<void> {
    return this.write(`${target}-text-style/font-family`, { value: family });
  }

  updateDefaultFontScale(scale: number, target: TextStyleTarget): Observable<void> {
    // Rounding is needed because 1.15 * 100 gives 114.99999999999999. Anything finer than a
    // percent is lost: 1.255 is sent as 125 and read back as 1.25.
    return this.write(`${target}-text-style/font-scale`, Math.round(scale * 100));
  }

  /**
   * The update methods don't call this. Call it after the writes have completed, since listeners
   * read anew at once and could otherwise still get the old values.
   */
  tellTextStyleChange(): void {
    this.textStyleChanges.next();
  }

  getJumpToLastActivePage(): Observable<boolean> {
    return this.read('jump-to-active-page');
  }

  setJumpToLastActivePage(isOn: boolean): Observable<void> {
    return this.write('jump-to-active-page', isOn);
  }

  getDynamicMode(): Observable<boolean> {
    // The capital letter is part of the address; getter and setter have to spell it alike.
    return this.read('dynamic-Mode');
  }

  setDynamicMode(isOn: boolean): Observable<void> {
    return this.write('dynamic-Mode', isOn);
  }

  private read<T>(name: string): Observable<T> {
    // The cast drops the "nothing" that `orNothing` may yield from the type. A getter that has to
    // tell a missing value apart names null in `T` and maps it, as the times and the font scale
    // do.
    return this.coreHttpService.get<T>(pathOf(name)).pipe(orNothing()) as Observable<T>;
  }

  private readWord(name: string): Observable<string> {
    // Fetched as text because a bare word such as `#000` is not valid JSON and would fail to
    // parse.
    return this.coreHttpService.getText(pathOf(name)).pipe(
      orNothing(),
      map((word) => word ?? ''),
    );
  }

  private write(name: string, value: unknown): Observable<void> {
    return this.coreHttpService.putData(pathOf(name), value).pipe(mapToVoid());
  }

  private readText(name: string, whenMissing: string): Observable<string> {
    // Fetched as a blob, whose `text()` decodes UTF-8 and returns a promise, hence `from`. A body
    // of size 0 is treated like a missing one, so a text that was stored empty comes back as
    // `whenMissing`.
    return this.coreHttpService.getBinary(pathOf(name)).pipe(
      orNothing(),
      switchMap((body) => (body?.size ? from(body.text()) : of(whenMissing))),
    );
  }

  private writeText(name: string, text: string): Observable<void> {
    // The text travels as an uploaded file, named after the setting: `privacy` becomes
    // `privacy.quill`. Building the File encodes the text as UTF-8, which is what `readText`
    // decodes.
    return this.coreHttpService.putFile(pathOf(name), new File([text], `${name}.quill`)).pipe(mapToVoid());
  }
}

/**
 * Relative on purpose: the HTTP service puts the address of the core in front.
 */
function pathOf(name: string): string {
  return `systemvariables/${name}`;
}
