import { signal } from '@angular/core';
import type { MediaKind } from './media-kind';

export type MediaPoolEntry = MediaPoolDirectory | MediaPoolFile;

/**
 * A folder of the media pool. Screens, selection and clipboard share one record and change it in place; what changes is
 * a signal inside, so that everything that shows it follows. Its lists are replaced, never changed themselves.
 */
export class MediaPoolDirectory {
  private readonly currentName;
  private readonly currentDirectories;
  private readonly currentFiles;

  constructor(
    readonly id: number | string,
    name: string,
    directories: readonly MediaPoolDirectory[],
    files: readonly MediaPoolFile[],
    readonly isLoaded: boolean,
    /** Lies in the recycle bin. */
    readonly isDeleted: boolean,
    readonly size: number,
  ) {
    this.currentName = signal(name);
    this.currentDirectories = signal(directories);
    this.currentFiles = signal(files);
  }

  get name(): string {
    return this.currentName();
  }
  set name(name: string) {
    this.currentName.set(name);
  }

  get directories(): readonly MediaPoolDirectory[] {
    return this.currentDirectories();
  }
  set directories(directories: readonly MediaPoolDirectory[]) {
    this.currentDirectories.set(directories);
  }

  get files(): readonly MediaPoolFile[] {
    return this.currentFiles();
  }
  set files(files: readonly MediaPoolFile[]) {
    this.currentFiles.set(files);
  }
}

/** A file of the media pool; shared and changed in place like its folder. */
export class MediaPoolFile {
  private readonly currentName;

  constructor(
    /** Of the entry, not of the stored file. */
    readonly id: number | string,
    /** Of the stored file; with an "m" before it for videos. */
    readonly fileGuid: string,
    fileName: string,
    readonly fileType: MediaKind,
    /** Bytes. */
    readonly fileSize: number,
    readonly isDeleted: boolean,
  ) {
    this.currentName = signal(fileName);
  }

  get fileName(): string {
    return this.currentName();
  }
  set fileName(name: string) {
    this.currentName.set(name);
  }
}

export function nameOf(entry: MediaPoolEntry): string {
  return entry instanceof MediaPoolDirectory ? entry.name : entry.fileName;
}

export function setName(entry: MediaPoolEntry, name: string): void {
  if (entry instanceof MediaPoolDirectory) entry.name = name;
  else entry.fileName = name;
}

/** The same for all records of an entry: every load and every search makes new ones. */
export function keyOf(entry: MediaPoolEntry): string {
  return `${entry instanceof MediaPoolDirectory ? 'directory' : 'file'} ${entry.id}`;
}
