/*
 * Reads, changes and packs zip archives in memory. An archive is a plain map that the caller holds
 * and hands in each time; the service keeps nothing itself. It starts with `create` or
 * `loadExisting`, the other methods work on that same map, and only `toBlob` makes bytes of it.
 */
import { Injectable } from '@angular/core';
import { unzip, zip } from 'fflate';

/** The files of an archive by their paths, in order. */
export type ZipArchive = Map<string, Blob>;

@Injectable({ providedIn: 'root' })
export class ZipArchiveService {
  create(): ZipArchive {
    return new Map();
  }

  async loadExisting(bytes: Blob): Promise<ZipArchive> {
    const packed = new Uint8Array(await bytes.arrayBuffer());
    // `unzip` answers by callback; an error, such as for bytes that are no archive, becomes a
    // rejection for the caller.
    const files = await new Promise<Record<string, Uint8Array>>((resolve, reject) =>
      unzip(packed, (error, unpacked) => (error ? reject(error) : resolve(unpacked))),
    );
    return new Map(Object.entries(files).map(([path, file]) => [path, new Blob([file as Uint8Array<ArrayBuffer>])]));
  }

  /**
   * A file already at this path is replaced and keeps its place in the order.
   */
  write(archive: ZipArchive, path: string, data: Blob | string): void {
    archive.set(path, typeof data === 'string' ? new Blob([data]) : data);
  }

  writeJson(archive: ZipArchive, path: string, value: unknown): void {
    this.write(archive, path, JSON.stringify(value));
  }

  async toBlob(archive: ZipArchive): Promise<Blob> {
    // All files are read at the same time, yet `Promise.all` returns them in the order of the map.
    const entries = [...archive].map(async ([path, data]) => [path, new Uint8Array(await data.arrayBuffer())] as const);
    const files = Object.fromEntries(await Promise.all(entries));
    const packed = await new Promise<Uint8Array>((resolve, reject) =>
      zip(files, (error, bytes) => (error ? reject(error) : resolve(bytes))),
    );
    return new Blob([packed as Uint8Array<ArrayBuffer>], { type: 'application/zip' });
  }

  readBlob(archive: ZipArchive, path: string): Blob | undefined {
    return archive.get(path);
  }

  async readString(archive: ZipArchive, path: string): Promise<string | undefined> {
    return archive.get(path)?.text();
  }

  /**
   * A missing file gives undefined, but text that isn't JSON rejects. The caller answers for `T`,
   * which isn't checked.
   */
  async readJson<T>(archive: ZipArchive, path: string): Promise<T | undefined> {
    const text = await this.readString(archive, path);
    return text === undefined ? undefined : (JSON.parse(text) as T);
  }

  remove(archive: ZipArchive, path: string): void {
    archive.delete(path);
  }

  getFilePaths(archive: ZipArchive): string[] {
    return [...archive.keys()];
  }
}
