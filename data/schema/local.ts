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
      /** Who saved it, when somebody else was at work by then. */
      saved_by: text,
    },
    { localOnly: true },
  ),
  local_rejections_handled: new CompanyTable(
    {
      handled_at: text,
    },
    { localOnly: true },
  ),
  /** Who was signed in when a change was saved. A row holds for the changes after its number, up to the next row. */
  change_authors: new CompanyTable(
    {
      user_id: text,
      user_name: text,
      after_change: integer,
    },
    { localOnly: true },
  ),
  /** By its id in the queue, a transaction that waits until the person who saved it signs in again. */
  set_aside: new CompanyTable(
    {
      user_id: text,
      user_name: text,
      /** As the queue held them: a JSON list of their numbers and texts. */
      changes: text,
      synced_through: text,
      /** 1 once it is back in the queue: who saved it and what they knew then is still read here. */
      is_back: integer,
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
      /** Who added the picture; none on those of earlier versions. */
      user_id: text,
      content_type: text,
      data: text,
      attempts: integer,
      last_error: text,
      created_at: text,
    },
    { localOnly: true, indexes: { image: ['image_id'] } },
  ),
};
