import { Injectable } from '@angular/core';
import type { ConfirmationService } from 'primeng/api';
import { Observable } from 'rxjs';

/** Asks a yes-or-no question. */
@Injectable({ providedIn: 'root' })
export class ConfirmationHelper {
  /** The question appears in the pop-up that belongs to the given confirmation service; closing it means "Nein". */
  getConfirmation(confirmationService: ConfirmationService, message: string, header: string): Observable<boolean> {
    return new Observable<boolean>((subscriber) => {
      const answer = (isYes: boolean) => () => {
        subscriber.next(isYes);
        subscriber.complete();
      };
      confirmationService.confirm({
        message,
        header,
        acceptLabel: 'Ja',
        rejectLabel: 'Nein',
        accept: answer(true),
        reject: answer(false),
      });
    });
  }
}
