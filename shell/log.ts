import { appendFileSync, mkdirSync, renameSync, statSync } from 'node:fs';
import path from 'node:path';
import { format } from 'node:util';
import type { ShellWindow } from './window/shell-window';

const levels = ['log', 'info', 'warn', 'error', 'debug'] as const;
type Level = (typeof levels)[number];

/** A full file makes room for the next one and is kept until that is full, too: terminals run for years. */
const fullFile = 5 * 1024 * 1024;

export class FileLog {
  constructor(readonly file: string) {
    mkdirSync(path.dirname(file), { recursive: true });
  }

  write(level: Level, text: string): void {
    const line = `${new Date().toISOString()} [${level}] ${text.replace(/\r?\n/g, '\\n')}\n`;
    try {
      if ((statSync(this.file, { throwIfNoEntry: false })?.size ?? 0) > fullFile) renameSync(this.file, `${this.file}.old`);
      appendFileSync(this.file, line);
    } catch {
      // A full or broken disk is no reason to take the boards away.
    }
  }
}

/** Sends what this program writes to its console to the log file as well. */
export function initLogging(log: FileLog): void {
  for (const level of levels) {
    const print = console[level].bind(console);
    console[level] = (...values: unknown[]) => {
      log.write(level, format(...values));
      print(...values);
    };
  }
}

/** Lets the window's pages write to the log file. */
export function acceptPageLog(log: FileLog, window: ShellWindow): void {
  window.onRequest('log', (level, ...texts) => {
    if (levels.includes(level as Level)) log.write(level as Level, `[page] ${texts.join(' ')}`);
  });
}
