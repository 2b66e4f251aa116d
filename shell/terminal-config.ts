import { readFileSync } from 'node:fs';
import path from 'node:path';

/** Something that stands in the way of the start and that people at the terminal, or their support, can put right. */
export class SetupFault extends Error {}

/** The terminal's configuration file, which holds the application's settings, too. */
export class TerminalConfig {
  private values: Record<string, unknown> | undefined;

  constructor(private readonly file: string) {}

  /**
   * Read once.
   * @throws SetupFault while the file can't be used
   */
  get settings(): Record<string, unknown> {
    return (this.values ??= this.read());
  }

  /**
   * Where the terminal's local proxy answers; paths are appended to it as they are.
   * @throws SetupFault while the file can't be used
   */
  get localProxyUrl(): string {
    return this.settings['localProxyUrl'] as string;
  }

  private read(): Record<string, unknown> {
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
    // Paths are appended to services as they are.
    const services = Object.entries(values ?? {}).filter(
      ([key, value]) => /^(core|admin|ai|h5p|converter|localProxy)Url$/.test(key) && value,
    );
    return { ...values, ...Object.fromEntries(services.map(([key, value]) => [key, String(value).replace(/\/?$/, '/')])) };
  }
}
