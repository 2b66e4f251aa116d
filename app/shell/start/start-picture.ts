import { MissingSettings } from '../../core/platform/config/app-config.service';
import { settingsMissing } from './notice-texts';
import { reloadOnceServed } from './reload-once-served';

/**
 * index.html shows a picture of its own until the first screen stands: the page is never white, and it doesn't change
 * while the application starts underneath.
 */
export function removeStartPicture(): void {
  document.getElementById('start')?.remove();
}

/** For a start that failed before there was any component to show a notice. */
export function showStartFailure(error: unknown): void {
  const { title, text, action } = settingsMissing(error instanceof MissingSettings ? error.names : []);
  const heading = document.createElement('h1');
  heading.textContent = title;
  const explanation = document.createElement('p');
  explanation.textContent = text;
  const button = document.createElement('button');
  button.className = 'notice-button';
  button.textContent = action;
  button.addEventListener('click', () => location.reload());
  document.getElementById('start')?.replaceChildren(heading, explanation, button);
  reloadOnceServed();
}
