export const VAD_SILENCE_PRESETS: readonly number[] = [1000, 1500, 2000, 3000];
export const RETENTION_PRESETS: readonly number[] = [30, 90, 365];
export const RETENTION_MIN_DAYS = 1;
export const RETENTION_MAX_DAYS = 3650;

/** Adds the current value if it is not a preset. Otherwise no option would be selected. */
const withCurrent = (presets: readonly number[], current: number | null) =>
  [...new Set(current === null ? presets : [...presets, current])].sort((a, b) => a - b);

export const vadSilenceOptions = (currentMs: number | null) =>
  withCurrent(VAD_SILENCE_PRESETS, currentMs).map((ms) => ({ ms, seconds: String(ms / 1000) }));

export const retentionOptions = (currentDays: number | null) => withCurrent(RETENTION_PRESETS, currentDays);

export const retentionValid = (days: number) =>
  Number.isInteger(days) && days >= RETENTION_MIN_DAYS && days <= RETENTION_MAX_DAYS;
