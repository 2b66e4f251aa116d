/*
 * Describes a named page template that points to its content by two separate ids instead of
 * holding it.
 */
import type { CreateInformation } from '../board/create-information';

export class PageTemplate {
  constructor(
    readonly id: number,
    readonly name: string,
    readonly contentReferenceId: number,
    readonly contentId: number,
    readonly isShared: boolean,
    readonly creatorData: CreateInformation,
  ) {}
}
