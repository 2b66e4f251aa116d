/*
 * Shows the clicks on a tile as plain text or, where some came through links, as a button that
 * opens a table of their origins. Both forms take their text from one computed value. Clicks stop
 * at the badge, so opening the table does not also trigger the tile around it.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { ClickStatistics } from '../../model/board/click-statistics';

/** How often a tile was touched. Where links add to that, a click on the number tells from where. */
@Component({
  selector: 'frontend-click-badge',
  template: `
    @if (statistics().clickCountViaLink.length) {
      <button type="button" aria-label="Klicks anzeigen" (click)="table.togglePopover()">{{ badgeValue() }}</button>
      <table #table popover>
        <caption>Klicks</caption>
        <tbody>
          <tr
            ><td>Direkt:</td><td>{{ statistics().clickCountSelf }}</td></tr
          >
          @for (link of statistics().clickCountViaLink; track $index) {
            <tr
              ><td>{{ link.name }}:</td><td>{{ link.clicks }}</td></tr
            >
          }
        </tbody>
        <tfoot>
          <tr
            ><td>Gesamt:</td><td>{{ statistics().clickCountTotal }}</td></tr
          >
        </tfoot>
      </table>
    } @else {
      <span>{{ badgeValue() }}</span>
    }
  `,
  styleUrl: './click-badge.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': '$event.stopPropagation()' },
})
export class ClickBadgeComponent {
  readonly statistics = input.required<ClickStatistics>();
  protected readonly badgeValue = computed(() => {
    const { clickCountSelf, clickCountTotal, clickCountViaLink } = this.statistics();
    // With 3 clicks of its own and 8 in total this gives "3 | 8", without links just "3". The
    // total is taken as delivered, not added up here.
    return clickCountViaLink.length ? `${clickCountSelf} | ${clickCountTotal}` : String(clickCountSelf);
  });
}
