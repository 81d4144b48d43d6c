import type { HelpTopic } from '@/core/settings/useHelpTopics';

/** A row has a help button only where there is more to read. */
export const topicTexts = (topic: HelpTopic | null) => ({
  summary: topic?.summary,
  helpBody: topic?.body === topic?.summary ? undefined : topic?.body,
});
