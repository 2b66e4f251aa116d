/*
 * Puts two state editors, one per tab, over a single frame record. Each gets its own part of the
 * record and writes into it directly, while the radius belongs to the frame as a whole: it comes
 * back as an event, is stored here, and goes down to both editors again.
 */
import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import type { BoxedContentStyle } from '../../model/boxed-contents/boxed-content-style';
import { normalizeFrame } from '../../model/boxed-contents/box-frame';
import { BoxStateEditorComponent } from './box-state-editor.component';

/** Changes the frame of boxes on pictures, in the given record itself, and shows what it looks like. */
@Component({
  selector: 'frontend-boxed-content-style-editor',
  imports: [BoxStateEditorComponent, Tab, TabList, TabPanel, TabPanels, Tabs],
  template: `
    <p-tabs value="normal">
      <p-tablist>
        @for (look of looks; track look.state) {
          <p-tab [value]="look.state">{{ look.title }}</p-tab>
        }
      </p-tablist>
      <p-tabpanels>
        @for (look of looks; track look.state) {
          <p-tabpanel [value]="look.state">
            <frontend-box-state-editor
              [state]="frame()[look.state]"
              [borderRadius]="frame().borderRadius"
              [hasBorderRadius]="look.state === 'normal'"
              [disabled]="disabled()"
              (borderRadiusChange)="frame().borderRadius = $event; changes.set(changes() + 1)"
            />
          </p-tabpanel>
        }
      </p-tabpanels>
    </p-tabs>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxedContentStyleEditorComponent {
  /**
   * No output reports edits: the owner finds them in the record that it passed.
   */
  readonly style = input.required<BoxedContentStyle>();
  readonly disabled = input(false);

  /**
   * `as const` keeps the states as literal types, so that they can index the frame in the
   * template. Only the "normal" tab is told to offer the radius.
   */
  protected readonly looks = [
    { state: 'normal', title: 'Normale Umrandung' },
    { state: 'active', title: 'Aktive Umrandung' },
  ] as const;
  /**
   * Raised after a new radius was stored. `frame` reads it and counts each result as new, so the
   * number reaches both tabs even when the object is the same.
   */
  protected readonly changes = signal(0);
  /** The given record, as it is after each change. */
  protected readonly frame = computed(() => (this.changes(), normalizeFrame(this.style())), { equal: () => false });
}
