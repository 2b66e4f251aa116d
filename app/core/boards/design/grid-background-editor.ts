/*
 * Joins type, colour, gradient and image into one GridBackground, which is built anew when one of
 * them changes. init() spreads a stored background over these parts, and the constructor uses it
 * for the first filling.
 */
import { BehaviorSubject, type Observable, combineLatest, map } from 'rxjs';
import { type BackgroundType, GridBackground } from '../../../model/board/grid-background';
import { BackgroundOptionTables } from '../../../model/options/background-option-tables';
import { GradientBackgroundEditor } from './gradient-background-editor';
import { ImageBackgroundEditor } from './image-background-editor';
import { knownOption } from './known-option';

/** A board's background while somebody edits it. Each type keeps its settings while another one is tried. */
export class GridBackgroundEditor {
  readonly type$ = new BehaviorSubject<BackgroundType>('solid');
  readonly solidBackground$ = new BehaviorSubject('');
  /**
   * Needs type$ at once, so it has to stay below that field: initialisers run from top to bottom.
   */
  readonly gradientBackground = new GradientBackgroundEditor(this.type$);
  readonly imageBackground = new ImageBackgroundEditor();

  /**
   * A new type arrives here twice, directly and through the gradient. From 'linear' to 'radial',
   * the first value still carries the linear direction, the second the radial position.
   */
  readonly background$: Observable<GridBackground> = combineLatest([
    this.type$,
    this.solidBackground$,
    this.gradientBackground.gradientConfig$,
    this.imageBackground.imageConfig$,
  ]).pipe(map(([type, color, gradient, image]) => new GridBackground(type, color, gradient, image)));

  constructor(background: GridBackground) {
    this.init(background);
  }

  init({ backgroundType, solidColor, gradientConfig, imageConfig }: GridBackground): void {
    // A type that isn't in the table, such as 'video', becomes 'solid'.
    this.type$.next(knownOption(BackgroundOptionTables.types, backgroundType) as BackgroundType);
    this.solidBackground$.next(solidColor);
    this.gradientBackground.init(gradientConfig);
    this.imageBackground.init(imageConfig);
  }
}
