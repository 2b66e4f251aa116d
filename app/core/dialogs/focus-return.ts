import { DOCUMENT, EnvironmentInjector, afterNextRender, inject } from '@angular/core';
import { type MonoTypeOperatorFunction, defer, finalize } from 'rxjs';

/** Had the focus before a menu took it. */
let opener: HTMLElement | undefined;

const isInMenu = (element: unknown) => element instanceof Element && !!element.closest('[role="menu"], [role="menubar"]');

/**
 * Menus go once somebody has chosen, and some of the kit's leave the focus nowhere. From here on it is known to whom it
 * belongs, and Escape gives it back.
 */
export function followMenus(document: Document): void {
  document.addEventListener('focusin', ({ target, relatedTarget }) => {
    if (isInMenu(target) && !isInMenu(relatedTarget) && relatedTarget instanceof HTMLElement) opener = relatedTarget;
  });
  document.addEventListener('keydown', ({ key, target }) => {
    if (key !== 'Escape' || !isInMenu(target)) return;
    // The menu closes first; some give the focus back themselves.
    setTimeout(() => {
      const { activeElement } = document;
      if (!activeElement || activeElement === document.body || isInMenu(activeElement)) opener?.focus();
    });
  });
}

/**
 * Remembers what has the focus; the returned function gives it back. The kit's dialogs leave the focus nowhere when
 * they close, and who works with the keyboard would have to start again at the top of the page.
 */
export function rememberFocus(document: Document): () => void {
  const focused = isInMenu(document.activeElement) ? opener : document.activeElement;
  return () => {
    // Whoever took the focus meanwhile keeps it.
    const isFree = !document.activeElement || document.activeElement === document.body || isInMenu(document.activeElement);
    if (isFree && focused instanceof HTMLElement && focused.isConnected) focused.focus();
  };
}

/**
 * For what a button waits for that is disabled meanwhile, and loses the focus by that. Call it where `inject()` may be called:
 * `private readonly keepFocus = focusKeeper();`, then `load().pipe(this.keepFocus())`.
 */
export function focusKeeper(): <T>() => MonoTypeOperatorFunction<T> {
  const document = inject(DOCUMENT);
  const injector = inject(EnvironmentInjector);
  return () => (source) =>
    defer(() => {
      const returnFocus = rememberFocus(document);
      // It can take the focus only when it has been drawn anew.
      return source.pipe(finalize(() => afterNextRender(returnFocus, { injector })));
    });
}
