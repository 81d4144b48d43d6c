/*
 * Calls the settings hook once and hands its model down, so the groups work from the same reads
 * and saves. If the preferences can't be read, an error with a retry takes the place of the two
 * groups that edit them, while the others still render.
 */
import { useAssistantSettings } from '@/features/assistant/settings/useAssistantSettings';
import { ReadFailed } from '@/ui/page/PageStates';
import { CreditsGroup } from './CreditsGroup';
import { LearnedNamesGroup } from './LearnedNamesGroup';
import { LearningGroup } from './LearningGroup';
import { StorageGroup } from './StorageGroup';
import { VoiceGroup } from './VoiceGroup';

export function AssistantSection() {
  const model = useAssistantSettings();
  // Comes after the hook, because React needs the same hooks to run on every render.
  if (!model.visible) return null;
  return (
    <>
      {model.prefsRead.error ? (
        <ReadFailed error={model.prefsRead.error} retry={model.prefsRead.retry} />
      ) : (
        <>
          <VoiceGroup model={model} />
          <LearningGroup model={model} />
        </>
      )}
      <LearnedNamesGroup model={model} />
      <CreditsGroup model={model} />
      {model.org && <StorageGroup org={model.org} />}
    </>
  );
}
