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
  /** One row a company, from a server with a sync service of its own behind it. The local service writes none. */
  sync_progress: new CompanyTable({
    company_id: text,
    /** The last upload that the company's rows hold, by the server's own count. */
    through: text,
  }),
};
