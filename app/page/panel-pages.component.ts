import { ChangeDetectionStrategy, Component, ViewContainerRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { PageContentComponent } from './page-content.component';

/**
 * Where the router shows a panel's pages. It keeps this screen when somebody goes from one panel to another, with the
 * browser's back button for instance; each panel gets a player of its own, so that nothing of the last one is left.
 */
@Component({
  selector: 'frontend-panel-pages',
  template: '',
  styles: ':host { display: none }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelPagesComponent {
  constructor() {
    const place = inject(ViewContainerRef);
    inject(ActivatedRoute)
      .params.pipe(takeUntilDestroyed())
      .subscribe(() => {
        // One after the other: sounds and timers are shared.
        place.clear();
        place.createComponent(PageContentComponent);
      });
  }
}
