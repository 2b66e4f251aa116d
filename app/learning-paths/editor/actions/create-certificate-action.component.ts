/*
 * Edits the action that makes a certificate: a template, the units it covers and the recipients of
 * the mail. The choices lie in signals, which are filled from the existing action at the start. A
 * computed value joins them into a complete action, or gives undefined as long as something is
 * missing. An effect passes this on to the parent: it reports each time whether the action is
 * invalid, but emits the action itself only when it is complete.
 */
import { ChangeDetectionStrategy, Component, type OnInit, computed, effect, inject, input, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { MultiSelect } from 'primeng/multiselect';
import { Select } from 'primeng/select';
import { LearningPathBridge } from '../../../core/resources/learning-paths/learning-path-bridge';
import type { CertificateAction, LearningUnit, Named } from '../../../model/learning-paths/learning-path';
import { FormFieldComponent } from '../../../staff-kit/form/form-field.component';
import { LoadedDirective } from '../../../shell/loading/loaded.directive';
import { ActionRecipientsComponent } from './action-recipients.component';

/** Which certificate is made, for which units, and who gets it. */
@Component({
  selector: 'learningpath-create-certificate-action',
  imports: [ActionRecipientsComponent, FormFieldComponent, FormsModule, LoadedDirective, MultiSelect, Select],
  template: `
    <frontend-form-field
      *frontendLoaded="
        templates;
        let templates;
        failure: 'Die Vorlagen für Zertifikate konnten nicht geladen werden.';
        empty: 'Es gibt noch keine Vorlage für Zertifikate. Hochladen lassen sie sich in der Systemeinstellung unter „Lernsystem“.'
      "
      label="Zertifikat"
      [hint]="certificate() ? '' : 'Bitte eine Vorlage auswählen.'"
    >
      <p-select
        appendTo="body"
        optionLabel="name"
        placeholder="Zertifikat auswählen"
        [fluid]="true"
        [options]="templates"
        [ngModel]="certificate()"
        (ngModelChange)="chosenCertificate.set($event)"
      />
    </frontend-form-field>
    <frontend-form-field label="Lerneinheiten" [hint]="unitIds().length ? '' : 'Bitte mindestens eine Einheit auswählen.'">
      <p-multiselect
        appendTo="body"
        optionLabel="name"
        optionValue="id"
        placeholder="Lerneinheit(en) auswählen"
        emptyMessage="Keine Einheiten vorhanden"
        selectedItemsLabel="{0} Einheiten ausgewählt"
        [fluid]="true"
        [maxSelectedLabels]="3"
        [options]="units()"
        [ngModel]="unitIds()"
        (ngModelChange)="unitIds.set($event ?? [])"
      />
    </frontend-form-field>
    <h2>Zertifikat per Email versenden an</h2>
    <learningpath-action-recipients [(mailAdresses)]="mailAdresses" />
  `,
  styleUrl: './action-editor.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateCertificateActionComponent implements OnInit {
  private readonly learningpathBridge = inject(LearningPathBridge);

  /** All of the path. */
  readonly units = input.required<LearningUnit[]>();
  /** What it starts from. */
  readonly existingData = input<CertificateAction>();
  readonly invalid = output<boolean>();
  readonly actionData = output<CertificateAction>();

  protected readonly templates = rxResource({ stream: () => this.learningpathBridge.availableCertificationTemplates.request() });
  protected readonly chosenCertificate = signal<Named | undefined>(undefined);
  protected readonly certificate = computed(() => {
    const templates = this.templates.hasValue() ? this.templates.value() : [];
    // Where there is only one, nobody needs to choose.
    const wanted = this.chosenCertificate() ?? (templates.length === 1 ? templates[0] : undefined);
    // The choice is looked up by id among the loaded templates, so the select gets one of its own
    // options and not the object stored with the action. The result is undefined while the
    // templates are loading, and also when the stored template no longer exists; then one has to
    // be chosen again.
    return templates.find(({ id }) => id === wanted?.id);
  });
  protected readonly unitIds = signal<readonly number[]>([]);
  /**
   * The default for a new action: the mail goes to the member of staff in charge. An existing
   * action replaces it in ngOnInit.
   */
  protected readonly mailAdresses = signal<readonly string[]>(['%teacher%']);

  private readonly result = computed((): CertificateAction | undefined => {
    const certificate = this.certificate();
    // Goes through the units of the path, so the result has their order, and ids that no longer
    // belong to the path drop out: with units 1, 2 and 3 and the choice 3, 1, 8 it gives 1 and 3.
    const units = this.units().filter(({ id }) => this.unitIds().includes(id));
    if (!certificate || !units.length || !this.mailAdresses().length) return undefined;
    // Units are cut down to id and name, and the addresses are copied, since the signal holds a
    // readonly list.
    return { certificate, mailAdresses: [...this.mailAdresses()], units: units.map(({ id, name }) => ({ id, name })) };
  });

  constructor() {
    effect(() => {
      // Each change to a complete action makes a new object and so emits again. Going from one
      // incomplete state to another stays undefined and emits nothing.
      const result = this.result();
      this.invalid.emit(!result);
      if (result) this.actionData.emit(result);
    });
  }

  /**
   * Inputs aren't set yet in the constructor, so the existing action is read here, once. Later
   * changes of the input don't overwrite what has been chosen meanwhile.
   */
  ngOnInit(): void {
    const stored = this.existingData();
    if (!stored) return;
    this.chosenCertificate.set(stored.certificate);
    this.unitIds.set(stored.units.map(({ id }) => id));
    this.mailAdresses.set(stored.mailAdresses);
  }
}
