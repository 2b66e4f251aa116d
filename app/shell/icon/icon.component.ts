import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { IconFiles } from './icon-files';

/** A pictogram from assets/icons. It is decoration: the button or text around it carries the name. */
@Component({
  selector: 'frontend-icon',
  template: '<span #box [class]="classes()" [style.width.px]="size()" [style.height.px]="size()"></span>',
  styleUrl: './icon.component.css',
  // The colours answer to the button around the icon.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { 'aria-hidden': 'true' },
})
export class IconComponent {
  private readonly iconFiles = inject(IconFiles);

  /** File name without ".svg". */
  readonly name = input.required<string>();
  /** "dadez-blue", "dadez-orange", "red", "green", "dark-green" or "white"; "black" leaves the drawing as it is. */
  readonly color = input('black');
  /** The same names, for as long as the pointer is over the icon or its button. */
  readonly hoverColor = input('black');
  /** Further style classes, separated by blanks. */
  readonly additionalClasses = input('');
  /** Edge length in pixels. */
  readonly size = input(24);

  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');

  protected readonly classes = computed(() =>
    [
      'icon-box color-gray-disabled',
      this.additionalClasses(),
      colourClass(this.color(), 'normal'),
      colourClass(this.hoverColor(), 'hover'),
    ].join(' '),
  );

  constructor() {
    effect((onCleanup) => {
      const name = this.name();
      if (!name) return;
      const loading = this.iconFiles.load(name).subscribe({
        next: (drawing) => this.box().nativeElement.replaceChildren(drawing.cloneNode(true)),
        error: (error: unknown) => console.error(`Icon "${name}" could not be loaded:`, error),
      });
      onCleanup(() => loading.unsubscribe());
    });
  }
}

function colourClass(colour: string, state: 'normal' | 'hover'): string {
  return colour && colour !== 'black' ? `color-${colour}-${state}` : '';
}
