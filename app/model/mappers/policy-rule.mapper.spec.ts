/*
 * Checks that policy rules survive the way from the answer to the model and back to the request,
 * and what happens to those that can't be read. Each case starts from the complete rule of `aRule`
 * and replaces the fields it is about. A single rule without a target fails, whereas a list drops
 * it and keeps the rest.
 */
import { TargetType } from '../users/policy-rule';
import { PolicyInheritanceTable } from '../users/policy-tables';
import { fromPolicyRuleDto, fromPolicyRuleDtos, toInheritanceValue, toPolicyRuleRequest } from './policy-rule.mapper';
import type { Incomplete } from './reading';
import type { PolicyRuleAnswer, PolicyRuleRecord } from './records/policy-rule.record';

/**
 * The given fields replace whole entries of `data` and are not merged: `{ target: { calendarId: 5
 * } }` leaves no `panelId` behind.
 */
function aRule(fields: Incomplete<PolicyRuleRecord> = {}): Incomplete<PolicyRuleAnswer> {
  return {
    data: {
      id: 1,
      actions: ['Update', 'Read'],
      approval: 0,
      inheritance: 1,
      target: { panelId: 12, calendarId: null, surveyId: null },
      subject: { userId: null, groupId: '4' },
      ...fields,
    },
    meta: { userName: '', groupName: 'Team' },
  };
}

describe('policy rules', () => {
  // The last column is the number in the request, written out so that a changed enum value fails
  // here.
  it.each([
    [{ panelId: 12, calendarId: null, surveyId: null }, 12, TargetType.Panel, 1],
    [{ calendarId: 5 }, 5, TargetType.Calendar, 2],
    [{ surveyId: 7 }, 7, TargetType.Survey, 3],
  ])('go back as they came, about %o', (target, targetId, targetType, wireType) => {
    const rule = fromPolicyRuleDto(aRule({ target }));
    expect(rule.target).toEqual({ targetId, targetType, panelName: '' });
    expect(rule.subject).toEqual({ userId: undefined, userName: '', groupId: '4', groupName: 'Team' });
    expect(toPolicyRuleRequest(rule)).toEqual({
      actions: ['Update', 'Read'],
      approval: 0,
      inheritance: 1,
      targetType: wireType,
      targetId,
      subjectId: '4',
      subjectType: 1,
    });
    expect(toInheritanceValue(rule.inheritanceType)).toBe(1);
  });

  it('arrive without the one that cannot be read, and without actions nobody knows', () => {
    // `report` tells each oddity once per loaded module, so the expectation below holds only while
    // no earlier case has logged the same texts.
    const log = vi.spyOn(console, 'warn').mockReturnValue();
    const unknownAction = aRule({ id: 3, actions: ['Read', 'Fly' as 'Read'] });
    const rules = fromPolicyRuleDtos([aRule({ target: {} }), unknownAction, null, aRule({ id: 4 })]);
    expect(rules.map(({ id, actions }) => [id, actions.map((action) => action.value)])).toEqual([
      [3, ['Read']],
      [4, ['Update', 'Read']],
    ]);
    expect(log).toHaveBeenCalled();
    log.mockRestore();
  });

  it('fail one by one without a target', () => {
    expect(() => fromPolicyRuleDto(aRule({ target: {} }))).toThrow('No Target Type parsable');
    // The copy has equal fields but is another object, and the lookup by `indexOf` compares
    // identity.
    expect(() => toInheritanceValue({ ...PolicyInheritanceTable[0] })).toThrow('Invalid Datum given for Inheritance Mapping');
  });
});
