/*
 * Explains why the assistant wants the microphone, or that it is off. While the permission can
 * still be asked for, the user may allow it or choose to type instead.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { PhoneAssistantModel } from '@/features/assistant/overlay/usePhoneAssistant';
import { Button } from '@/ui/controls/Button';
import { Note } from '@/ui/text/Note';
import { themed, useStyles } from '@/ui/theme/useStyles';

const promptStyles = themed(({ space }) => ({ prompt: { gap: space[3] } }));

export function MicPromptView({ mic }: Pick<PhoneAssistantModel, 'mic'>) {
  const t = useT();
  // Only `ask` leads to the request. Any other permission, and also a missing prompt, shows the
  // note that access was denied. The settings button depends on `openSettings`, which is absent
  // where the settings can't be opened.
  return (
    <View testID="assistant-mic-why" style={useStyles(promptStyles).prompt}>
      {mic.prompt?.permission === 'ask' ? (
        <>
          <Note icon="mic" tone="info">
            {t('assistant_micWhy')}
          </Note>
          <Button icon="mic" label={t('assistant_micAllow')} onPress={() => void mic.allow()} />
          <Button variant="secondary" icon="edit" label={t('assistant_typeInstead')} onPress={mic.dismiss} />
        </>
      ) : (
        <>
          <Note icon="alert" tone="danger">
            {t('assistant_micDenied')}
          </Note>
          {mic.openSettings && (
            <Button variant="secondary" icon="settings" label={t('assistant_micSettings')} onPress={mic.openSettings} />
          )}
        </>
      )}
    </View>
  );
}
