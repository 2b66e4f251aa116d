/*
 * Sends data to a test backend, reads it back through the app's services and mappers, and compares
 * the two; then it mostly saves what was read and reads once more, so that a field lost on the way
 * back shows as well. Requests go through ask, which takes new services each time, and save, which
 * puts a body as it is. Where the backend gives out numbers, written removes them from both sides
 * before they are compared, and references between parts are checked on their own. The tests share
 * one backend and change its example world, so they run on what earlier ones left.
 */
import { servicesOf } from './testing/app-services'; // before all that belongs to the application
import type { Type } from '@angular/core';
import { firstValueFrom, forkJoin, type Observable } from 'rxjs';
import { describe, expect, it } from 'vitest';
import { GridService } from '../app/core/boards/grid.service';
import { PanelService } from '../app/core/boards/panel.service';
import { CalendarService } from '../app/core/resources/calendars/calendar.service';
import { CoreHttpService } from '../app/core/platform/http/core-http.service';
import { LearningPathService } from '../app/core/resources/learning-paths/learning-path.service';
import { ModelMapperService } from '../app/core/resources/mappers/model-mapper.service';
import { PolicyService } from '../app/core/session/rights/policy.service';
import { UserKind } from '../app/core/resources/people/user-kind';
import { UserManagementService } from '../app/core/resources/people/user-management.service';
import { GridAccessibilitySettings } from '../app/model/board/grid-accessibility-settings';
import { GradientConfig, GridBackground, ImageConfig } from '../app/model/board/grid-background';
import { GridDesign } from '../app/model/board/grid-design';
import type { PanelSettings } from '../app/model/board/panel-settings';
import { SurveyDisplayStyle } from '../app/model/contents/survey-display-style';
import { type LearningPath, createNewLearningPath } from '../app/model/learning-paths/learning-path';
import { LearningConditionComparators, LearningConditionTypes } from '../app/model/learning-paths/learning-condition-types';
import { toContentDescriptorRequest } from '../app/model/mappers/content-descriptor.mapper';
import { toGridSettingsRequest } from '../app/model/mappers/grid.mapper';
import { toPanelLinkRequest } from '../app/model/mappers/panel.mapper';
import { toPolicyRuleRequest } from '../app/model/mappers/policy-rule.mapper';
import { fromQuestionContentRequest } from '../app/model/mappers/question-content.mapper';
import type { PolicyRuleRequest } from '../app/model/mappers/records/policy-rule.record';
import type { SurveyResponse } from '../app/model/mappers/records/survey.record';
import { toSurveyRequest } from '../app/model/mappers/survey.mapper';
import { DefaultBoxedContentStyle } from '../app/model/options/default-boxed-content-style';
import type { Survey } from '../app/model/surveys/survey';
import { type StoredUserFields, userDetails } from '../app/model/users/user-details';
import { logIn } from './testing/person';
import { startTestBackend } from './testing/test-backend';
import { contentSamples, samplePage } from './testing/content-samples';
import { personId } from './world/people';

const backend = await startTestBackend();
const anna = await logIn(backend, 'Anna Berg');

/** Asks a service that has read nothing yet. */
async function ask<Service, Answer>(service: Type<Service>, request: (service: Service) => Observable<Answer>): Promise<Answer> {
  // With services that live longer, an answer kept in memory could pass for one from the backend.
  // A request that completes without an answer rejects here.
  return firstValueFrom(request((await servicesOf(backend, anna)).get(service)));
}
/**
 * Bypasses the services that have a method for this, so a test can send the exact request it wants
 * to find again.
 */
const save = (path: string, body: unknown) => ask(CoreHttpService, (http) => http.putData(path, body));

