import { ChangeDetectionStrategy, Component, computed, input, linkedSignal, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { RadioButton } from 'primeng/radiobutton';
import type { WebRestrictionType } from '../../model/contents/web-content';
import { AddressListComponent } from './address-list.component';

/** A page of the web as staff describe it. */
export interface WebPageDraft {
  url: string;
  restrictionType: WebRestrictionType;
  whitelist: readonly string[];
}

/** The address of a page of the web, and how far people may go from there. */
@Component({
  selector: 'frontend-editor-web-config',
  imports: [AddressListComponent, FormsModule, InputText, RadioButton],
  templateUrl: './web-config.component.html',
  styleUrl: './web-config.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WebConfigComponent {
  readonly label = input('URL:');
  readonly cwkn = model.required<WebPageDraft>();

  protected readonly restrictions: readonly { value: WebRestrictionType; label: string }[] = [
    { value: 'CurrentSite', label: 'Keine Weiterleitung' },
    { value: 'Domain', label: 'Komplette Website' },
    { value: 'Whitelist', label: 'Whitelist' },
  ];
  /** While somebody is writing, every address is still incomplete. */
  protected readonly isWritten = linkedSignal({ source: () => this.cwkn().url, computation: () => false });
  protected readonly lacksScheme = computed(() => this.isWritten() && !/^\s*(\w+:|$)/.test(this.cwkn().url));

  protected change(changes: Partial<WebPageDraft>): void {
    this.cwkn.update((page) => ({ ...page, ...changes }));
  }
}
