import type { MetaInfoDisplay } from '../../model/board/meta-info-display';

/** Whether an object was changed since it was opened, and what its information panel shows now. */
export interface EditCheckResult {
  wasEdited: boolean;
  meta: MetaInfoDisplay;
}
