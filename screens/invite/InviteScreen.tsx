import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { usePrefs, useSession } from '@/core/app/accessors';
import { useT } from '@/core/messages/useT';
import { inviteAfterSignIn } from '@/core/navigation/guard';
import { paths } from '@/core/navigation/paths';
import { useInvitation } from '@/core/session/invitation';
import { useRouteParams } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { ErrorBanner } from '@/ui/page/ErrorBanner';
import { Screen } from '@/ui/page/Screen';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { Logo } from '../auth/Logo';
import { useStartAt } from '../root/useStartAt';

const inviteStyles = themed(({ colors, radius, space }) => ({
  offer: {
    flexDirection: 'row',
    gap: space[3],
    padding: space[4],
    borderRadius: radius.lg,
    backgroundColor: colors.primarySoft,
  },
  offerText: { flex: 1, color: colors.onPrimarySoft },
  buttons: { gap: space[3] },
  wrong: { color: colors.danger },
}));

/** The page that an invitation's link opens. The invited user joins the company here, and can sign in or up first. */
export function InviteScreen() {
  const { token = '' } = useRouteParams();
  const t = useT();
  const styles = useStyles(inviteStyles);
  const { colors } = useTheme();
  const startAt = useStartAt();
  const signOut = useSession((session) => session.signOut);
  const setCurrentCompany = usePrefs((prefs) => prefs.setCurrentCompany);
  const { state, accept, busy, error } = useInvitation(token, {
    onJoined(companyId) {
      if (companyId) setCurrentCompany(companyId);
      startAt(companyId ? paths.dashboard : paths.companies);
    },
  });

  if (state.kind === 'loading') {
    return (
      <Screen narrow top={<Logo />} title={t('invite_checking')}>
        <ActivityIndicator color={colors.primary} />
      </Screen>
    );
  }
  if (state.kind === 'invalid') {
    return (
      <Screen narrow top={<Logo />} title={t('invite_notFound')}>
        {state.message !== 'invite_notFound' && <Text variant="muted">{t(state.message)}</Text>}
        <Button label={t('invite_openApp')} onPress={() => startAt(paths.dashboard)} />
      </Screen>
    );
  }

  const { companyName: company, email, roleLabel: role } = state;
  return (
    <Screen
      narrow
      top={<Logo />}
      title={t('invite_title', { company })}
      subtitle={t('invite_forEmail', { email })}
      footer={error && <ErrorBanner error={error} />}
    >
      <View style={styles.offer}>
        <Icon name="users" color={colors.onPrimarySoft} />
        <Text style={styles.offerText}>{t('invite_body', { company, role })}</Text>
      </View>
      {state.kind === 'signedOut' && <SignInButtons token={token} />}
      {state.kind === 'wrongAccount' && (
        <>
          <Text style={styles.wrong}>{t('invite_wrongEmail', { email: state.signedInAs, invited: email })}</Text>
          <Button variant="secondary" icon="log-out" label={t('logout')} onPress={signOut} />
        </>
      )}
      {state.kind === 'ready' && (
        <Button size="lg" icon="check" label={t('invite_accept')} busy={busy} onPress={accept} />
      )}
    </Screen>
  );
}

/** Opens sign-in or sign-up. Afterwards the user returns to the invitation. */
function SignInButtons({ token }: { readonly token: string }): ReactNode {
  const t = useT();
  const styles = useStyles(inviteStyles);
  const router = useRouter();
  const openPage = (page: typeof paths.login | typeof paths.signup) => () => {
    inviteAfterSignIn(token);
    router.push(page);
  };
  return (
    <View style={styles.buttons}>
      <Button icon="lock" label={t('invite_signIn')} onPress={openPage(paths.login)} />
      <Button variant="secondary" icon="user" label={t('invite_signUp')} onPress={openPage(paths.signup)} />
    </View>
  );
}
