import { useT } from '@/core/messages/useT';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Screen } from '@/ui/page/Screen';

/** Replaces the whole app if the browser stores no data for this address, e.g. without HTTPS. */
export function UnsafeAddress() {
  const t = useT();
  return (
    <Screen narrow>
      <EmptyState icon="lock" title={t('unsafeAddress')} body={t('unsafeAddressBody')} />
    </Screen>
  );
}
