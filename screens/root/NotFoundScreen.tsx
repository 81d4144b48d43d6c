import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Screen } from '@/ui/page/Screen';
import { Logo } from '../auth/Logo';
import { useStartAt } from './useStartAt';

/** Stands at every address that no page has, such as one that was typed or cut off. */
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
