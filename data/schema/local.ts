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
      /** When the app told the user about the notice. Null until then. */
      told_at: text,
      /**
       * Id of the refused upload's transaction. The reason for the refusal arrives later by sync, and can be matched by
       * this id.
       */
      transaction_id: text,
      /**
       * Name of the user who saved the record, if another user was signed in when it was refused. Null otherwise, or if
       * it is not known, e.g. for a refused edit.
       */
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
  /**
   * Which user saved which queued changes. A row applies to the changes numbered above `after_change`, up to the next
   * row.
   */
  change_authors: new CompanyTable(
    {
      user_id: text,
      user_name: text,
      after_change: integer,
    },
    { localOnly: true },
  ),
  /**
   * Transactions taken out of the upload queue until the user who saved them signs in again. `id` is the transaction's
   * id in the queue.
   */
  set_aside: new CompanyTable(
    {
      user_id: text,
      user_name: text,
      /** JSON list of the transaction's queue entries, each with its id and its unchanged text. */
      changes: text,
      synced_through: text,
      /**
       * 1 once the transaction is in the upload queue again. The row is kept until the upload, which reads its user and
       * `synced_through`.
       */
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
      /** The user who added the picture. Null if unknown, e.g. on rows from earlier versions of the app. */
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
