import { useT } from '@/core/messages/useT';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Screen } from '@/ui/page/Screen';

/** Stands in for the whole app where its browser would keep no books: it would fail only after somebody has signed in. */
export function UnsafeAddress() {
  const t = useT();
  return (
    <Screen narrow>
      <EmptyState icon="lock" title={t('unsafeAddress')} body={t('unsafeAddressBody')} />
    </Screen>
  );
}
