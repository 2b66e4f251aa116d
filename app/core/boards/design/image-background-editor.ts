import { signal } from '@angular/core';
import { BehaviorSubject, type Observable, combineLatest, map } from 'rxjs';
import { ImageConfig } from '../../../model/board/grid-background';
import { BackgroundOptionTables } from '../../../model/options/background-option-tables';
import { knownOption } from './known-option';

const { imageSizes, imagePositions } = BackgroundOptionTables;

/** The picture behind a board's tiles while somebody edits it. */
export class ImageBackgroundEditor {
  /** Where the picture is stored or, until the board is saved, the picture itself. */
  readonly imageUrl$ = new BehaviorSubject('');
  /** Of the white that lies over the picture, 0 to 1. */
  readonly opacity$ = new BehaviorSubject(0);
  readonly state$ = new BehaviorSubject('');
  readonly position$ = new BehaviorSubject('');
  readonly imageConfig$: Observable<ImageConfig> = combineLatest([this.imageUrl$, this.opacity$, this.state$, this.position$]).pipe(
    map(([url, opacity, state, position]) => new ImageConfig(url, opacity, state, position)),
  );

  /** The file's name, for people. */
  readonly name = signal('');
  /** Chosen, but not uploaded yet. */
  backgroundImage?: File;

  init({ url, opacity, state, position }: ImageConfig): void {
    this.name.set('');
    this.backgroundImage = undefined;
    this.imageUrl$.next(url);
    this.opacity$.next(opacity);
    this.state$.next(knownOption(imageSizes, state));
    this.position$.next(knownOption(imagePositions, position));
  }

  noteUpload(url: string): void {
    this.backgroundImage = undefined;
    this.imageUrl$.next(url);
  }
}
