import { Directive, inject } from '@angular/core';
import { Tree } from 'primeng/tree';

/** Blanks around what somebody is looking for don't count; the kit would find nothing. What is found begins at its top. */
@Directive({ selector: 'p-tree[filter]' })
export class TreeSearchDirective {
  constructor() {
    const tree = inject(Tree);
    const filter = tree._filter.bind(tree);
    let last = '';
    tree._filter = (text: string) => {
      const wanted = text.trim().normalize('NFC');
      filter(wanted);
      // Else a short list would lie above what is in sight.
      if (wanted !== last) tree.scrollTo({ top: 0 });
      last = wanted;
    };
  }
}
