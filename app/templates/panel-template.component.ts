import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, type OnInit, computed, inject, input, signal } from '@angular/core';
import { Button } from 'primeng/button';
import { OPEN_DIALOG } from '../core/dialogs/dialogs';
import { Presses } from '../core/platform/browser/presses';
import { LocalFiles } from '../editing/media/local-files';
import { WorkUnderWay } from '../editing/under-way/work-under-way';
import { AdminScreenComponent } from '../staff-kit/screen/admin-screen.component';
import { SearchFieldComponent } from '../staff-kit/search-field/search-field.component';
import { PanelTemplateOperators } from './creation/panel-template-operators';
import { PanelTemplateService } from './creation/panel-template.service';
import { PanelTemplateTileComponent } from './panel-template-tile.component';
import { type TemplateKind, templateKinds } from './template-kinds';
import { searchFor } from '../model/texts/comparing';
import { ProgressBarComponent } from '../staff-kit/progress-bar.component';

/** Leads staff step by step to a new panel: they choose what it shall do, and fill in what it needs. */
@Component({
  selector: 'frontend-panel-template',
  imports: [AdminScreenComponent, Button, NgComponentOutlet, PanelTemplateTileComponent, ProgressBarComponent, SearchFieldComponent],
  templateUrl: './panel-template.component.html',
  styleUrl: './panel-template.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [
    PanelTemplateService,
    PanelTemplateOperators,
    WorkUnderWay,
    LocalFiles, // of its own, to free them with the screen
    { provide: OPEN_DIALOG, useFactory: formAsDialog },
  ],
})
export class PanelTemplateComponent implements OnInit {
  private readonly panelTemplateService = inject(PanelTemplateService);
  private readonly presses = inject(Presses);
  /** Whoever was quick waits for his photos. */
  protected readonly work = inject(WorkUnderWay);

  /** The board that gets the panel. Query parameters, as are column and row; these are counted from 0. */
  readonly parent = input<string>();
  readonly x = input<string>();
  readonly y = input<string>();

  protected readonly searchString = signal('');
  protected readonly displayedTemplates = computed(() => {
    const isFound = searchFor(this.searchString());
    return templateKinds.filter(({ name }) => isFound(name));
  });
  protected readonly selectedTemplate = signal<TemplateKind | undefined>(undefined);
  protected readonly creationState = this.panelTemplateService.creationState;
  protected readonly heading = computed(() => ['Taste erstellen', this.selectedTemplate()?.name].filter(Boolean).join(': '));
  protected readonly leave = () => void this.panelTemplateService.navigateBack();

  constructor() {
    const localFiles = inject(LocalFiles);
    inject(DestroyRef).onDestroy(() => localFiles.release());
  }

  ngOnInit(): void {
    const [parent, x, y] = [this.parent(), this.x(), this.y()];
    if (parent && x && y) this.panelTemplateService.setPosition(Number(parent), Number(x), Number(y));
    else this.leave();
  }

  protected select(template: TemplateKind): void {
    this.presses.screenHasChanged();
    this.selectedTemplate.set(template);
  }

  /** Enter in the search field. */
  protected selectFound(): void {
    const [first, ...others] = this.displayedTemplates();
    if (first && !others.length) this.select(first);
  }
}

/** The forms stand in the frame of dialogs, whose way out leads back to the board. */
function formAsDialog() {
  const panelTemplateService = inject(PanelTemplateService);
  return { data: undefined, isOpen: () => true, close: () => void panelTemplateService.navigateBack(), protect: () => undefined };
}
