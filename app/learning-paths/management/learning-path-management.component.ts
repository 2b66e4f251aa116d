import { ChangeDetectionStrategy, Component } from '@angular/core';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { wayBackToBoard } from '../../staff-kit/screen/way-back-to-board';
import { LearningPathManagementTabsComponent } from './learning-path-management-tabs.component';

/** Staff keep the learning paths here, give them to participants, and say who looks after whom. */
@Component({
  selector: 'frontend-learning-path-management',
  imports: [AdminScreenComponent, LearningPathManagementTabsComponent],
  template: `
    <frontend-admin-screen heading="Lernpfade" [leave]="leave">
      <learningpath-management />
    </frontend-admin-screen>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathManagementComponent {
  protected readonly leave = wayBackToBoard();
}
