/**
 * A survey's id and name only, without its questions or answers.
 */
export class SurveyReference {
  constructor(
    readonly surveyId: number,
    readonly name: string,
  ) {}
}
