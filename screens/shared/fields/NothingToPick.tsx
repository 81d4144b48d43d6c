import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { Perm } from '@/domain/company/permissions';
import { partyEditorPath } from '@/features/parties/partyEditorPath';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';

const kinds = {
  item: {
    icon: 'package',
    title: 'noItemsYet',
    body: 'noItemsYetMessage',
    noMatches: 'items_noMatches',
    add: 'newItem',
    askToAdd: 'items_askToAdd',
    right: Perm.itemsWrite,
    path: () => paths.itemNew,
  },
  party: {
    icon: 'users',
    title: 'parties_emptyTitle',
    body: 'parties_emptyBody',
    noMatches: 'parties_noMatches',
    add: 'parties_new',
    askToAdd: 'parties_askToAdd',
    right: Perm.partiesWrite,
    // Digits are a phone number, or part of one.
    path: (typed: string) => partyEditorPath({ id: null, ...(/\p{L}/u.test(typed) && { name: typed }) }),
  },
} as const;

export interface NothingToPickProps {
  readonly kind: keyof typeof kinds;
  /** What was searched for in vain; empty when the shop has none at all. */
  readonly typed: string;
  /** Closes the sheet, which would cover the next screen. The form under it waits. */
  readonly onLeave: () => void;
}

/** Meets whoever bills an item or a party that the shop does not have yet, and leads to the form that adds it. */
export function NothingToPick({ kind, typed, onLeave }: NothingToPickProps) {
  const t = useT();
  const navigate = useNavigate();
  const { icon, title, body, noMatches, add, askToAdd, right, path } = kinds[kind];

  function onPress() {
    onLeave();
    navigate(path(typed.trim()));
  }

  const action = useCan(right) ? ({ label: t(add), icon: 'plus', onPress } as const) : undefined;
  if (typed === '')
    return <EmptyState icon={icon} title={t(title)} body={t(action ? body : askToAdd)} action={action} />;
  return (
    <>
      <Text variant="muted">{t(noMatches)}</Text>
      {action ? <Button variant="soft" {...action} /> : <Note icon="lock">{t(askToAdd)}</Note>}
    </>
  );
}
