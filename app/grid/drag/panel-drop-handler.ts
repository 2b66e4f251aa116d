import type { Observable } from 'rxjs';
import type { ToastService } from '../../core/dialogs/toast/toast.service';
import type { DraggedItemService } from './dragged-item';

/** One of the two things of a drop: what was dragged, or what lies at the destination. */
export class PanelDropHandler<Item> {
  constructor(
    private readonly service: DraggedItemService<Item>,
    private readonly toastService: ToastService,
    private readonly item: Item,
  ) {}

  canBeMoved(): boolean {
    return this.service.canBeMoved(this.item);
  }

  canBeDeleted(): boolean {
    return this.service.canBeRemoved(this.item);
  }

  move(row: number, column: number): Observable<void> {
    return this.service.move(this.item, row, column);
  }

  delete(): Observable<void> {
    return this.service.remove(this.item);
  }

  restore(): Observable<void> {
    return this.service.restore(this.item);
  }

  copy(row: number, column: number): Observable<void> {
    return this.service.copy(this.item, row, column);
  }

  movingForbiddenToast(): void {
    this.toastService.error('Verschieben nicht erlaubt', this.service.dragForbiddenText(this.item));
  }
}
