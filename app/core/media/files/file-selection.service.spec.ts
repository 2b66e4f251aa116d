/*
 * Checks the endings added to the media types: "audio/mp3" gains ".mp3", while "image/svg+xml"
 * stays alone because of its plus sign.
 */
import { TestBed } from '@angular/core/testing';
import { FileSelectionService } from './file-selection.service';

it('offers files by their endings, too, since not every browser knows each type', () => {
  void TestBed.inject(FileSelectionService).selectFiles('audio/mp3,image/svg+xml,application/pdf', false);
  const inputs = document.querySelectorAll<HTMLInputElement>('input[type=file]');
  // The service appends its input to the body, so the last one is its own.
  expect([...inputs].at(-1)?.accept).toBe('audio/mp3,.mp3,image/svg+xml,application/pdf,.pdf');
});