/** Without what the service decides itself: numbers of new parts and what refers to them, and who changed something when. */
function written(value: unknown): unknown {
  // These keys are dropped at every depth, so the x and y in a learning unit's meta go as well.
  const decided = ['id', 'nextQuestion', 'parent', 'meta', 'createInformation', 'lastEditInformation'];
  // Text under these keys stays, as it was not given out as a number: { id: 7, name: 'a' } becomes
  // { name: 'a' }, but { id: 'g' } is kept. Going through JSON also drops undefined fields and
  // turns class instances into plain objects, so that models and requests can be compared.
  return JSON.parse(
    JSON.stringify(value, (key, field: unknown) => (decided.includes(key) && typeof field !== 'string' ? undefined : field)),
  );
}

/** No field is left out, and none has the value that it would have without being saved. */
const settings: PanelSettings = {
  isAutomaticName: false,
  inheritPageContent: true,
  isAutomaticTransitionAudio: false,
  logActivity: true,
  randomPageOrder: true,
  showSingleRandomPage: true,
  showEachResultImmediately: true,
  boxedContentStyle: { ...DefaultBoxedContentStyle, borderRadius: 7 },
  backgroundAudio: 3,
  enableFontSizeSlider: true,
  enableVolumeSlider: true,
  enableBackgroundAudioLoop: false,
  enableTaskPictureZoom: true,
  pageInterval: 20,
  disableRootGridRedirectTimeOut: true,
  backgroundColor: { normal: '#11111111', hover: '#22222222', down: '#33333333' } as PanelSettings['backgroundColor'],
  boxedContentAutoplay: true,
  newPanelMarkingTime: 5,
};

