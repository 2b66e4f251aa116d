import { formatDate } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { ArrivalSpeech } from '../../interaction/arrival-speech';
import { BoardState } from './board-state';
import { DateSimulation } from './date-simulation';

/** Tells people who can't see it which board they are on, and which day it shows. */
@Injectable()
export class BoardSpeech {
  private readonly state = inject(BoardState);
  private readonly dateSimulation = inject(DateSimulation);
  private readonly gridService = inject(GridService);
  private readonly arrivalSpeech = inject(ArrivalSpeech);

  playGridAudio(): Promise<void> {
    const gridId = this.state.currentGridId();
    return this.arrivalSpeech.tell(
      // A scan goes on without the name, if need be.
      async () => [...this.nameDay(), await this.nameBoard(gridId).catch(() => 'Ebene')].join('. '),
      () => gridId === this.state.currentGridId(),
    );
  }

  /** Only who looks at another day needs to hear which. */
  private nameDay(): string[] {
    return this.dateSimulation.isAnotherDay() ? [formatDate(this.dateSimulation.simulatedDate(), 'EEEE, d. MMMM', 'de')] : [];
  }

  private async nameBoard(gridId: number): Promise<string> {
    if (await firstValueFrom(this.gridService.isRoot(gridId))) return 'Startebene';
    const leading = await firstValueFrom(this.gridService.getParentPanel(gridId));
    return `Ebene. ${leading?.name ?? ''}`;
  }
}
