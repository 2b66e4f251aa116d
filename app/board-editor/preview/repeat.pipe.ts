import { Pipe, type PipeTransform } from '@angular/core';

/** `@for (index of 3 | repeat; track index)`: 0, 1, 2. */
@Pipe({ name: 'repeat' })
export class RepeatPipe implements PipeTransform {
  transform(count: number): number[] {
    return Array.from({ length: count }, (_, index) => index);
  }
}
