/*
 * Carries a learning path as a graph of units and actions tied together by ids: a unit names its
 * parent, an event its target, a certificate its units. Answers and requests hold the same graph
 * under partly different names, so it is mapped field by field between them. The position of the
 * completion lies in the answer's meta but at the top level of the request.
 */
import type { LearningConditionComparator, LearningConditionName } from '../../learning-paths/learning-condition-types';
import type {
  GraphPosition,
  HttpRequestAction,
  LearningActionType,
  LearningUnitEventType,
  LearningUnitReferenceType,
} from '../../learning-paths/learning-path';
import type { MetaRecord, WrappedRecord } from './meta.record';

export interface LearningConditionRecord {
  conditionType: LearningConditionName;
  /**
   * The comparator's `value` alone, not the comparator object.
   */
  comparator: LearningConditionComparator['value'];
  percentage: number;
}

export interface LearningUnitEventRecord {
  id: number;
  type: LearningUnitEventType;
  targetId?: number | null;
  conditions: LearningConditionRecord[];
}

export interface LearningUnitRecord {
  id: number;
  name: string;
  referenceId: string;
  referenceType: LearningUnitReferenceType;
  /**
   * Null for a unit without a parent; the request leaves the property out instead.
   */
  parent: number | null;
  displayPosition: GraphPosition;
  events: LearningUnitEventRecord[];
}

export interface LearningActionRecord {
  id: number;
  type: LearningActionType;
  position: GraphPosition;
  /**
   * `unitIds` is called `units` in the request.
   */
  certificateData?: { templateId: number; unitIds: number[]; mailAdresses: string[] } | null;
  mailData?: { mailAdresses: string[] } | null;
  httpRequestData?: HttpRequestAction | null;
}

export interface LearningPathRecord {
  id: number;
  name: string;
  description: string;
  /** Ids. */
  categories: number[];
  units: LearningUnitRecord[];
  actions: LearningActionRecord[];
  displayPanelContentId?: number | null;
}

/**
 * As `meta` may be null or absent, the completion's position can be missing although the path
 * itself is there.
 */
export type LearningPathAnswer = WrappedRecord<LearningPathRecord, MetaRecord & { completion: GraphPosition }>;

/**
 * Names differ from the answer's. New units and actions have negative ids; a target, parent or certificate unit
 * with a negative id is the one of that id in the same request.
 */
export interface LearningPathRequest {
  name: string;
  description: string;
  categories: number[];
  completion: GraphPosition;
  units: {
    /**
     * New units need distinct negative ids: if one is -1 and another, -2, has `parent` -1, the
     * second hangs below the first before either has a lasting id.
     */
    id: number;
    name: string;
    /**
     * The answer's `displayPosition`.
     */
    displayMeta: GraphPosition;
    referenceId: string;
    referenceType: LearningUnitReferenceType;
    parent?: number;
    events: {
      /** Only in updates. */
      id?: number;
      /**
       * The answer's `type`.
       */
      eventType: LearningUnitEventType;
      targetId?: number;
      conditions: LearningConditionRecord[];
    }[];
  }[];
  actions: {
    id: number;
    type: LearningActionType;
    position: GraphPosition;
    certificateData?: { templateId: number; units: number[]; mailAdresses: string[] };
    mailData?: { mailAdresses: string[] };
    httpRequestData?: HttpRequestAction;
  }[];
}

export interface LearningPathCategoryRecord {
  id: number;
  name: string;
  description: string;
  parentCategoryId?: number | null;
}

export type LearningPathCategoryAnswer = WrappedRecord<LearningPathCategoryRecord>;

export interface LearningPathCategoryRequest {
  name: string;
  description: string;
  parentCategoryId?: number;
}
