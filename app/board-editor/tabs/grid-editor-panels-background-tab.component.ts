/*
 * Shows the colour templates, and changes, copies or removes the selected one. List and selection
 * come from the colorTemplates of GridEditorService and changes go back there, so the component
 * itself keeps little more than the position in the colour table. When another template is
 * selected, it asks anew how many other boards use it. That count decides whether a restricted
 * editor is locked out and which reason is given against deletion.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { SelectButton } from 'primeng/selectbutton';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { Tooltip } from 'primeng/tooltip';
import { type Observable, catchError, of, startWith, switchMap } from 'rxjs';
import { GridEditorService } from '../../core/boards/design/grid-editor.service';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import type { ColorConfig } from '../../model/board/color-config';
import type { PanelColor } from '../../model/board/panel-color';
import { AdvancedColorPickerComponent } from '../../staff-kit/color-picker/advanced-color-picker.component';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import { askForName } from '../../staff-kit/name-dialog/ask-for-name';

/** The colours of the tiles: a template that boards share. */
@Component({
  selector: 'frontend-grid-editor-tab-panels-background',
  imports: [AdvancedColorPickerComponent, Button, FormsModule, MenuRequestDirective, Select, SelectButton, ToggleSwitch, Tooltip],
  templateUrl: './grid-editor-panels-background-tab.component.html',
  styleUrls: ['./tab.css', './grid-editor-panels-background-tab.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridEditorPanelsBackgroundTabComponent {
  private readonly colorTemplates = inject(GridEditorService).colorTemplates;
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly dialogs = inject(Dialogs);
  protected readonly contextMenus = inject(ContextMenus);

  /**
   * With requireSync the stream has to emit as soon as it is subscribed to, or toSignal throws. In
   * return the list needs no case for undefined.
   */
  protected readonly colorConfigs = toSignal(this.colorTemplates.colorConfigs$, { requireSync: true });
  protected readonly selectedConfig = toSignal(this.colorTemplates.selectedConfig$);
  /**
   * A computed passes on only a changed id, so a new name or colour in the same template doesn't
   * ask for the count again.
   */
  private readonly templateId = computed(() => this.selectedConfig()?.templateId);

  /** How many other boards use the template; -1 until that is known. */
  protected readonly count = toSignal(toObservable(this.templateId).pipe(switchMap(() => this.askForCount())), { initialValue: -1 });
  /** Other boards would change with it, and restricted editors may not change those. */
  protected readonly isLocked = computed(() => this.count() !== 0 && this.policyHierarchyService.isRestrictedEditor);
  protected readonly isLastTemplate = computed(() => this.colorConfigs().length < 2);
  /**
   * The order matters: below 0 the count is unknown, above 0 it is named in the text, and only at
   * 0 is it asked whether this is the last template. Undefined means that no reason stands against
   * deletion.
   */
  protected readonly whyUndeletable = computed(() => {
    if (this.count() < 0) return 'Lade...';
    if (this.count() > 0) return `Die Vorlage wird von ${this.count()} anderen Designs genutzt`;
    return this.isLastTemplate() ? 'Eine Vorlage muss bleiben' : undefined;
  });

  /**
   * The values are those of columnColored: true colours by column, false by row.
   */
  protected readonly structures = [
    { icon: 'custom-icon-boxed-rows', label: 'Reihe', value: false },
    { icon: 'custom-icon-boxed-columns', label: 'Spalte', value: true },
  ];
  protected readonly direction = computed(() => (this.selectedConfig()?.columnColored ? 'Spalte' : 'Reihe'));
  /** One for each colour of the template. */
  protected readonly rowOptions = computed(
    () => this.selectedConfig()?.colors.map((_, index) => ({ label: index + 1, value: index })) ?? [],
  );
  /**
   * Read by currentPosition only to make it depend on this: switching the secondary colour also
   * takes the position back to 0.
   */
  private readonly hasSecondary = computed(() => this.selectedConfig()?.secondaryEnabled);
  /** The colour in the table: the first one again with another template, but not with another colour. */
  protected readonly currentPosition = linkedSignal(() => (this.templateId(), this.hasSecondary(), 0));
  protected readonly states: { label: string; key: 'normal' | 'hover' | 'down' }[] = [
    { label: 'Normal', key: 'normal' },
    { label: 'Hover / Verweilen', key: 'hover' },
    { label: 'Drücken', key: 'down' },
  ];
  /**
   * Computed so that the entry follows isLocked. For a restricted editor it is disabled while the
   * count is still -1, too.
   */
  protected readonly menu = computed(() => [{ label: 'Namen ändern', disabled: this.isLocked(), command: () => this.changeName() }]);

  protected changedConfig(templateId: number): void {
    this.colorTemplates.select(templateId);
  }

  protected createTemplate(): void {
    // The template is made only when a name arrives; until then the list stays as it is.
    this.getName().subscribe((name) => this.colorTemplates.add(this.gridBackgroundService.createDefaultColorConfig(name)));
  }

  protected copyTemplate(): void {
    this.getName().subscribe((name) => this.colorTemplates.copySelected(name));
  }

  protected changeName(): void {
    // Hands the present name to the dialog as its starting value and passes on nothing but the new
    // name.
    this.getName(this.selectedConfig()?.name).subscribe((name) => this.updateConfig({ name }));
  }

  protected deletePanelTemplate(): void {
    this.colorTemplates.removeSelected();
  }

  protected updateConfig(changes: Partial<Pick<ColorConfig, 'name' | 'colors' | 'secondaryEnabled' | 'columnColored'>>): void {
    // Name, colours and both switches go this way, each as a partial change to the selected
    // template.
    this.colorTemplates.changeSelected(changes);
  }

  protected updateColor({ colors }: ColorConfig, key: keyof Omit<PanelColor, 'copy'>, color: string): void {
    // The new colour is written to what copy() returns and not to the template's own entries, so
    // that the change reaches the template only through updateConfig, as a whole new list.
    const changed = colors.map((each) => each.copy());
    // The position counts from 0, unlike the labels in rowOptions: the colour labelled 3 is
    // changed at index 2.
    changed[this.currentPosition()][key] = color;
    this.updateConfig({ colors: changed });
  }

  protected addColorItem({ colors }: ColorConfig): void {
    // The new colour starts out like the first one, so the template must already have at least
    // one.
    this.updateConfig({ colors: [...colors, colors[0].copy()] });
  }

  /** Always the last one goes, whichever is in the table. */
  protected deleteColorItem({ colors }: ColorConfig): void {
    // Keeps the position within the shorter list, and does so before the colour goes. With 4
    // colours the highest index left is 2: position 3 becomes 2, while position 1 stays.
    this.currentPosition.update((position) => Math.min(position, colors.length - 2));
    this.updateConfig({ colors: colors.slice(0, -1) });
  }

  private getName(existingName?: string): Observable<string> {
    const taken = this.colorConfigs().map(({ name }) => name);
    const request = { name: existingName ?? 'Neue Vorlage', label: 'Vorlagen Name', taken };
    return askForName(this.dialogs, 'Geben Sie dieser Vorlage einen Namen', request, '50vw');
  }

  private askForCount(): Observable<number> {
    // The -1 in front of each answer keeps the former template's count from standing while the new
    // one is being fetched. A failure is caught here, inside the switchMap of count, so that it
    // ends this one request and the next template is asked about again.
    return this.colorTemplates.getCountOfCurrentTemplate().pipe(
      catchError(() => of(-1)), // logged with the request; unknown users keep a template from being deleted
      startWith(-1),
    );
  }
}
