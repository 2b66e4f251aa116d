import { fields } from '../store/schema';

/** A content as the H5P service keeps it. */
export interface Exercise {
  id: string;
  title: string;
  /** Name and version, such as "Dadez.Choice 1.0". */
  library: string;
  params: object;
}

export const exercisesShape = {
  type: 'array',
  items: fields({ id: 'string', title: 'string', library: 'string', params: 'object' }),
};

/** One for each right answer. */
export function pointsOf({ params }: Exercise): number {
  const { questions, answers = [] } = params as { questions?: Exercise[]; answers?: { correct?: boolean }[] };
  if (questions) return questions.reduce((sum, question) => sum + pointsOf(question), 0);
  return answers.filter(({ correct }) => correct).length;
}
