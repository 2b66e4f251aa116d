import { Pipe, type PipeTransform } from '@angular/core';
import dayjs from 'dayjs';
import { readMoment } from '../../model/mappers/reading';

/** When something in a log happened, as people read it. */
@Pipe({ name: 'logTime' })
export class LogTimePipe implements PipeTransform {
  transform(moment: string | null | undefined): string {
    return moment ? dayjs(readMoment(moment)).format('DD.MM.YYYY HH:mm') : '-';
  }
}
