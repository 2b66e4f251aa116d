import { Injectable, inject, signal, untracked } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';
import type { BoxedContentStyle } from '../../../model/boxed-contents/boxed-content-style';
import { fromBoxedContentStyleDto } from '../../../model/mappers/boxed-content.mapper';
import type { BoxedContentStyleRecord } from '../../../model/mappers/records/boxed-content.record';
import { DefaultBoxedContentStyle } from '../../../model/options/default-boxed-content-style';
import { SystemVariablesService } from '../system-variables/system-variables.service';

/** Terminals run for weeks: they ask again now and then whether staff have changed the system's frame. */
const reloadAfter = 10 * 60 * 1000;

/** Finds the frame of a box on a picture: its own, else its panel's, else the system's. */
@Injectable({ providedIn: 'root' })
export class BoxedContentStyleResolver {
  private readonly systemVariablesService = inject(SystemVariablesService);
  private readonly systemDefault = signal(fromBoxedContentStyleDto(DefaultBoxedContentStyle));
  private reloadAt = 0;

  /** Answers at once. Templates and computed signals follow when the system's frame arrives or changes. */
  resolve(style: BoxedContentStyle | null | undefined, panelStyle: BoxedContentStyle | null | undefined): BoxedContentStyle {
    const known = style ?? panelStyle;
    if (known) return known;
    untracked(() => this.keepUpToDate());
    return this.systemDefault();
  }

  loadSystemDefault(): Observable<BoxedContentStyle> {
    return this.systemVariablesService.getDefaultBoxedContentStyle().pipe(
      map((record) => fromBoxedContentStyleDto(record ?? DefaultBoxedContentStyle)),
      tap((style) => this.systemDefault.set(style)),
    );
  }

  updateSystemDefault(style: BoxedContentStyleRecord): void {
    this.systemDefault.set(fromBoxedContentStyleDto(style));
  }

  private keepUpToDate(): void {
    if (Date.now() < this.reloadAt) return;
    this.reloadAt = Date.now() + reloadAfter;
    // Without an answer the frame known so far stays; the failed request is logged where it was sent.
    this.loadSystemDefault().subscribe({ error: () => undefined });
  }
}
