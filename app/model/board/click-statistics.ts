export class ClickStatistics {
  constructor(
    /** Clicks on the panel itself. */
    readonly clickCountSelf: number,
    readonly clickCountTotal: number,
    /** Clicks that came through panels linked to this one, by their names. */
    readonly clickCountViaLink: { name: string; clicks: number }[],
  ) {}
}
