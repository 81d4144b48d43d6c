import { CompanyTable, integer, text } from './columns';

export const localTables = {
  rejected_documents: new CompanyTable(
    {
      company_id: text,
      doc_type: text,
      number: text,
      reason: text,
      message: text,
      payload: text,
      rejected_at: text,
      resolved_at: text,
      resolution: text,
      /** Of the upload that was refused. By it the notice finds its reason, which comes later. */
      transaction_id: text,
    },
    { localOnly: true },
  ),
  local_rejections_handled: new CompanyTable(
    {
      handled_at: text,
    },
    { localOnly: true },
  ),
  device_settings: new CompanyTable(
    {
      key: text,
      value: text,
    },
    { localOnly: true },
  ),
  report_cache: new CompanyTable(
    {
      cache_key: text,
      result: text,
      saved_at: text,
    },
    { localOnly: true, indexes: { key: ['cache_key'] } },
  ),
  image_uploads: new CompanyTable(
    {
      image_id: text,
      company_id: text,
      content_type: text,
      data: text,
      attempts: integer,
      last_error: text,
      created_at: text,
    },
    { localOnly: true, indexes: { image: ['image_id'] } },
  ),
};
