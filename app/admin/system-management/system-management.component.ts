/*
 * Shows the system settings in tabs and loads the code of each when it is first rendered. An
 * opened tab stays rendered behind the others, so its state is kept; one with endsWhenLeft is
 * taken down on leaving and built anew on return. Every rendered tab has its own TabChanges. When
 * a guard rejects leaving the screen, these tell which tab holds unsaved changes, and the screen
 * opens it.
 */
import { NgComponentOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DOCUMENT,
  type Type,
  inject,
  input,
  resource,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationCancel, NavigationCancellationCode, Router } from '@angular/router';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { filter, fromEvent } from 'rxjs';
import { UnsavedChanges } from '../../core/dialogs/unsaved-changes';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { wayBackToBoard } from '../../staff-kit/screen/way-back-to-board';
import { TabChanges } from './tab-changes';

interface SettingsTab {
  title: string;
  /**
   * The import sits inside a function so that nothing is fetched before it is called.
   */
  load: () => Promise<Type<unknown>>;
  /** It goes on asking services, which nobody needs once it is left. Others stay as they are. */
  endsWhenLeft?: boolean;
}

/** In this order; each loads when somebody opens it. */
const tabs: readonly SettingsTab[] = [
  { title: 'Allgemein', load: () => import('../general/common-settings.component').then((m) => m.CommonSettingsComponent) },
  { title: 'Lernsystem', load: () => import('../learning/learning-settings.component').then((m) => m.LearningSettingsComponent) },
  {
    title: 'Teilnehmerverwaltung',
    load: () => import('../participants/participant-settings.component').then((m) => m.ParticipantSettingsComponent),
  },
  {
    title: 'Versprachlichung',
    load: () => import('../pronunciation/normalization-admin.component').then((m) => m.NormalizationAdminComponent),
  },
  {
    title: 'Impressum & Datenschutz',
    load: () => import('../legal-texts/imprint-and-privacy.component').then((m) => m.ImprintAndPrivacyComponent),
  },
  { title: 'Aktionen', load: () => import('../actions/system-actions.component').then((m) => m.SystemActionsComponent) },
  { title: 'Speicher', load: () => import('../storage/storage.component').then((m) => m.StorageComponent), endsWhenLeft: true },
  { title: 'Widgets', load: () => import('./widget-system-settings.component').then((m) => m.WidgetSystemSettingsComponent) },
  { title: 'KI', load: () => import('../ai/ai-settings.component').then((m) => m.AiSettingsComponent) },
  { title: 'App', load: () => import('../app-setup/app-setup.component').then((m) => m.AppSetupComponent) },
];

/** The contents of one tab, loaded now. */
@Component({
  selector: 'frontend-settings-tab',
  imports: [LoadedDirective, NgComponentOutlet],
  template: `
    <ng-container *frontendLoaded="component; let component; failure: 'Der Bereich konnte nicht geladen werden.'">
      <ng-container *ngComponentOutlet="component" />
    </ng-container>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [TabChanges, { provide: UnsavedChanges, useExisting: TabChanges }],
})
export class SettingsTabComponent {
  readonly tab = input.required<SettingsTab>();
  /**
   * The instance from this component's own providers. The contents get the same one when they
   * inject UnsavedChanges, so what they register there can be asked for here. It is public because
   * the screen reads it.
   */
  readonly changes = inject(TabChanges);

  /**
   * The loader has no params, so it doesn't run again if the tab input changes. That is enough
   * here, as the screen gives each instance one fixed entry of the list.
   */
  protected readonly component = resource({ loader: () => this.tab().load() });
}

/** Settings that hold for everybody. */
@Component({
  selector: 'frontend-system-management',
  imports: [AdminScreenComponent, SettingsTabComponent, Tab, TabList, TabPanel, TabPanels, Tabs],
  template: `
    <frontend-admin-screen heading="Systemeinstellungen" [leave]="leave">
      <p-tabs scrollable [value]="active()" (valueChange)="open($event)">
        <p-tablist class="tabs">
          @for (tab of tabs; track tab.title) {
            <p-tab [value]="$index">{{ tab.title }}</p-tab>
          }
        </p-tablist>
        <p-tabpanels>
          @for (tab of tabs; track tab.title) {
            <p-tabpanel [value]="$index">
              @if (tab.endsWhenLeft ? active() === $index : opened().has($index)) {
                <frontend-settings-tab [tab]="tab" />
              }
            </p-tabpanel>
          }
        </p-tabpanels>
      </p-tabs>
    </frontend-admin-screen>
  `,
  styleUrl: './system-management.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SystemManagementComponent {
  protected readonly leave = wayBackToBoard();
  private readonly tabList = viewChild.required(TabList);
  /**
   * Holds the rendered tabs, in the order of the template. One that hasn't been opened isn't among
   * them, and can't have changes either.
   */
  private readonly contents = viewChildren(SettingsTabComponent);
  protected readonly tabs = tabs;
  protected readonly active = signal(0);
  /**
   * Starts with the first tab, which is shown without open() being called. Indexes are added but
   * not taken out, which is what keeps opened tabs rendered.
   */
  protected readonly opened = signal<ReadonlySet<number>>(new Set([0]));

  /**
   * takeUntilDestroyed() without an argument needs an injection context, so both subscriptions are
   * made here and end with the screen.
   */
  constructor() {
    // The kit looks only once whether all tabs have room. They are narrower in their own typeface, which may come later.
    fromEvent(inject(DOCUMENT).fonts, 'loadingdone')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.tabList().updateButtonState());
    // Whoever stays for the sake of his changes sees them.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationCancel && event.code === NavigationCancellationCode.GuardRejected),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.openChanged());
  }

  /**
   * The index comes in as unknown and is made a number, because the template compares strictly:
   * "2" would match neither active() nor an entry of the set. A new Set is made since a signal
   * given the same object tells nobody of a change.
   */
  protected open(index: unknown): void {
    this.active.set(Number(index));
    this.opened.update((opened) => new Set([...opened, Number(index)]));
  }

  private openChanged(): void {
    // Gives the index of each tab with changes; the empty array drops the others. With changes in
    // tabs 2 and 5 while tab 0 is active, this is [2, 5] and tab 2 opens. If tab 5 is active, it
    // stays, as it already shows some of them. indexOf works because tab() is the very object from
    // the list.
    const changed = this.contents().flatMap(({ tab, changes }) => (changes.exist() ? tabs.indexOf(tab()) : []));
    if (changed.length && !changed.includes(this.active())) this.open(changed[0]);
  }
}
