import type { HelpTopic } from '@/core/settings/useHelpTopics';

/**
 * The texts of a help topic for a `SettingRow`. A body that only repeats the summary is left out, and the row then has
 * no help button.
 */
export const topicTexts = (topic: HelpTopic | null) => ({
  summary: topic?.summary,
  helpBody: topic?.body === topic?.summary ? undefined : topic?.body,
});
