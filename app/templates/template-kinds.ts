/*
 * Lists the kinds of panel that can be made, each with the form component that makes it. The list
 * is plain data: tiles show name and purpose, and the search compares the name.
 */
import type { Type } from '@angular/core';
import { YoutubeTemplateComponent } from './clip/youtube-template.component';
import { DiashowTemplateComponent } from './slide-show/diashow-template.component';
import { WorkerTemplateComponent } from './staff-member/worker-template.component';
import { WebTemplateComponent } from './web-page/web-template.component';

export interface TemplateKind {
  /** Also of its picture. */
  name: string;
  /** For people who make their first panel. */
  purpose: string;
  form: Type<unknown>;
}

/**
 * Shown in this order, which a search keeps. Whoever changes a name must rename its picture as
 * well, since the tile builds the file name from it.
 */
export const templateKinds: readonly TemplateKind[] = [
  { name: 'Diashow', purpose: 'Zeigt Bilder und Videos nacheinander', form: DiashowTemplateComponent },
  { name: 'YouTube', purpose: 'Spielt ein Video ab', form: YoutubeTemplateComponent },
  { name: 'Mitarbeiter', purpose: 'Stellt jemanden aus dem Team vor', form: WorkerTemplateComponent },
  { name: 'Internet', purpose: 'Öffnet eine Webseite', form: WebTemplateComponent },
];
