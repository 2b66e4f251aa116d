import { Directive, inject } from '@angular/core';
import { Tree } from 'primeng/tree';

/** Blanks around what somebody is looking for don't count; the kit would find nothing. */
@Directive({ selector: 'p-tree[filter]' })
export class TreeSearchDirective {
  constructor() {
    const tree = inject(Tree);
    const filter = tree._filter.bind(tree);
    tree._filter = (text: string) => filter(text.trim().normalize('NFC'));
  }
}
