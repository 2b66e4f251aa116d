/** Where the caption of a checkbox stands. Single bits, sent as numbers. */
export enum Direction {
  North = 1,
  East = 2,
  South = 4,
  West = 8,
}
