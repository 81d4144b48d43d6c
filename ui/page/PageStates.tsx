import { ActivityIndicator, View } from 'react-native';
import { toUserError } from '@/core/api/userError';
import { useT } from '@/core/messages/useT';
import { EmptyState } from '../lists/EmptyState';
import { useTheme } from '../theme/ThemeProvider';

export function Loading() {
  const { colors, space } = useTheme();
  const t = useT();
  return (
    <View style={{ padding: space[10] }}>
      <ActivityIndicator accessibilityLabel={t('loading')} size="large" color={colors.primary} />
    </View>
  );
}

interface ReadFailedProps {
  readonly error: unknown;
  readonly retry: () => void;
}

/** Shown when data could not be read, with a retry. A zero or an empty list would look like a true result. */
export function ReadFailed({ error, retry }: ReadFailedProps) {
  const t = useT();
  const { message, detail } = toUserError(error);
  return (
    <View accessibilityRole="alert">
      <EmptyState
        icon="alert"
        title={t(message)}
        body={detail ?? undefined}
        action={{ label: t('retry'), icon: 'refresh', onPress: retry }}
      />
    </View>
  );
}

/** Shown instead of a form or page that the user has no permission for. */
export function NotAllowed({ onBack }: { readonly onBack?: () => void }) {
  const t = useT();
  const action = onBack && { label: t('back'), icon: 'arrow-left' as const, onPress: onBack };
  return <EmptyState icon="lock" title={t('err_noPermission')} body={t('askOwner')} action={action} />;
}
