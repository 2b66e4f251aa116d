/** Whether a recorded change of a panel can be undone. */
export enum ActionReversibility {
  Reversable = 0,
  /** Never. */
  Irreversable = 1,
  /** Not in the panel's present state. */
  DisabledInCurrentState = 2,
}
