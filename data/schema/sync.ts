import { CompanyTable, integer, text, time } from './columns';

export const syncTables = {
  sync_rejections: new CompanyTable({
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
    handled_at: time,
    created_at: time,
    updated_at: time,
  }),
  /**
   * One row for each company, written only by production servers, which use a separate sync service. The local service
   * writes none.
   */
  sync_progress: new CompanyTable({
    company_id: text,
    /** The server's own name for the last upload that the synced rows include, e.g. "upload-1207". */
    through: text,
  }),
};
