import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Screen } from '@/ui/page/Screen';
import { Logo } from '../auth/Logo';
import { useStartAt } from './useStartAt';

/** Shown for an address that has no page, e.g. after a typing error. */
export function NotFoundScreen() {
  const t = useT();
  const startAt = useStartAt();
  return (
    <Screen narrow top={<Logo />}>
      <EmptyState
        icon="search"
        title={t('pageNotFound')}
        action={{ label: t('invite_openApp'), icon: 'home', onPress: () => startAt(paths.dashboard) }}
      />
    </Screen>
  );
}
