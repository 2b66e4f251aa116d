/*
 * Asks the service for the privacy notice through a resource and gives the string to the rich-text
 * component once it has arrived. Until then, and after a failure, the loading directive decides
 * what stands there, with the German sentence as its failure text.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { SystemVariablesService } from '../../core/resources/system-variables/system-variables.service';
import { LoadedDirective } from '../loading/loaded.directive';
import { RichTextComponent } from './rich-text.component';

@Component({
  selector: 'frontend-privacy',
  imports: [LoadedDirective, RichTextComponent],
  template: `<frontend-rich-text
    *frontendLoaded="text; let text; failure: 'Die Datenschutzhinweise konnten nicht geladen werden.'"
    [text]="text"
  />`,
  styleUrl: './info-page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PrivacyComponent {
  private readonly systemVariablesService = inject(SystemVariablesService);

  protected readonly text = rxResource({ stream: () => this.systemVariablesService.getPrivacyNotice() });
}
