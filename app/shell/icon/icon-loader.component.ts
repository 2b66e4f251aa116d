import { ChangeDetectionStrategy, Component, DestroyRef, DOCUMENT, inject } from '@angular/core';
import { iconFilesByKey } from './icon-classes';

// `:where` lets any screen size or place its icons differently.
const common =
  ":where([class*='custom-icon-']){display:inline-block;flex:none;width:24px;height:24px;" +
  'background-position:center;background-size:contain;background-repeat:no-repeat}' +
  // People's portraits have a ground of their own.
  "@media (forced-colors:active){[class*='custom-icon-']:not(frontend-legacy-avatar){filter:var(--drawing)!important}}";

/**
 * Installs the page-wide classes `custom-icon-<key>` that menus and buttons with an icon property name. The browser
 * fetches a file when an element first shows it. The addresses lead from the page's own folder, which a bundled
 * style sheet couldn't know.
 */
@Component({ selector: 'frontend-icon-loader', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class IconLoaderComponent {
  constructor() {
    const document = inject(DOCUMENT);
    const classes = Object.entries(iconFilesByKey()).map(
      ([key, file]) => `.custom-icon-${key}{background-image:url("./assets/icons/${file}.svg")}`,
    );
    const style = document.createElement('style');
    style.textContent = common + classes.join('');
    document.head.append(style);
    inject(DestroyRef).onDestroy(() => style.remove());
  }
}
