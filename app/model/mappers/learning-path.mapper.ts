/*
 * Turns the service's answer about a learning path into the model that the editor works on, and
 * the model back into a request. Reading goes from the units to the actions, which refer to units,
 * and finally joins the path with its categories. Ids, kinds and comparisons must be present and
 * known, or an error is thrown; descriptive texts and positions fall back to empty values.
 * Creating and updating share one writer and differ only in the ids of events.
 */
import { LearningConditionComparators, LearningConditionTypes } from '../learning-paths/learning-condition-types';
import {
  learningActionTypes,
  learningUnitEventTypes,
  learningUnitReferenceTypes,
  type GraphPosition,
  type LearningAction,
  type LearningPath,
  type LearningPathCategory,
  type LearningUnit,
  type LearningUnitEvent,
  type Named,
} from '../learning-paths/learning-path';
import { fromCreateInformationDto, fromEditInformationDto } from './meta.mapper';
import { type Incomplete, given, readAll } from './reading';
import type {
  LearningActionRecord,
  LearningPathAnswer,
  LearningPathRequest,
  LearningUnitEventRecord,
  LearningUnitRecord,
} from './records/learning-path.record';

/**
 * Fails for a kind of unit, event, action or condition that this version doesn't know. The editor writes the whole
 * path back: what was left out here would be gone there.
 * @param categories all known categories in one list
 * @param certificateTemplates all known templates, for their names
 */
export function fromLearningPathResponse(
  { data, meta }: Incomplete<LearningPathAnswer>,
  categories: LearningPathCategory[],
  certificateTemplates: Named[],
  deleted = false,
): LearningPath {
  const record = given(data, {}, 'learning path');
  // Units come first because a certificate action looks up its units in this list.
  const units = readAll(record.units, 'units of a learning path', fromUnitDto);
  const actions = readAll(record.actions, 'actions of a learning path', (action) => fromActionDto(action, units, certificateTemplates));
  // The completion point and the details of creation and last edit come from the meta, so no path
  // can be built without it.
  if (!meta) throw new Error('Meta is missing but required for this transformation');
  // The path takes this array while it is still empty, and the loop below fills it. It must stay
  // the same array: assigning a new one here would leave the path without categories.
  const ownCategories: LearningPathCategory[] = [];
  const path: LearningPath = {
    id: given(record.id, -1, 'id of a learning path'),
    name: given(record.name, '', 'name of a learning path'),
    description: record.description ?? '',
    categories: ownCategories,
    units,
    actions,
    completion: fromPositionDto(meta.completion),
    createInformation: fromCreateInformationDto(meta.createInformation),
    lastEditInformation: fromEditInformationDto(meta.lastEditInformation),
    deleted,
    displayPanelContentId: record.displayPanelContentId ?? undefined,
  };
  // Path and categories hold each other, so they can only be joined now.
  for (const id of record.categories ?? []) {
    // Ids without a known category are skipped: with 5 and 6 in the record and only 5 in the list,
    // the path gets category 5. An empty list therefore gives a path with no categories.
    const category = categories.find((candidate) => candidate.id === id);
    if (category) ownCategories.push(withMember(category, path));
  }
  return path;
}

function withMember(category: LearningPathCategory, path: LearningPath): LearningPathCategory {
  // Members are compared by id, not by object, so a path that was read before isn't added a second
  // time. In that case the category keeps the earlier object.
  const isMember = category.members.some((member) => member.id === path.id);
  // Returns a copy with a new member list, so the caller's categories stay unchanged.
  return { ...category, members: isMember ? category.members : [...category.members, path] };
}

function fromUnitDto(unit: Incomplete<LearningUnitRecord>): LearningUnit {
  // A unit without id or reference is an error, as other parts point to it or it points to
  // nothing. The reference always becomes text: 77 and '77' both give '77'.
  return {
    id: required(unit.id, 'Unit without id'),
    name: unit.name ?? '',
    events: readAll(unit.events, 'events of a learning unit', fromEventDto),
    referenceId: String(required(unit.referenceId, 'Unit without reference')),
    referenceType: known(learningUnitReferenceTypes, unit.referenceType),
    parent: unit.parent ?? undefined,
    meta: fromPositionDto(unit.displayPosition),
  };
}

function fromEventDto(event: Incomplete<LearningUnitEventRecord>): LearningUnitEvent {
  // Conditions hold the entries of the lists of types and comparators, not the bare texts. The
  // text 'gte' is looked up by its `value`, and 'ge' finds nothing and throws. A missing
  // percentage counts as 0.
  return {
    id: required(event.id, 'Event without id'),
    type: known(learningUnitEventTypes, event.type),
    targetId: event.targetId ?? undefined,
    conditions: readAll(event.conditions, 'conditions of a learning event', ({ conditionType, comparator, percentage }) => ({
      conditionType: required(
        LearningConditionTypes.all.find(({ value }) => value === conditionType),
        'Type does not exist',
      ),
      comparator: required(
        LearningConditionComparators.all.find(({ value }) => value === comparator),
        'Comparison does not exist',
      ),
      percentage: percentage ?? 0,
    })),
  };
}

