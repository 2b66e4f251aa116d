import { readFileSync } from 'node:fs';
import path from 'node:path';

/** Something that stands in the way of the start and that people at the terminal, or their support, can put right. */
export class SetupFault extends Error {}

/** The terminal's configuration file, which the application reads as its own `assets/appsettings.json`, too. */
export class TerminalConfig {
  private proxyUrl: string | undefined;

  constructor(readonly file: string) {}

  /**
   * Where the terminal's local proxy answers; paths are appended to it as they are. Read once.
   * @throws SetupFault while the file can't be used
   */
  get localProxyUrl(): string {
    return (this.proxyUrl ??= this.read());
  }

  private read(): string {
    const name = path.basename(this.file);
    let values: Record<string, unknown> | null;
    try {
      values = JSON.parse(readFileSync(this.file, 'utf8')) as Record<string, unknown> | null;
    } catch (error) {
      console.error(`${this.file} can't be read:`, error);
      throw new SetupFault(`Die Konfigurationsdatei „${name}“ fehlt oder ist beschädigt. Bitte die Datei berichtigen: ${this.file}`);
    }
    for (const key of ['coreUrl', 'localProxyUrl']) {
      const value = values?.[key];
      if (typeof value === 'string' && URL.canParse(value)) continue;
      throw new SetupFault(`In der Konfigurationsdatei „${name}“ fehlt die Adresse „${key}“. Bitte die Datei berichtigen: ${this.file}`);
    }
    return values?.['localProxyUrl'] as string;
  }
}
