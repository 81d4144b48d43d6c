/*
 * Declares the assistant's tables for phrases, preferences and habits, which `schema.ts` merges
 * into the company's schema. They are not local-only, so changes to them are queued for upload.
 */
import { CompanyTable, flag, integer, rowMeta, stamp, text, time } from './columns';

/**
 * `ai_preferences` lists its owner and sync columns itself instead of spreading `rowMeta`, and has
 * no `deleted_at`: `deleteRow`, which sets that column, does not fit it.
 */
export const assistantTables = {
  ai_aliases: new CompanyTable(
    {
      kind: text,
      phrase: text,
      phrase_folded: text,
      lang: text,
      target_id: text,
      hits: integer,
      last_used_at: time,
      created_by: text,
      ...rowMeta,
    },
    { indexes: { phrase: ['company_id', 'kind', 'phrase_folded'] } },
  ),
  ai_preferences: new CompanyTable(
    {
      user_id: text,
      languages: text,
      speak_results: flag,
      confirm_before_send: flag,
      learning_enabled: flag,
      recent_enabled: flag,
      mic_gesture: text,
      vad_silence_ms: integer,
      org_id: text,
      company_id: text,
      hlc: stamp,
      sync_status: text,
      created_at: time,
      updated_at: time,
    },
    { indexes: { user: ['company_id', 'user_id'] } },
  ),
  ai_habits: new CompanyTable(
    {
      user_id: text,
      kind: text,
      key: text,
      count: integer,
      last_at: time,
      ...rowMeta,
    },
    { indexes: { user_kind: ['company_id', 'user_id', 'kind'] } },
  ),
};
