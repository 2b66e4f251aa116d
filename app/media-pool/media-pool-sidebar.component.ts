/*
 * Draws one button per tree and reports the type of the one clicked. It doesn't change the current
 * tree itself: the parent has to pass the new type back in before another button appears pressed.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { MediaPoolRootType, rootNames } from './media-pool-root-type';

/** Lets people choose a tree of the media pool. */
@Component({
  selector: 'frontend-media-pool-sidebar',
  template: `
    @for (root of rootDirectories; track root.type) {
      <button
        type="button"
        [attr.aria-label]="root.label"
        [attr.aria-pressed]="root.type === currentRootDirectoryType()"
        [title]="mobile() ? root.label : ''"
        (click)="rootDirectoryTypeChange.emit(root.type)"
      >
        <i [class]="root.icon"></i>
        @if (!mobile()) {
          <span>{{ root.label }}</span>
          @if (root.type === currentRootDirectoryType()) {
            <i class="custom-icon-chevron-right"></i>
          }
        }
      </button>
    }
  `,
  styleUrl: './media-pool-sidebar.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'group', 'aria-label': 'Ablagen', '[class.mobile]': 'mobile()' },
})
export class MediaPoolSidebarComponent {
  /**
   * A type that has no button, such as SHARED, leaves all of them unpressed.
   */
  readonly currentRootDirectoryType = input.required<MediaPoolRootType>();
  /** A bar of icons instead of a column. */
  readonly mobile = input(false);
  /** Also for the tree that is already shown: it is loaded again then. */
  readonly rootDirectoryTypeChange = output<MediaPoolRootType>();

  /**
   * The order here is the order on the screen. The labels come from rootNames, so a tree added
   * here needs a name there too, or its label is undefined. On mobile the label is left to the
   * tooltip and to screen readers.
   */
  protected readonly rootDirectories = [
    { type: MediaPoolRootType.PUBLIC, icon: 'custom-icon-public' },
    { type: MediaPoolRootType.PERSONAL, icon: 'custom-icon-folder' },
    { type: MediaPoolRootType.RECYCLE_BIN, icon: 'custom-icon-delete' },
  ].map((root) => ({ ...root, label: rootNames[root.type] }));
}