describe('nothing is lost between reading and saving', () => {
  it('pages and tiles with every kind of content', async () => {
    // One page for each kind of content, numbered from 1, so a new sample is covered without a
    // change here.
    const pages = Object.values(contentSamples).map((sample, index) => samplePage(sample, index + 1));
    let request = pages;
    // The first round sends the samples, the second what the mapper made of the answer. Both are
    // compared with the samples, so a loss that needs two passes to show is found too.
    for (const _ of ['as staff wrote them', 'as they were read']) {
      await save('panels/1/pagecontent', request);
      await save('panels/1/panelcontent', request);
      // The service gives one request for each id, and forkJoin waits for them all; with one id
      // there is one result to take out.
      const [read] = await ask(PanelService, (service) => forkJoin(service.getPageContentsForIds([1])));
      const panel = await ask(PanelService, (service) => service.getById(1));
      // Pages and panel got the same contents over different addresses, and both ways of reading
      // have to agree on them.
      expect(written(panel.panelContentDescriptors)).toEqual(written(read?.pageContents));
      // If nothing was read, the empty list fails the comparison that follows.
      request = read?.pageContents.map(toContentDescriptorRequest) ?? [];
      expect(written(request)).toEqual(written(pages));
    }
  });

  it('panels', async () => {
    // The settings and the link are written separately and checked together, so neither write may
    // undo the other.
    await ask(PanelService, (service) => service.updateSettings(1, settings));
    await save('panels/1/linkedpanel', toPanelLinkRequest(2, false));
    const panel = await ask(PanelService, (service) => service.getById(1));
    expect(panel).toMatchObject({ linkedPanelId: 2, settings });
    // Saving the settings just as they were read must leave them unchanged, including what the
    // mapper may have filled in.
    await ask(PanelService, (service) => service.updateSettings(1, panel.settings));
    expect((await ask(PanelService, (service) => service.getById(1))).settings).toEqual(panel.settings);
  });

  it('boards and their designs', async () => {
    const accessibility = new GridAccessibilitySettings('ColumnByColumn', true, true);
    // Four different numbers, so that rows, columns and their editing counterparts can't be
    // swapped unnoticed.
    await save('grids/1', toGridSettingsRequest(4, 5, 6, 7, accessibility));
    const gradient = new GradientConfig('to right', [{ color: '#112233', percentage: 25 }]);
    const picture = new ImageConfig(`${backend.address}/core/files/pictures/abc`, 0.5, 'contain', 'top');
    // The colours come from the design that the board already has; the backgrounds are what gets
    // replaced.
    const { gridDesign } = await ask(GridService, (service) => service.getById(1));
    if (!gridDesign) throw new Error('The home board has no design');
    // Both backgrounds carry a gradient and a picture, although their type names one of them. The
    // part that is not in use has to survive saving too.
    const wide = new GridBackground('image', '#ffeedd', gradient, picture);
    const tall = new GridBackground('linear', '#ddeeff', gradient, picture);
    const design = new GridDesign(gridDesign.colorConfig, wide, 1, tall);
    await ask(GridService, (service) => service.saveGridDesign(design));
    const board = await ask(GridService, (service) => service.getById(1));
    // Read after the design was saved, so this also shows that saving the design left the size and
    // the accessibility settings alone.
    expect(board).toMatchObject({ rows: 4, columns: 5, editingRows: 6, editingColumns: 7, gridAccessibilitySettings: accessibility });
    expect(board.gridDesign).toEqual(design);
  });

  it('surveys', async () => {
    const example = contentSamples.OpenEndedQuestionTaskContent.openEndedQuestionTaskContent?.questions[0]?.question;
    if (!example) throw new Error('There is no example question');
    // The sample has the form of a request, while the survey below is built in the form the app
    // works with.
    const content = fromQuestionContentRequest(example);
    const question = { content, position: { x: 1, y: 2 }, displayStyle: SurveyDisplayStyle.Row, canSelectMultipleAnswers: true };
    // New parts have negative numbers until they are stored, and nextQuestion -2 points to the
    // second question by such a number. That question has null for its display style and multiple
    // choice, and null must not come back as a default.
    const survey: Survey = {
      id: -1,
      name: 'Essen',
      displayStyle: SurveyDisplayStyle.List,
      canAnswerMultipleTimes: true,
      canEditOldAnswers: true,
      canSelectMultipleAnswers: true,
      waitingTime: 60,
      questions: [
        { ...question, id: -1, answerOptions: [{ id: -1, content, isFreeText: true, nextQuestion: -2 }] },
        { ...question, id: -2, answerOptions: [], displayStyle: null, canSelectMultipleAnswers: null },
      ],
      answers: [],
    };
    const { data } = await ask(CoreHttpService, (http) => http.postData<SurveyResponse>('surveys', toSurveyRequest(survey)));
    // Fetches and maps by hand, with a mapper from new services as well.
    const read = async () => {
      const response = await ask(CoreHttpService, (http) => http.get<SurveyResponse>(`surveys/${data.id}`));
      return (await servicesOf(backend, anna)).get(ModelMapperService).fromSurveyResponse(response);
    };
    const stored = await read();
    const [first, second] = stored.questions;
    // The backend has to replace -2 by the number it gave the second question. This needs its own
    // check, because written drops nextQuestion when it is a number.
    expect(first?.answerOptions[0]?.nextQuestion).toBe(second?.id);
    expect(written(toSurveyRequest(stored))).toEqual(written(toSurveyRequest(survey)));
    await save(`surveys/${data.id}`, toSurveyRequest(stored));
    // Compared without written, so the second save has to keep the numbers of questions and
    // answers. What may differ is meta, which tells who changed the survey and when.
    expect({ ...(await read()), meta: stored.meta }).toEqual(stored);
  });

  it('rules', async () => {
    const rule = { actions: ['Read', 'UpdateSettings'], approval: 0, inheritance: 2, subjectType: 0, subjectId: personId(3) };
    // The same target number for three types of target, so the type alone tells these rules apart.
    const rules = [1, 2, 3].map((targetType) => ({ ...rule, targetType, targetId: 5 }) as PolicyRuleRequest);
    // One after the other, because the check below relies on their order.
    for (const request of rules) await ask(PolicyService, (service) => service.postRule(request));
    // The example world may have rules of its own, so the last three are taken. Mapping them back
    // to requests leaves what was sent.
    expect((await ask(PolicyService, (service) => service.getAllRules())).slice(-3).map(toPolicyRuleRequest)).toEqual(rules);
  });

  it.each([
    ['users', UserKind.User],
    ['participants', UserKind.Student],
  ])('%s', async (_, kind) => {
    // The kind is part of the username because both runs create a person in the same store.
    const fields: StoredUserFields = {
      enabled: true,
      username: `eva-${kind}`,
      firstName: 'Eva',
      lastName: 'Wolf',
      eMail: 'eva@example.org',
      timeOut: 30,
      rootGridRedirectTimeOut: 40,
      rootGridId: 2,
      acousticFeedback: false,
      ttsSpeed: 1.2,
      ttsVoice: 'de-DE-KatjaNeural',
      jumpToActivePage: true,
      enableDynamicMode: true,
      picturePath: 'abc',
      externalId: 'e1',
      studentTemplateId: 1,
      assignedStudentIds: [], // given when there is somebody to give them to
      assignedGroupIds: [],
    };
    // Fills in the fields that are not listed, and those have to come back unchanged too.
    const person = userDetails(fields);
    const { id } = await ask(UserManagementService, (service) =>
      service.create({ ...person, password: 'geheim-123', isPasswordTemporary: false }, kind),
    );
    // Looks the person up in the list of his kind, so somebody stored under the other kind would
    // be missing.
    const read = async () => (await ask(UserManagementService, (service) => service.getAll(kind))).find((each) => each.id === id);
    const stored = await read();
    if (!stored) throw new Error('The new person is missing');
    // The name of the template was not sent: it has to be added to the answer for template 1.
    expect(stored).toMatchObject({ ...person, id, studentTemplateName: expect.any(String) });
    // Each value differs from the one given at creation, with booleans turned round, so a field
    // that the update ignores keeps its old value and fails the check.
    const changes: StoredUserFields = {
      enabled: false,
      username: `ada-${kind}`,
      firstName: 'Ada',
      lastName: 'Berg',
      eMail: 'ada@example.org',
      timeOut: 50,
      rootGridRedirectTimeOut: 60,
      rootGridId: 4,
      acousticFeedback: true,
      ttsSpeed: 0.8,
      ttsVoice: 'de-DE-ConradNeural',
      jumpToActivePage: false,
      enableDynamicMode: false,
      picturePath: 'def',
      externalId: 'e2',
      studentTemplateId: 2,
      assignedStudentIds: [personId(101)],
      assignedGroupIds: ['g'],
    };
    // The changes come last in the spread, or the stored values would win over them.
    await ask(UserManagementService, (service) => service.update(id, { ...stored, ...changes }, kind));
    expect(await read()).toMatchObject(changes);
  });

  it('calendars', async () => {
    const { id: calendarId } = await ask(CalendarService, (service) => service.createCalendar('Küche'));
    // Weekday 1 and panel 2, as the check after the update shows; renaming the calendar must not
    // lose this panel.
    await ask(CalendarService, (service) => service.createCalendarDayPanel(1, 2, calendarId));
    await ask(CalendarService, (service) => service.updateCalendar(calendarId, 'Garten', false));
    expect(await ask(CalendarService, (service) => service.getCalendarById(calendarId))).toMatchObject({
      name: 'Garten',
      showTimeInPanelText: false,
      dayPanels: [{ dayOfWeek: 1, panelId: 2, panel: { id: 2 } }],
    });

    const times = { startTime: '2030-05-06T08:00:00.000Z', endTime: '2030-05-06T09:30:00.000Z', calendarId };
    // 6 May 2030 is a Monday, and the one digit set in daysOfWeek stands for it, so the series
    // already occurs on its first day. It has no end.
    const series = {
      ...times,
      title: 'Gießen',
      frequency: 'weekly' as const,
      interval: 1,
      startDate: '2030-05-06T00:00:00.000Z',
      endDate: null,
      daysOfWeek: '0100000',
      weekOfMonth: null,
      panelId: 3,
    };
    await ask(CalendarService, (service) => service.createCalendarEvent({ ...times, title: 'Ernten', date: series.startDate, panelId: 2 }));
    await ask(CalendarService, (service) => service.createCalendarRecurrenceRule(series));
    // Months count from 0 in Date, so 4 is May. The span runs from midnight to 23:00 local time on
    // that one day, which leaves one occurrence of the weekly series.
    const read = () =>
      ask(CalendarService, (service) => service.getCalendarsEvents(calendarId, new Date(2030, 4, 6), new Date(2030, 4, 6, 23)));
    const events = await read();
    // Times come back without milliseconds and without the Z, so 08:00:00.000Z is expected as
    // 08:00:00.
    const answered = { startTime: '2030-05-06T08:00:00', endTime: '2030-05-06T09:30:00', calendarId };
    // The list has to have exactly these two, the single event before the one from the series.
    expect(events).toMatchObject([
      { ...answered, title: 'Ernten', panel: { id: 2 } },
      { ...answered, title: 'Gießen', recurrenceRule: { ...series, ...answered, startDate: '2030-05-06T00:00:00' } },
    ]);
    const [harvest, watering] = events;
    const { recurrenceRuleId, recurrenceRule: rule } = watering ?? {};
    // Also tells the compiler that the parts are there for the updates below.
    if (!harvest || !recurrenceRuleId || !rule) throw new Error('The events are missing');
    await ask(CalendarService, (service) => service.updateCalendarEvent(harvest.id, harvest));
    // A series without an end may be read with endDate absent, while the update is given null for
    // it, as at creation.
    const unchanged = { ...rule, endDate: rule.endDate ?? null };
    await ask(CalendarService, (service) => service.updateCalendarRecurrenceRule(recurrenceRuleId, unchanged));
    // Saving both as they were read changes one thing: the single event now says that it is not
    // deleted.
    expect(written(await read())).toEqual(written(events.map((event) => (event === harvest ? { ...event, deleted: false } : event))));
  });

  it('learning paths', async () => {
    // One condition for each type there is, so a new type is tried without a change here.
    const conditions = LearningConditionTypes.all.map((conditionType) => ({
      conditionType,
      comparator: LearningConditionComparators.all[0]!,
      percentage: 40,
    }));
    const unit = { name: 'Rühren', referenceId: '1', meta: { x: 3, y: 4 } };
    const position = { x: 5, y: 6 };
    const mailAdresses = ['a@example.org'];
    // The parts refer to each other by their temporary negative numbers: the second unit has the
    // first as its parent, and the certificate names the first unit. The three actions differ in
    // type, each with its own details.
    const path: LearningPath = {
      ...createNewLearningPath(),
      description: 'Suppe',
      units: [
        { ...unit, id: -1, referenceType: 'panel', events: [{ id: -1, type: 'completion', conditions }] },
        { ...unit, id: -2, referenceType: 'subfolder', events: [], parent: -1 },
      ],
      actions: [
        {
          id: -1,
          actionType: 'create-certificate',
          position,
          certificateAction: { certificate: { id: 4, name: 'Urkunde' }, units: [{ id: -1, name: unit.name }], mailAdresses },
        },
        { id: -2, actionType: 'send-mail', position, mailAction: { mailAdresses } },
        {
          id: -3,
          actionType: 'http-request',
          position,
          httpRequestAction: { url: 'https://example.org', headers: [{ key: 'a', value: 'b' }], bodyTemplate: '{}' },
        },
      ],
    };
    const stored = await ask(LearningPathService, (service) => service.createLearningPath(path));
    // The parent -1 has to become the number that the first unit was given. As written drops it,
    // the comparison below would not notice a wrong one.
    expect(stored.units[1]?.parent).toBe(stored.units[0]?.id);
    expect(written(stored)).toEqual(written(path));
    await ask(LearningPathService, (service) => service.updateLearningpath(stored));
    // The last argument lists the certificate that the first action uses, with the same number and
    // name.
    const read = await ask(LearningPathService, (service) => service.getLearningPathById(stored.id, [], [{ id: 4, name: 'Urkunde' }]));
    // Compared with all numbers, so the update has to keep units and actions instead of making new
    // ones. The time and author of the last edit are taken from before, as saving changes them.
    expect({ ...read, lastEditInformation: stored.lastEditInformation }).toEqual(stored);
  });
});
