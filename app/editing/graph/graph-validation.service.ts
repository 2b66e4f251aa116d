import { Injectable } from '@angular/core';
import { hasSingleStartingPoint, isCyclic, isFullyConnected } from './graph-checks';

/** The checks of a graph, for those who have them injected. */
@Injectable({ providedIn: 'root' })
export class GraphValidationService {
  readonly isCyclic = isCyclic;
  readonly isFullyConnected = isFullyConnected;
  readonly hasSingleStartingPoint = hasSingleStartingPoint;
}
