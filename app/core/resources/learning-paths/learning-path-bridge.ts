import { type ComponentRef, Injectable, signal } from '@angular/core';
import type { Subject } from 'rxjs';
import type { LearningPath, Named } from '../../../model/learning-paths/learning-path';
import type { LearningPathAllocationCreateRequest } from '../../../model/mappers/records/learning-path-allocation.record';
import { BridgeAudio } from './bridge-audio';
import { BridgeChannel } from './bridge-channel';

/** A panel that was picked for a learning unit. */
export interface SelectedPanel extends Named {
  /** The panels on the board behind it. */
  children: {
    id: number;
    name: string;
    /** Leads to panels of its own. */
    isFolder: boolean;
    /** Id of the picked panel. */
    parent: number;
  }[];
}

/** A free place on the board of a chosen participant. */
export interface AllocationPlace extends Omit<LearningPathAllocationCreateRequest, 'learningPathId'> {
  /** First and last name, for messages. */
  studentName: string;
}

export interface PanelNavigationInfo {
  hasPageContent: boolean;
  navigationGridId?: number;
  linkedPanelId?: number;
  hasLinkedPanelPageContent: boolean;
  linkedPanelNavigationGridId?: number;
}

export interface PageContentTarget {
  panelId: number;
  /** Counted from 0. */
  pageIndex: number;
  /** The unit's panel, where its pages belong to another one. */
  progressPanelId?: number;
}

/** Each answers whether the user has got there. */
class BridgeNavigation {
  /** Answer stream of the latest way to a panel's pages; the pages end it when they are left. */
  readonly navigationContext = signal<Subject<boolean> | undefined>(undefined);
  readonly navigateToPageContent = new BridgeChannel<PageContentTarget, boolean>((answer$) => this.navigationContext.set(answer$));
  /** By the board's id; 0 or less is the home board. */
  readonly navigateToGrid = new BridgeChannel<number, boolean>();
  /** To the board behind a panel. */
  readonly navigateToNavigationGrid = new BridgeChannel<number, boolean>();
}

/**
 * What the learning-path screens ask of the rest of the application, which they don't know. The root screen's
 * `LibraryContextBridgesComponent` answers.
 */
@Injectable({ providedIn: 'root' })
export class LearningPathBridge {
  /** Has a panel picked for a learning unit. */
  readonly panelSelection = new BridgeChannel<void, SelectedPanel>();
  /** Has participants chosen and for each a place for the path; never an empty list. */
  readonly learningPathAllocations = new BridgeChannel<LearningPath, AllocationPlace[]>();
  readonly panelIdsInGrid = new BridgeChannel<number, { id: number; navigationGrid?: number; hasPageContent: boolean }[]>();
  readonly availableCertificationTemplates = new BridgeChannel<void, Named[]>();
  /** Has a content display show the face of a panel. */
  readonly fillRequiredContentDisplayValues = new BridgeChannel<{ componentRef: ComponentRef<unknown>; panelId: number }, void>();
  readonly panelNavigationInfo = new BridgeChannel<number, PanelNavigationInfo>();
  readonly navigation = new BridgeNavigation();
  readonly audio = new BridgeAudio();
}
