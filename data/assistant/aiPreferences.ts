/*
 * Translates a user's assistant settings between a database row and a typed object. Reading goes
 * through `mapAiPreferences`, which gives the defaults when there is no row, and writing goes
 * through `aiPreferenceColumns`, which converts each given field with the `columns` table. Both
 * directions use the same clamp for the silence.
 */
import type { Row } from '../store/database';
import { columnsOf, type FieldColumns, flag } from '../store/fieldColumns';
import { jsonTexts } from '../store/jsonText';
import { bool, int, str } from '../store/rowReaders';
import type { ColumnRecord } from '../store/sql';

/** A user's settings for the assistant in one company. */
export interface AiPreferences {
  readonly languages: readonly string[];
  readonly speakResults: boolean;
  readonly micGesture: 'hold' | 'tap';
  readonly confirmBeforeSend: boolean;
  readonly learningEnabled: boolean;
  readonly recentEnabled: boolean;
  /** The length of the silence that ends a spoken question. */
  readonly vadSilenceMs: number;
}

export const DEFAULT_AI_PREFERENCES: AiPreferences = {
  languages: [],
  speakResults: true,
  micGesture: 'hold',
  confirmBeforeSend: false,
  learningEnabled: true,
  recentEnabled: true,
  vadSilenceMs: 1500,
};

/** A shorter silence could be a breath in the middle of a question. */
export const AI_VAD_SILENCE_MIN_MS = 500;
export const AI_VAD_SILENCE_MAX_MS = 5000;

export function clampVadSilenceMs(value: number | null | undefined): number {
  // NaN would pass through `Math.min` and `Math.max` unchanged, so anything that is not a finite
  // number gives the default of 1500.
  if (typeof value !== 'number' || !Number.isFinite(value)) return DEFAULT_AI_PREFERENCES.vadSilenceMs;
  // 1234.6 becomes 1235, 200 becomes 500 and 9000 becomes 5000.
  return Math.min(Math.max(Math.round(value), AI_VAD_SILENCE_MIN_MS), AI_VAD_SILENCE_MAX_MS);
}

export function mapAiPreferences(rows: readonly Row[]): AiPreferences {
  const [row] = rows;
  if (!row) return DEFAULT_AI_PREFERENCES;
  // An existing row is not filled up from the defaults: a flag without a value reads as false,
  // even where the default is true. Any gesture other than "tap" reads as "hold".
  return {
    languages: jsonTexts(str(row, 'languages')),
    speakResults: bool(row, 'speak_results'),
    micGesture: row.mic_gesture === 'tap' ? 'tap' : 'hold',
    confirmBeforeSend: bool(row, 'confirm_before_send'),
    learningEnabled: bool(row, 'learning_enabled'),
    recentEnabled: bool(row, 'recent_enabled'),
    vadSilenceMs: clampVadSilenceMs(int(row, 'vad_silence_ms')),
  };
}

const columns: FieldColumns<AiPreferences> = {
  languages: ['languages', (languages) => JSON.stringify(languages)],
  speakResults: ['speak_results', flag],
  micGesture: ['mic_gesture', (gesture) => gesture],
  confirmBeforeSend: ['confirm_before_send', flag],
  learningEnabled: ['learning_enabled', flag],
  recentEnabled: ['recent_enabled', flag],
  vadSilenceMs: ['vad_silence_ms', clampVadSilenceMs],
};

/** The columns to write for the given preferences. */
export const aiPreferenceColumns = (given: Partial<AiPreferences>): ColumnRecord => columnsOf(columns, given);
