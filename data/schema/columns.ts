import { column } from '@powersync/common';

export const { text, integer } = column;

/** Who owns a row, when it was written and whether it still waits for upload. */
export const rowMeta = {
  org_id: text,
  company_id: text,
  hlc: text,
  sync_status: text,
  created_at: text,
  updated_at: text,
  deleted_at: text,
};
