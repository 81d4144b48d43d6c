import { useCurrentMembership, usePlatform } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { useT } from '@/core/messages/useT';
import { useAction } from '../../shared/editing/useAction';
import { dialable } from '../partyContact';

interface PointsHolder {
  readonly name: string;
  readonly phone: string;
  /** The available points as text. */
  readonly available: string;
}

/** Sends a party its points on WhatsApp. */
export function usePointsShare() {
  const t = useT();
  const { print } = usePlatform();
  const { membership: asOpened } = useCompanyData();
  const { companyName: company } = useCurrentMembership() ?? asOpened;
  const { run } = useAction(async ({ name, phone, available }: PointsHolder) => {
    const text = t('loyalty_shareText', { name, points: available, company });
    const number = dialable(phone);
    await print?.share?.(null, {
      channel: 'whatsapp',
      title: t('loyalty_points'),
      text,
      ...(number && { phone: number }),
    });
  });
  return { canShare: print?.share !== undefined, share: run };
}
