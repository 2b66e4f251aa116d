import type { Route } from '@angular/router';
import { AppRoutes } from './app.routes';

/**
 * Starts to load the screen that belongs to an address before the application itself has started: configuration, login
 * and the screen's code then arrive side by side.
 */
export function loadFirstScreen(pathname: string): void {
  const path = pathname.split('/').filter(Boolean);
  const load = AppRoutes.find((route) => matches(route, path))?.loadComponent;
  // An error shows again, and is dealt with, when the router asks for the same module.
  void Promise.resolve(load?.()).catch(() => undefined);
}

function matches({ path = '' }: Route, segments: readonly string[]): boolean {
  const pattern = path.split('/');
  return pattern.length === segments.length && pattern.every((part, index) => part.startsWith(':') || part === segments[index]);
}
