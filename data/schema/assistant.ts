import { Table } from '@powersync/common';
import { integer, rowMeta, text } from './columns';

export const assistantTables = {
  ai_aliases: new Table(
    {
      kind: text,
      phrase: text,
      phrase_folded: text,
      lang: text,
      target_id: text,
      hits: integer,
      last_used_at: text,
      created_by: text,
      ...rowMeta,
    },
    { indexes: { phrase: ['company_id', 'kind', 'phrase_folded'] } },
  ),
  ai_preferences: new Table(
    {
      user_id: text,
      languages: text,
      speak_results: integer,
      confirm_before_send: integer,
      learning_enabled: integer,
      recent_enabled: integer,
      mic_gesture: text,
      vad_silence_ms: integer,
      org_id: text,
      company_id: text,
      hlc: text,
      sync_status: text,
      created_at: text,
      updated_at: text,
    },
    { indexes: { user: ['company_id', 'user_id'] } },
  ),
  ai_habits: new Table(
    {
      user_id: text,
      kind: text,
      key: text,
      count: integer,
      last_at: text,
      ...rowMeta,
    },
    { indexes: { user_kind: ['company_id', 'user_id', 'kind'] } },
  ),
};
