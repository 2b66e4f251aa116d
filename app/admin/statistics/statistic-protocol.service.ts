/*
 * Puts a click statistic on paper as a landscape page: a block of facts on what was evaluated,
 * some blank lines, then a picture of the chart. It only builds the description; the injected PDF
 * service gets that together with the layout's revision and promises the file.
 */
import { Injectable, inject } from '@angular/core';
import dayjs from 'dayjs';
import type { TDocumentDefinitions } from 'pdfmake/interfaces';
import { blankLine, protocolFacts } from '../../core/media/pdf/protocol-layout';
import { type PdfFile, ProtocolPdfService } from '../../core/media/pdf/protocol-pdf.service';

/** Of this document's layout. */
const REVISION = 1;

/** Describes the PDF document of a click statistic. */
@Injectable({ providedIn: 'root' })
export class StatisticProtocolService {
  private readonly protocolPdfService = inject(ProtocolPdfService);

  createPDF(
    view: string,
    gridName: string,
    considerSublevel: boolean,
    isLimited: boolean,
    start: Date,
    end: Date,
    chart: HTMLCanvasElement,
  ): Promise<PdfFile> {
    const sublevels = considerSublevel ? 'Unterebenen werden beachtet.' : 'Unterebenen werden nicht beachtet.';
    // The canvas is read right here, so the chart has to be fully drawn when this is called. `fit`
    // keeps the proportions: a canvas of 1600 by 400 comes out 741.89 wide and about 185 high.
    const document: TDocumentDefinitions = {
      pageOrientation: 'landscape',
      content: [
        protocolFacts('Statistik Export', [
          ['Ansicht', view],
          ['Ebene', gridName],
          ['Zeitraum', `${dayjs(start).format('DD.MM.YYYY')} - ${dayjs(end).format('DD.MM.YYYY')}`],
          ['Hinweise', isLimited ? `${sublevels} Es werden maximal 15 Tasten dargestellt.` : sublevels],
        ]),
        [blankLine, blankLine, blankLine],
        // The document builder takes PNG pictures apart, pixel by pixel, while nothing else moves on the screen.
        { image: chart.toDataURL('image/jpeg', 0.95), fit: [741.89, 250] },
      ],
    };
    return this.protocolPdfService.create(REVISION, document);
  }
}
