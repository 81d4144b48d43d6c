import type { Row, SqlValue } from '../store/database';
import { jsonTexts } from '../store/jsonText';
import { bool, int, str } from '../store/rowReaders';

/** How one user wants the assistant to behave in one company. */
export interface AiPreferences {
  readonly languages: readonly string[];
  readonly speakResults: boolean;
  readonly micGesture: 'hold' | 'tap';
  readonly confirmBeforeSend: boolean;
  readonly learningEnabled: boolean;
  readonly recentEnabled: boolean;
  /** The silence that ends a spoken question. */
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

/** Shorter, a breath would end the question. */
export const AI_VAD_SILENCE_MIN_MS = 500;
export const AI_VAD_SILENCE_MAX_MS = 5000;

export function clampVadSilenceMs(value: number | null | undefined): number {
  if (typeof value !== 'number' || !Number.isFinite(value)) return DEFAULT_AI_PREFERENCES.vadSilenceMs;
  return Math.min(Math.max(Math.round(value), AI_VAD_SILENCE_MIN_MS), AI_VAD_SILENCE_MAX_MS);
}

export function mapAiPreferences(rows: readonly Row[]): AiPreferences {
  const [row] = rows;
  if (!row) return DEFAULT_AI_PREFERENCES;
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

const flag = (value: boolean) => (value ? 1 : 0);

/** The columns of the preferences that are given. */
export function aiPreferenceColumns(given: Partial<AiPreferences>): Record<string, SqlValue> {
  const columns: Record<string, SqlValue> = {};
  if (given.languages !== undefined) columns.languages = JSON.stringify(given.languages);
  if (given.speakResults !== undefined) columns.speak_results = flag(given.speakResults);
  if (given.micGesture !== undefined) columns.mic_gesture = given.micGesture;
  if (given.confirmBeforeSend !== undefined) columns.confirm_before_send = flag(given.confirmBeforeSend);
  if (given.learningEnabled !== undefined) columns.learning_enabled = flag(given.learningEnabled);
  if (given.recentEnabled !== undefined) columns.recent_enabled = flag(given.recentEnabled);
  if (given.vadSilenceMs !== undefined) columns.vad_silence_ms = clampVadSilenceMs(given.vadSilenceMs);
  return columns;
}
