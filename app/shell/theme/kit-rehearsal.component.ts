import { ChangeDetectionStrategy, Component, type EnvironmentInjector, createComponent, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { TreeNode } from 'primeng/api';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { InputNumber } from 'primeng/inputnumber';
import { InputText } from 'primeng/inputtext';
import { Paginator } from 'primeng/paginator';
import { Select } from 'primeng/select';
import { SplitButton } from 'primeng/splitbutton';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { Tooltip } from 'primeng/tooltip';
import { Tree } from 'primeng/tree';
import { staffTable } from '../../staff-kit/table/staff-table';

/**
 * One of each control that many staff screens have. The first of its kind takes the browser several times as long as the
 * next: it prepares its styles and code. Nobody sees these, so that nobody waits for it on the first screen that he opens.
 */
@Component({
  selector: 'frontend-kit-rehearsal',
  imports: [
    ...staffTable,
    Button,
    Checkbox,
    FormsModule,
    InputNumber,
    InputText,
    Paginator,
    Select,
    SplitButton,
    Tab,
    TabList,
    TabPanel,
    TabPanels,
    Tabs,
    ToggleSwitch,
    Tooltip,
    Tree,
  ],
  template: `
    @switch (scene()) {
      @case (0) {
        <p-button icon="custom-icon-add" label="1" pTooltip="1" />
        <input pInputText />
      }
      @case (1) {
        <p-select optionLabel="label" [options]="nodes" [ngModel]="nodes[0]" />
      }
      @case (2) {
        <p-inputnumber [ngModel]="1" />
        <p-toggleswitch [ngModel]="true" />
      }
      @case (3) {
        <p-tabs scrollable value="1">
          <p-tablist><p-tab value="1">1</p-tab></p-tablist>
          <p-tabpanels><p-tabpanel value="1">1</p-tabpanel></p-tabpanels>
        </p-tabs>
      }
      @case (4) {
        <p-checkbox binary [ngModel]="true" />
      }
      @case (5) {
        <p-paginator [rows]="1" [totalRecords]="2" [rowsPerPageOptions]="[1, 2]" />
      }
      @case (6) {
        <frontend-staff-table label="1" tickBoxes [menu]="noEntries">
          <ng-template #head><th sortBy="label">1</th></ng-template>
          <ng-container *frontendRow="let node of nodes">
            <td>{{ node.label }}</td>
          </ng-container>
        </frontend-staff-table>
      }
      @case (7) {
        <p-tree selectionMode="single" [value]="nodes" />
      }
      @case (8) {
        <p-splitbutton label="1" [model]="[]" />
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class KitRehearsalComponent {
  static readonly scenes = 9;
  readonly scene = signal(0);
  protected readonly nodes: TreeNode[] = [{ key: '1', label: '1' }];
  protected readonly noEntries = () => [];
}

/** Milliseconds. Browsers promise less between two frames, as while somebody drags something. */
const LONG_REST = 20;

/** One scene each time that the browser has nothing else to do; not all of them tell when that is. */
export function rehearseKit(environmentInjector: EnvironmentInjector): void {
  if (!('requestIdleCallback' in window)) return;
  const rehearsal = createComponent(KitRehearsalComponent, { environmentInjector });
  const play = (scene: number) => {
    if (scene === KitRehearsalComponent.scenes) return rehearsal.destroy();
    rehearsal.instance.scene.set(scene);
    rehearsal.changeDetectorRef.detectChanges();
    playAtRest(scene + 1);
  };
  const playAtRest = (scene: number) => requestIdleCallback((rest) => (rest.timeRemaining() > LONG_REST ? play(scene) : playAtRest(scene)));
  playAtRest(0);
}
