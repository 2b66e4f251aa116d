import { SortHeadComponent } from './sort-head.component';
import { StaffTableComponent } from './staff-table.component';
import { DetailsDirective, RowDirective } from './table-templates';

/** All that a screen's template needs for a table. */
export const staffTable = [StaffTableComponent, SortHeadComponent, RowDirective, DetailsDirective] as const;
