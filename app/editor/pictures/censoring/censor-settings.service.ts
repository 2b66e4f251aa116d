/*
 * Holds strength, shape and kind of censoring as subjects that start with what localStorage has,
 * or with a usual value where that is missing or unusable. Whoever calls next on a subject changes
 * the setting for all its listeners at once; writing it to localStorage follows after a short
 * pause.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject, debounceTime, skip } from 'rxjs';
import type { IconOption } from './icon-select.component';

/** How a part of a picture is made unrecognisable. */
export interface CensorType extends IconOption {
  value: 'black_box' | 'pixelize' | 'blur';
}

export interface CensorShape extends IconOption {
  value: 'rect' | 'ellipse';
}

/**
 * The order counts: the service falls back to an entry by its index, here the third, and the
 * second of the shapes.
 */
export const censorTypes: CensorType[] = [
  { value: 'black_box', description: 'Schwarze Box', icon: 'square' },
  { value: 'pixelize', description: 'Verpixeln', icon: 'pixelized' },
  { value: 'blur', description: 'Weichzeichnen', icon: 'blur' },
];

export const censorShapes: CensorShape[] = [
  { value: 'rect', description: 'Rechteck', icon: 'square' },
  { value: 'ellipse', description: 'Ellipse', icon: 'circle' },
];

export const strengthRange = { min: 2, max: 20 };
const USUAL_STRENGTH = 10;
/** Milliseconds without a further change until a setting is stored. */
const PAUSE = 50;

/** How staff like to cover faces. This machine remembers it. */
@Injectable({ providedIn: 'root' })
export class CensorSettingsService {
  readonly strength$ = new BehaviorSubject(storedStrength('ImageEditor_FilterStrength'));
  readonly shape$ = new BehaviorSubject(storedOption('ImageEditor_FilterShape', censorShapes) ?? censorShapes[1]);
  readonly censorType$ = new BehaviorSubject(storedOption('ImageEditor_CensorType', censorTypes) ?? censorTypes[2]);

  constructor() {
    store('ImageEditor_FilterStrength', this.strength$, String);
    store('ImageEditor_FilterShape', this.shape$, ({ value }) => value);
    store('ImageEditor_CensorType', this.censorType$, ({ value }) => value);
  }
}

function storedStrength(key: string): number {
  // Number(null) would be 0, and the range would lift that to 2. NaN leads to the usual strength
  // instead.
  const strength = Number(localStorage.getItem(key) || NaN);
  // "25" becomes 20, "7.6" becomes 8 and "abc" becomes 10.
  return isNaN(strength) ? USUAL_STRENGTH : Math.round(Math.min(strengthRange.max, Math.max(strengthRange.min, strength)));
}

function storedOption<Option extends IconOption>(key: string, options: readonly Option[]): Option | undefined {
  const stored = localStorage.getItem(key);
  // Returns the entry of the list itself, or undefined for a value that is not in it, such as one
  // stored under a former name.
  return options.find(({ value }) => value === stored);
}

function store<Setting>(key: string, setting$: BehaviorSubject<Setting>, toText: (setting: Setting) => string): void {
  // The first value is the one just read, so it is skipped and a mere start writes nothing. While
  // a slider is dragged, only the value that stays for the pause is written.
  setting$.pipe(skip(1), debounceTime(PAUSE)).subscribe((setting) => localStorage.setItem(key, toText(setting)));
}
