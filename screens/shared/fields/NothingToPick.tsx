import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { Perm } from '@/domain/company/permissions';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { EmptyState } from '@/ui/lists/EmptyState';

const kinds = {
  item: {
    icon: 'package',
    title: 'noItemsYet',
    body: 'noItemsYetMessage',
    add: 'newItem',
    right: Perm.itemsWrite,
    path: paths.itemNew,
  },
  party: {
    icon: 'users',
    title: 'parties_emptyTitle',
    body: 'parties_emptyBody',
    add: 'parties_new',
    right: Perm.partiesWrite,
    path: paths.partyNew,
  },
} as const;

export interface NothingToPickProps {
  readonly kind: keyof typeof kinds;
  /** Closes the sheet, which would cover the next screen. The form under it waits. */
  readonly onLeave: () => void;
}

/** Meets whoever begins a bill before the shop has an item or a party, and leads to the first one. */
export function NothingToPick({ kind, onLeave }: NothingToPickProps) {
  const t = useT();
  const navigate = useNavigate();
  const { icon, title, body, add, right, path } = kinds[kind];

  function onPress() {
    onLeave();
    navigate(path);
  }

  const action = useCan(right) ? ({ label: t(add), icon: 'plus', onPress } as const) : undefined;
  return <EmptyState icon={icon} title={t(title)} body={t(body)} action={action} />;
}
