import type { H5pIntegration } from '../../core/resources/tasks/h5p-play-model';

/** The part of the H5P runtime that we use. The H5P service brings it, and a page has one of it. */
export interface H5pRuntime {
  /** Contents are started by us, not as soon as the runtime has loaded. */
  preventInit?: boolean;
  instances?: H5pInstance[];
  externalDispatcher?: {
    on(event: 'xAPI', listener: (event: H5pXapiEvent) => void): void;
    off(event: 'xAPI', listener: (event: H5pXapiEvent) => void): void;
  };
  jQuery?(target: Window): { off(event: string): void };
  init?(area: HTMLElement): unknown;
  setUserData?(contentId: string, name: string, data: unknown, options: { deleteOnChange: boolean }): void;
}

export interface H5pInstance {
  contentId: string | number;
  getCurrentState?(): unknown;
}

/** What somebody has done in a content. */
export interface XapiStatement {
  verb?: { id?: string };
  object?: { definition?: { extensions?: Record<string, unknown> } };
  result?: { score?: { raw?: number; max?: number } };
  /** Parts of a content name the whole as their parent. */
  context?: { contextActivities?: { parent?: unknown } };
}

export interface H5pXapiEvent {
  data: { statement: XapiStatement };
}

/** Of the window's event "xAPI", which tells of every statement. */
export interface XapiDetail {
  statement: XapiStatement;
  context: { contentId: string };
  event: H5pXapiEvent;
}

declare global {
  interface Window {
    H5P?: H5pRuntime;
    H5PIntegration?: H5pIntegration;
  }
}

/**
 * The runtime listens to the window for each content that it starts, and never stops: on a terminal that runs for weeks, every
 * exercise would stay in memory. What it adds during the start ends with the content.
 */
export function withinLifetime<T>(lifetime: AbortSignal, start: () => T): T {
  const { addEventListener } = window;
  window.addEventListener = (type: string, listener: EventListenerOrEventListenerObject, options?: boolean | AddEventListenerOptions) => {
    const isOwn = type === 'online' || type === 'message';
    const given = typeof options === 'object' ? options : { capture: options };
    addEventListener.call(window, type, listener, isOwn ? { ...given, signal: lifetime } : options);
  };
  try {
    return start();
  } finally {
    window.addEventListener = addEventListener;
  }
}
