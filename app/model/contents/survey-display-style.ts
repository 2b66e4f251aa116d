export enum SurveyDisplayStyle {
  Grid = 0,
  List = 1,
  Row = 2,
}

/** For selects; null stands for the survey's own style. */
export const SurveyDisplayStyleOptions: { label: string; value: SurveyDisplayStyle | null }[] = [
  { label: 'Standard', value: null },
  { label: 'Grid', value: SurveyDisplayStyle.Grid },
  { label: 'Spalte', value: SurveyDisplayStyle.List },
  { label: 'Zeile', value: SurveyDisplayStyle.Row },
];

/** For selects of flags that may be left to the default. */
export const TriStateOptions: { label: string; value: boolean | null }[] = [
  { label: 'Standard', value: null },
  { label: 'Ja', value: true },
  { label: 'Nein', value: false },
];
