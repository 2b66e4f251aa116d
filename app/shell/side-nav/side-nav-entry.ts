import { Role } from '../../model/users/role';
import type { MenuEntry } from '../menu-entry';

/** What decides which entries a person sees. */
export interface SideNavSituation {
  readonly roles: readonly Role[];
  /** The current board's settings may be changed. Absent: not known yet. */
  readonly canEditGrid?: boolean;
  /** Absent: not known yet. */
  readonly hasTerminals?: boolean;
}

export interface SideNavEntry extends MenuEntry {
  label: string;
  icon: string;
  /** Opened in a new tab, in place of a command. */
  url?: string;
  /** Route patterns for which the entry is marked as the current one. */
  highlightRoutes?: readonly string[];
  items?: readonly SideNavEntry[];
  /** Absent: for everybody. No answer: not known yet. */
  isFor?: (situation: SideNavSituation) => boolean | undefined;
}

export const forRoles =
  (...allowed: Role[]) =>
  ({ roles }: SideNavSituation): boolean =>
    allowed.some((role) => roles.includes(role));

export const forTerminalStaff = ({ roles, hasTerminals }: SideNavSituation) => roles.includes(Role.Coordinator) && hasTerminals;
