import { useT } from '@/core/messages/useT';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Screen } from '@/ui/page/Screen';

/**
 * Replaces the whole app if the browser stores no data for this address. That is the case without HTTPS, except on
 * localhost. Otherwise the app would fail only after the user has signed in.
 */
export function UnsafeAddress() {
  const t = useT();
  return (
    <Screen narrow>
      <EmptyState icon="lock" title={t('unsafeAddress')} body={t('unsafeAddressBody')} />
    </Screen>
  );
}
