import { View } from 'react-native';
import { useCurrentMembership } from '@/core/app/accessors';
import { useT } from '@/core/messages/useT';
import { useSyncIndicator } from '@/core/sync/syncIndicator';
import { AssistantLaunchButton } from '../controls/AssistantLaunch';
import { SyncPill } from '../controls/SyncPill';
import { Note } from '../text/Note';
import { Text } from '../text/Text';
import { useShortWindow } from '../theme/useShortWindow';
import { themed, useStyles } from '../theme/useStyles';
import { useLargeText } from '../theme/useTextScale';

const headerStyles = themed(({ space }) => ({
  header: { gap: space[1] },
  row: { flexDirection: 'row', alignItems: 'center', gap: space[3] },
  text: { flex: 1 },
  name: { flexShrink: 1 },
  below: { alignItems: 'flex-start', gap: space[2] },
}));

/** The header of a hub screen: the company's name, and whether all changes are uploaded. */
export function CompanyHeader({ title }: { readonly title: string }) {
  const styles = useStyles(headerStyles);
  const t = useT();
  const large = useLargeText();
  const company = useCurrentMembership();
  const { state, pending, label, note } = useSyncIndicator();
  const inOneLine = useShortWindow() && !large;
  const name = (
    <Text variant="caption" numberOfLines={1} style={inOneLine ? styles.name : styles.text}>
      {company?.companyName}
    </Text>
  );
  const sync = <SyncPill state={state} pending={pending} label={t(label)} />;
  return (
    <View style={styles.header}>
      {!inOneLine && (
        <View style={styles.row}>
          {name}
          {sync}
        </View>
      )}
      <View style={large ? styles.below : styles.row}>
        <Text variant="title" numberOfLines={3} accessibilityRole="header" style={!large && styles.text}>
          {title}
        </Text>
        {inOneLine && name}
        {inOneLine && sync}
        <AssistantLaunchButton />
      </View>
      {note && (
        <Note icon="alert" tone="danger">
          {t(note)}
        </Note>
      )}
    </View>
  );
}
