/** What a participant answered to a task. `contentReferenceId` is the id of the `CompositionContent` that holds the task. */
export class MultipleChoiceGuess {
  constructor(
    readonly contentReferenceId: number,
    /** Places of the chosen answers. */
    readonly answers: number[],
  ) {}
}

export class OrderingGuess {
  constructor(
    readonly contentReferenceId: number,
    /** Ids of the entries in the order given; an empty text for a place that was left free. */
    readonly answers: (number | '')[],
  ) {}
}

export class CategoryAssignmentItemGuess {
  constructor(
    readonly id: number,
    readonly categoryIndex: number,
  ) {}
}

export class CategoryAssignmentGuess {
  constructor(
    readonly contentReferenceId: number,
    readonly items: CategoryAssignmentItemGuess[],
  ) {}
}

/** A touched point of the task's picture. */
export class GuessPosition {
  constructor(
    readonly posX: number,
    readonly posY: number,
  ) {}
}

export class SpotTheErrorsGuess {
  constructor(
    readonly contentReferenceId: number,
    readonly answers: GuessPosition[],
  ) {}
}

export class LabelAnswer {
  constructor(
    readonly labelId: number,
    readonly text: string,
  ) {}
}

export class LabelingGuess {
  constructor(
    readonly contentReferenceId: number,
    readonly answers: LabelAnswer[],
  ) {}
}

export class H5pTaskScore {
  constructor(
    readonly contentId: number,
    readonly contentReferenceId: number,
    readonly h5pContentId: string,
    readonly library: string,
    readonly score: number,
    readonly maxScore: number,
    readonly taskId: string,
  ) {}
}

export class H5pTaskGuess {
  constructor(
    readonly contentReferenceId: number,
    readonly answers: H5pTaskScore,
  ) {}
}
