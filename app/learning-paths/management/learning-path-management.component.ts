import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { Dialogs } from '../../core/dialogs/dialogs';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import { LoadedDirective } from '../../shell/admin/loading/loaded.directive';
import { AdminScreenComponent } from '../../shell/admin/screen/admin-screen.component';
import { wayBackToBoard } from '../../shell/admin/screen/way-back-to-board';

/** Staff find the learning paths here, and see how participants get on. */
@Component({
  selector: 'frontend-learning-path-management',
  imports: [AdminScreenComponent, Button, LoadedDirective],
  template: `
    <frontend-admin-screen heading="Lernpfade" [leave]="leave">
      <table *frontendLoaded="paths; let paths; failure: 'Die Lernpfade konnten nicht geladen werden.'; empty: 'Noch keine Lernpfade.'">
        <thead>
          <tr>
            <th scope="col">Lernpfad</th>
            <th scope="col" class="description">Beschreibung</th>
            <th><span class="visually-hidden">Fortschritt</span></th>
          </tr>
        </thead>
        <tbody>
          @for (path of paths; track path.id) {
            <tr>
              <th scope="row">{{ path.name }}</th>
              <td class="description">{{ path.description }}</td>
              <td>
                <p-button
                  label="Tastendesign bearbeiten"
                  icon="custom-icon-edit"
                  [text]="true"
                  [ariaLabel]="'Tastendesign bearbeiten: ' + path.name"
                  (onClick)="navigation.editLearningPathPanel(path.id)"
                />
                <p-button
                  label="Fortschritt überwachen"
                  icon="custom-icon-visibility"
                  [text]="true"
                  [ariaLabel]="'Fortschritt überwachen: ' + path.name"
                  (onClick)="monitor(path)"
                />
              </td>
            </tr>
          }
        </tbody>
      </table>
    </frontend-admin-screen>
  `,
  styles: `
    table {
      width: 100%;
      border-collapse: collapse;
    }
    th,
    td {
      padding: var(--space) var(--space-3);
      border-bottom: 1px solid var(--line);
      text-align: left;
    }
    td:last-child {
      text-align: right;
    }
    @media (max-width: 600px) {
      th,
      td {
        padding: var(--space);
      }
      .description {
        display: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathManagementComponent {
  private readonly learningPathService = inject(LearningPathService);
  private readonly dialogs = inject(Dialogs);

  protected readonly navigation = inject(LearningPathNavigationService);
  protected readonly leave = wayBackToBoard();
  protected readonly paths = rxResource({ stream: () => this.learningPathService.getLearningPaths() });

  protected monitor(path: LearningPath): void {
    this.dialogs
      .open(() => import('./path-monitoring-dialog.component').then((m) => m.PathMonitoringDialogComponent), {
        header: path.name,
        data: path,
        width: 'max(60vw, 60rem)',
        height: '80vh',
      })
      .subscribe();
  }
}
