/*
 * Shows the user's account, details of the app and its sync state, and a sign-out button. All data
 * come from one call of `useAboutSettings`. Signing out runs through `useAction`, whose busy flag
 * the button displays.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useAboutSettings } from '@/core/settings/useAboutSettings';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { SyncPill } from '@/ui/controls/SyncPill';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { Divided, Group } from '../blocks/Group';
import { InfoRow } from '../blocks/InfoRow';

/**
 * `disc` is a circle, because its radius is full and its sides are equal. `texts` takes the
 * remaining width, so a long name or email is cut off after one line.
 */
const aboutStyles = themed(({ colors, radius, space }) => ({
  account: { flexDirection: 'row', gap: space[3], padding: space[4] },
  disc: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    backgroundColor: colors.primarySoft,
  },
  initial: { color: colors.onPrimarySoft },
  texts: { flex: 1 },
  email: { marginBottom: space[2] },
}));

export function AboutSection() {
  const styles = useStyles(aboutStyles);
  const t = useT();
  // `app` collects the remaining fields, among them the version, the platform and the device id.
  const { user, company, role, customRoleName, sync, signOut, ...app } = useAboutSettings();
  const signingOut = useAction(signOut);
  // Uses `||` and not `??`, because a blank name must also give way: a name of two spaces is
  // trimmed to '' and the email is used. With neither, '?' remains, so `name` is never empty.
  const name = user?.name.trim() || user?.email.trim() || '?';
  // Spreading the name splits it by code points, so an emoji at the start is not cut in half, as
  // `name[0]` would do. A custom role name is shown as it was written, while `role` is a message
  // key and gets translated.
  return (
    <>
      <Group title={t('account')}>
        <View style={styles.account}>
          <View style={styles.disc}>
            <Text aria-hidden variant="heading" style={styles.initial}>
              {[...name][0]?.toUpperCase()}
            </Text>
          </View>
          <View style={styles.texts}>
            <Text variant="heading" numberOfLines={1}>
              {name}
            </Text>
            <Text variant="caption" numberOfLines={1} style={styles.email}>
              {user?.email}
            </Text>
            <StatusBadge tone="primary" label={`${company} · ${customRoleName ?? t(role)}`} />
          </View>
        </View>
      </Group>
      <Group title={t('settings_about')}>
        <Divided>
          <InfoRow mono label={t('about_version')} value={app.appVersion} />
          <InfoRow label={t('about_platform')} value={t(app.platform)} />
          <InfoRow mono label={t('about_device')} value={app.deviceId} />
          <InfoRow
            label={t('about_sync')}
            value={<SyncPill state={sync.state} pending={sync.pending} label={t(sync.label)} />}
          />
        </Divided>
      </Group>
      <Button
        variant="secondary"
        icon="log-out"
        label={t('logout')}
        busy={signingOut.busy}
        onPress={() => void signingOut.run()}
      />
    </>
  );
}
