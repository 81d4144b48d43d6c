import { Table } from '@powersync/common';
import { integer, text } from './columns';

export const syncTables = {
  sync_rejections: new Table({
    org_id: text,
    company_id: text,
    device_id: text,
    op_id: text,
    document_id: text,
    doc_type: text,
    reason: text,
    message: text,
    series_id: text,
    series_next_number: integer,
    payload: text,
    handled_at: text,
    created_at: text,
    updated_at: text,
  }),
};
