import type { CreateInformation } from '../board/create-information';
import type { EditInformation } from '../board/edit-information';
import {
  type LearningConditionComparator,
  LearningConditionComparators,
  type LearningConditionType,
  LearningConditionTypes,
} from './learning-condition-types';

/** Place of a node in the drawn graph. */
export interface GraphPosition {
  readonly x: number;
  readonly y: number;
}

/**
 * A graph that staff build and participants walk through: units lead on to units, actions and the completion.
 * All its records are values: a change is a new path that shares what stayed the same.
 */
export interface LearningPath {
  /** -1: not stored yet. */
  readonly id: number;
  readonly name: string;
  readonly description: string;
  readonly categories: LearningPathCategory[];
  readonly units: LearningUnit[];
  readonly actions: LearningAction[];
  /** Place of the completion node. */
  readonly completion: GraphPosition;
  /** Absent while the path isn't stored. */
  readonly createInformation?: CreateInformation;
  readonly lastEditInformation?: EditInformation;
  /** Lies in the recycle bin. */
  readonly deleted: boolean;
  /** Picture, text and sound that show the path as a tile; absent: the standard ones. */
  readonly displayPanelContentId?: number;
}

/**
 * "panel": a panel with pages; "subpanel": a panel on the board below such a panel;
 * "subfolder": a panel that only leads to a board.
 */
export const learningUnitReferenceTypes = ['panel', 'subpanel', 'learningpath', 'subfolder'] as const;
export type LearningUnitReferenceType = (typeof learningUnitReferenceTypes)[number];

export interface LearningUnit {
  /** Negative: made in the editor, not stored yet. */
  readonly id: number;
  readonly name: string;
  /** Edges that leave this unit. */
  readonly events: LearningUnitEvent[];
  /** Id of the panel or learning path, as text. */
  readonly referenceId: string;
  readonly referenceType: LearningUnitReferenceType;
  /** Unit that contains this one. */
  readonly parent?: number;
  /** Place of the unit's node. */
  readonly meta: GraphPosition;
}

export const learningUnitEventTypes = ['unit-unlock', 'trigger-action', 'completion'] as const;
export type LearningUnitEventType = (typeof learningUnitEventTypes)[number];

export interface LearningUnitEvent {
  /** Negative: not stored yet. */
  readonly id: number;
  readonly type: LearningUnitEventType;
  /** All must hold. */
  readonly conditions: LearningCondition[];
  /** The unlocked unit or the triggered action; the completion has none. */
  readonly targetId?: number;
}

export interface LearningCondition {
  readonly conditionType: LearningConditionType;
  readonly comparator: LearningConditionComparator;
  /** A percentage, a number of days or of attempts, as the type says. */
  readonly percentage: number;
}

export const learningActionTypes = ['create-certificate', 'send-mail', 'http-request'] as const;
export type LearningActionType = (typeof learningActionTypes)[number];

export interface LearningAction {
  /** Negative: not stored yet. */
  readonly id: number;
  readonly actionType: LearningActionType;
  readonly position: GraphPosition;
  readonly certificateAction?: CertificateAction;
  readonly mailAction?: { readonly mailAdresses: string[] };
  readonly httpRequestAction?: HttpRequestAction;
}

export interface Named {
  readonly id: number;
  readonly name: string;
}

export interface CertificateAction {
  readonly certificate: Named;
  /** Recipients. */
  readonly mailAdresses: string[];
  /** Units whose results go into the certificate. */
  readonly units: Named[];
}

export interface HttpRequestAction {
  readonly url: string;
  readonly headers: { readonly key: string; readonly value: string }[];
  readonly bodyTemplate: string;
}

export interface LearningPathCategory {
  readonly id: number;
  readonly name: string;
  readonly description: string;
  readonly members: LearningPath[];
  readonly parentCategory?: LearningPathCategory;
  readonly subCategories: LearningPathCategory[];
}

/** Until somebody gives it a name. */
export const NEW_PATH_NAME = 'Neuer Lernpfad';

/** What the editor starts from. */
export function createNewLearningPath(): LearningPath {
  return {
    id: -1,
    name: NEW_PATH_NAME,
    description: '',
    categories: [],
    units: [],
    actions: [],
    completion: { x: 1550, y: 200 },
    deleted: false,
  };
}

/** What a new condition asks, until somebody changes it. */
export function createCondition(conditionType: LearningConditionType = LearningConditionTypes.default): LearningCondition {
  return { conditionType, comparator: LearningConditionComparators.default, percentage: 100 };
}

/** How much is asked for; the condition's picture or name says of what. */
export function conditionText({ conditionType, comparator, percentage }: LearningCondition): string {
  return `${comparator.description} ${percentage}${conditionType.conditionValueSuffix}`;
}

/** Id of the completion node in the drawn graph. */
export const completionGraphId = 'end';

export function unitGraphId(unit: Pick<LearningUnit, 'id'>): string {
  return String(unit.id);
}

/** Ids of units and actions overlap, hence the letter. */
export function actionGraphId(action: Pick<LearningAction, 'id'>): string {
  return `A${action.id}`;
}

export function findUnitByGraphId(path: LearningPath, graphId: string): LearningUnit | undefined {
  return path.units.find((unit) => unitGraphId(unit) === graphId);
}

export function findActionByGraphId(path: LearningPath, graphId: string): LearningAction | undefined {
  return path.actions.find((action) => actionGraphId(action) === graphId);
}
