import { Content } from './content';

/** How far an embedded page may lead: its own site, its domain, or the addresses of the whitelist. */
export type WebRestrictionType = 'CurrentSite' | 'Domain' | 'Whitelist';

export class WebContent extends Content {
  constructor(
    /** Absent for a stored document. */
    readonly url: string | undefined,
    /** URL of a stored HTML document. */
    readonly filePath?: string,
    readonly restrictionType: WebRestrictionType = 'CurrentSite',
    readonly whitelist: string[] = [],
  ) {
    super('WebContent');
  }
}
