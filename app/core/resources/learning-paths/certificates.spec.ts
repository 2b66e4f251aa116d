/*
 * Checks how protocols of several participants are grouped into certificates, and which dates and
 * courses each one gets.
 */
import 'dayjs/locale/de';
import dayjs from 'dayjs';
import type { TaskResult } from '../../../model/tasks/task-result';
import { userDetails } from '../../../model/users/user-details';
import { certificatesFor } from './certificates';

const erika = userDetails({ id: 'erika', firstName: 'Erika', lastName: 'Muster' });
const tom = userDetails({ id: 'tom', firstName: 'Tom', lastName: 'Krause' });
const log = (participantId: string, panelId: number, startedAt: Date, endedAt?: Date) =>
  ({ participantId, panelId, startedAt, endedAt }) as TaskResult;
const names = new Map([
  [1, 'Tee kochen'],
  [2, 'Abwaschen'],
]);

// The month's name comes from dayjs's global locale; without this line 'März' would be 'March'.
beforeAll(() => void dayjs.locale('de'));

it('makes one certificate for each participant, with all that he did and the days from the first to the last', () => {
  // Months count from 0, so 2 is March.
  const march = (day: number) => new Date(2025, 2, day, 12);
  // Erika's runs are out of order: sorted, panel 1 on the 3rd comes before panel 2 on the 5th and
  // 9th, and the repeated panel is named once. She comes first because the protocols begin with
  // her, though Tom leads the participants.
  const [first, second, ...others] = certificatesFor(
    [log('erika', 2, march(9), march(10)), log('tom', 1, march(4)), log('erika', 2, march(5)), log('erika', 1, march(3), march(3))],
    [tom, erika],
    names,
  );
  expect(others).toEqual([]);
  expect(first?.replicas.protocol).toEqual(['Tee kochen', 'Abwaschen']);
  expect(first?.replacements).toMatchObject({
    fullName: 'Erika Muster',
    from: '03.03.2025',
    fromD: '03',
    fromMf: 'März',
    to: '10.03.2025',
  });
  // Tom's only run has no end, so today stands in for it.
  expect(second?.replacements).toMatchObject({ lastName: 'Krause', to: dayjs().format('DD.MM.YYYY') });
});
