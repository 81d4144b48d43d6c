/*
 * Shows the remaining credits and this month's use side by side, or a waiting state until the
 * service has answered. Everything hangs on `credits.status`: only `ready` gives access to the
 * figures, and any other status goes to `AwaitingService` together with the model's retry. The
 * group only reads the model and saves nothing.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { SideBySide } from '@/ui/page/SideBySide';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { Group, Inset } from '../blocks/Group';
import { AwaitingService } from './AwaitingService';
import type { AssistantGroupProps } from './PreferenceSwitch';

const creditStyles = themed(({ colors, fontSize, fontWeight }) => ({
  value: { fontSize: fontSize.xl, fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
  low: { color: colors.warning },
}));

/**
 * The group role and label let a screen reader connect the figure with its caption. `low` is
 * optional: without it the figure keeps the normal text colour.
 */
function Credits({ label, value, low }: { readonly label: string; readonly value: string; readonly low?: boolean }) {
  const styles = useStyles(creditStyles);
  return (
    <View role="group" aria-label={label}>
      <Text variant="caption">{label}</Text>
      <Text style={[styles.value, low && styles.low]}>{value}</Text>
    </View>
  );
}

export function CreditsGroup({ model: { credits, retryCredits } }: AssistantGroupProps) {
  const t = useT();
  return (
    <Group title={t('aiSettings_credits')}>
      <Inset>
        <Text variant="caption">{t('aiSettings_creditsHelp')}</Text>
        {credits.status === 'ready' ? (
          <>
            <SideBySide>
              <Credits label={t('aiSettings_creditsLeft')} value={credits.left} low={credits.low} />
              <Credits label={t('aiSettings_monthUsed')} value={credits.monthUsed} />
            </SideBySide>
            {credits.low && (
              <Note icon="info" tone="info">
                {t('aiSettings_creditsLow')}
              </Note>
            )}
          </>
        ) : (
          <AwaitingService status={credits.status} offlineText="aiSettings_needsInternet" retry={retryCredits} />
        )}
      </Inset>
    </Group>
  );
}
