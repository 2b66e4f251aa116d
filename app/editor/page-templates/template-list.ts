import type { SortMeta } from 'primeng/api';
import type { PageTemplate } from '../../model/templates/page-template';
import { compareNames } from '../../model/texts/comparing';

/** Who looks at the templates, and which of them he wants to see. */
export interface TemplateFilter {
  userGuid: string;
  isAdmin: boolean;
  showOnlyOwnTemplates: boolean;
  /** Those that others keep for themselves; only coordinators see them. */
  showUnsharedTemplates: boolean;
}

export function isOwn({ creatorData }: PageTemplate, userGuid: string): boolean {
  return creatorData.creatorId === userGuid;
}

/** His own come first. */
export function ownFirst(templates: readonly PageTemplate[], userGuid: string): PageTemplate[] {
  return [...templates.filter((template) => isOwn(template, userGuid)), ...templates.filter((template) => !isOwn(template, userGuid))];
}

export function filterTemplates(
  templates: readonly PageTemplate[],
  { userGuid, isAdmin, showOnlyOwnTemplates, showUnsharedTemplates }: TemplateFilter,
): PageTemplate[] {
  const isOffered = ({ isShared }: PageTemplate) => !showOnlyOwnTemplates && (isShared || (isAdmin && showUnsharedTemplates));
  return templates.filter((template) => isOwn(template, userGuid) || isOffered(template));
}

/** The last entry decides first: the one that was added last. */
export function sortTemplates(templates: PageTemplate[], sortMeta: readonly SortMeta[]): void {
  for (const { field, order } of sortMeta) {
    templates.sort((a, b) => order * compare(valueOf(a, field), valueOf(b, field)));
  }
}

type Value = string | Date | undefined;

function valueOf({ name, creatorData: { creator, createdAt } }: PageTemplate, field: string): Value {
  return { name, user: `${creator.firstName} ${creator.lastName}`, created: createdAt }[field];
}

function compare(a: Value, b: Value): number {
  if (a == null || b == null) return Number(a != null) - Number(b != null);
  if (typeof a === 'string' && typeof b === 'string') return compareNames(a, b);
  return a > b ? 1 : a < b ? -1 : 0;
}
