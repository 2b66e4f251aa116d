/*
 * Lists, creates and removes the rules about who may do what, and tells people the rules that
 * concern them. Stored rules hold only ids, so `answer` looks up the names each time a rule is
 * sent. Creating goes the other way and turns the numbers of a request into named ids.
 */
import type { FastifyInstance } from 'fastify';
import type { PolicyRuleAnswer, PolicyRuleRecord, PolicyRuleRequest } from '../../app/model/mappers/records/policy-rule.record';
import type { StoredPanel } from '../boards/boards';
import { fullName, type Person } from '../people/people';
import { rulesAbout } from '../people/rights';
import { recordRoutes } from '../store/record-routes';
import { Refusal } from '../store/refusal';
import type { Services } from '../server';

/** By the number that requests send. */
const targets = { 1: 'panelId', 2: 'calendarId', 3: 'surveyId' } as const;

/** Who is allowed or forbidden what: see `../people/rights.ts`. */
export function policyRoutes(core: FastifyInstance, { store }: Services): void {
  const rules = store.records<PolicyRuleRecord>('policy rules');
  const panels = store.records<StoredPanel>('panels');
  const people = store.records<Person>('people');
  const groups = store.records<{ id: string; name: string }>('groups');

  // Names are read afresh, so a renamed group shows its new name. When the person or group is
  // gone, its name is null and the rule is still sent.
  const answer = (rule: PolicyRuleRecord): PolicyRuleAnswer => {
    const { target, subject } = rule;
    const person = subject.userId ? people.get(subject.userId) : undefined;
    return {
      data: rule,
      meta: {
        panelName: target.panelId ? panels.get(target.panelId)?.name : undefined,
        userName: person ? fullName(person) : null,
        groupName: subject.groupId ? (groups.get(subject.groupId)?.name ?? null) : null,
      },
    };
  };

  core.get('/user/me/rules', async ({ asker }) => rulesAbout(asker, store).map(answer));

  const rule = {
    actions: 'array',
    approval: 'integer',
    inheritance: 'integer',
    targetType: 'integer',
    targetId: 'integer',
    subjectId: 'string',
    subjectType: 'integer',
  } as const;
  recordRoutes(core, '/policies/rules', rules, { answer })
    .list()
    .create(rule, ({ actions, approval, inheritance, targetType, targetId, subjectId, subjectType }: PolicyRuleRequest) => {
      // The number chooses the key: targetType 2 with targetId 7 is stored as a target with
      // calendarId 7. A number without an entry is refused.
      const target = targets[targetType];
      if (!target) throw new Refusal(400, 'Eine Regel braucht eine Taste, einen Kalender oder eine Umfrage.');
      // Zero means a person and any other number a group. Exactly one of the two ids is filled,
      // the other is null.
      const isUser = subjectType === 0;
      const subject = { userId: isUser ? subjectId : null, groupId: isUser ? null : subjectId };
      return { actions, approval, inheritance, target: { [target]: targetId }, subject };
    })
    .remove();
}