function fromActionDto(action: Incomplete<LearningActionRecord>, units: LearningUnit[], templates: Named[]): LearningAction {
  // Which details an action gets depends on the data blocks present in the record, not on its
  // type. An absent block stays `undefined`, and `toActionRequest` then leaves it `undefined` too.
  const { certificateData, mailData, httpRequestData } = action;
  // The units of a certificate are filtered from those of the path, so they follow the path's
  // order and not that of `unitIds`. Ids without a unit drop out: 11 and 99 give just unit 11.
  // Only id and name are kept, not the whole unit.
  return {
    id: required(action.id, 'Action without id'),
    actionType: known(learningActionTypes, action.type),
    position: fromPositionDto(action.position),
    certificateAction: certificateData
      ? {
          certificate: findTemplate(templates, given(certificateData.templateId, 0, 'template of a certificate action')),
          mailAdresses: readTexts(certificateData.mailAdresses),
          units: units.filter((unit) => certificateData.unitIds?.includes(unit.id)).map(({ id, name }) => ({ id, name })),
        }
      : undefined,
    mailAction: mailData ? { mailAdresses: readTexts(mailData.mailAdresses) } : undefined,
    httpRequestAction: httpRequestData
      ? {
          url: httpRequestData.url ?? '',
          headers: readAll(httpRequestData.headers ?? [], 'headers of a request', ({ key, value }) => ({
            key: key ?? '',
            value: value ?? '',
          })),
          bodyTemplate: httpRequestData.bodyTemplate ?? '',
        }
      : undefined,
  };
}

function findTemplate(templates: Named[], id: number): Named {
  // Never fails for an unknown template. The id is kept with an empty name, and since a request
  // sends only the id, saving still refers to the same template.
  return { id, name: templates.find((template) => template.id === id)?.name ?? '' };
}

function readTexts(texts: (string | null)[] | null | undefined): string[] {
  return readAll(texts ?? [], 'addresses of an action', (text) => text);
}

function fromPositionDto(position: Incomplete<GraphPosition> | null | undefined): GraphPosition {
  // Each coordinate falls back by itself: a position with only x = 3 becomes 3, 0, and a missing
  // one becomes 0, 0.
  return { x: position?.x ?? 0, y: position?.y ?? 0 };
}

function known<Value extends string>(values: readonly Value[], value: string | null | undefined): Value {
  // Returning the entry found in the list, not the input, gives the result its narrow type without
  // a cast.
  return required(
    values.find((candidate) => candidate === value),
    'Type not mapped',
  );
}

function required<T>(value: T | null | undefined, message: string): T {
  // Only null and `undefined` count as missing. An id of 0 or an empty text passes.
  if (value === null || value === undefined) throw new Error(message);
  return value;
}

/** New events get their ids from the service. */
export function toCreateLearningPathRequest(path: LearningPath): LearningPathRequest {
  return toRequest(path, () => undefined);
}

export function toUpdateLearningPathRequest(path: LearningPath): LearningPathRequest {
  // Events that already exist keep their ids; this is the only difference from the request for a
  // new path.
  return toRequest(path, (event) => event.id);
}

/**
 * The path's own id isn't in the request. Categories are sent as ids alone, which also cuts the
 * circle between path and category that JSON couldn't write.
 */
function toRequest(path: LearningPath, eventId: (event: LearningUnitEvent) => number | undefined): LearningPathRequest {
  return {
    name: path.name,
    description: path.description,
    actions: path.actions.map(toActionRequest),
    categories: path.categories.map((category) => category.id),
    completion: toPosition(path.completion),
    units: path.units.map((unit) => ({
      id: unit.id,
      name: unit.name,
      displayMeta: toPosition(unit.meta),
      referenceId: unit.referenceId,
      referenceType: unit.referenceType,
      events: unit.events.map((event) => ({
        id: eventId(event),
        eventType: event.type,
        targetId: event.targetId,
        conditions: event.conditions.map(({ comparator, conditionType, percentage }) => ({
          comparator: comparator.value,
          conditionType: conditionType.value,
          percentage,
        })),
      })),
      parent: unit.parent,
    })),
  };
}

function toActionRequest(action: LearningAction): LearningPathRequest['actions'][number] {
  const { certificateAction, mailAction, httpRequestAction } = action;
  // Names that reading added for display are dropped again: a certificate goes back as the id of
  // its template and the ids of its units. The ids are called `units` here but `unitIds` in an
  // answer.
  return {
    id: action.id,
    position: toPosition(action.position),
    type: action.actionType,
    certificateData: certificateAction && {
      mailAdresses: certificateAction.mailAdresses,
      units: certificateAction.units.map((unit) => unit.id),
      templateId: certificateAction.certificate.id,
    },
    httpRequestData: httpRequestAction && {
      bodyTemplate: httpRequestAction.bodyTemplate,
      headers: httpRequestAction.headers.map(({ key, value }) => ({ key, value })),
      url: httpRequestAction.url,
    },
    mailData: mailAction && { mailAdresses: mailAction.mailAdresses },
  };
}

/**
 * Copies the two coordinates, so the request shares no position object with the model and carries
 * no extra fields.
 */
function toPosition({ x, y }: GraphPosition): GraphPosition {
  return { x, y };
}
