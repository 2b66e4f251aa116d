import { BehaviorSubject, type Observable, combineLatest, map } from 'rxjs';
import { type BackgroundType, type GradientColor, GradientConfig } from '../../../model/board/grid-background';
import { BackgroundOptionTables } from '../../../model/options/background-option-tables';
import { knownOption } from './known-option';

const { linearDirections, radialPositions } = BackgroundOptionTables;

/** The gradient behind a board's tiles while somebody edits it. */
export class GradientBackgroundEditor {
  /** Both are kept while people try the one and the other; only that of the present type is stored. */
  readonly linearGradient$ = new BehaviorSubject('');
  readonly radialGradient$ = new BehaviorSubject('');
  readonly gradientColors$ = new BehaviorSubject<readonly GradientColor[]>([]);
  readonly gradientConfig$: Observable<GradientConfig>;

  constructor(type$: Observable<BackgroundType>) {
    this.gradientConfig$ = combineLatest([type$, this.linearGradient$, this.radialGradient$, this.gradientColors$]).pipe(
      map(([type, linear, radial, colors]) => new GradientConfig(type === 'radial' ? radial : linear, [...colors])),
    );
  }

  init({ direction, colors }: GradientConfig): void {
    this.linearGradient$.next(knownOption(linearDirections, direction));
    this.radialGradient$.next(knownOption(radialPositions, direction));
    this.gradientColors$.next(colors);
  }
}
