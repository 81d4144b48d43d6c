import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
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
  },
  party: {
    icon: 'users',
    title: 'parties_emptyTitle',
    body: 'parties_emptyBody',
    noMatches: 'parties_noMatches',
    add: 'parties_new',
    askToAdd: 'parties_askToAdd',
    right: Perm.partiesWrite,
  },
} as const;

interface AddNewProps {
  readonly kind: keyof typeof kinds;
  /** The search text. Empty if nothing is searched for. */
  readonly typed: string;
  /** Opens the form of a new item or party, with this name filled in. */
  readonly onAdd: (name: string) => void;
}

/**
 * The search text as a name for a new record. Empty if it has no letters, since digits are a phone number or a code.
 */
const nameIn = (typed: string) => (/\p{L}/u.test(typed) ? typed.trim() : '');

function useAddAction({ kind, typed, onAdd }: AddNewProps) {
  const t = useT();
  const { add, right } = kinds[kind];
  return useCan(right) ? ({ label: t(add), icon: 'plus', onPress: () => onAdd(nameIn(typed)) } as const) : undefined;
}

/** Shown when a search for an item or party finds nothing, or when the shop has none yet. Offers to add one. */
export function NothingToPick(props: AddNewProps) {
  const t = useT();
  const { icon, title, body, noMatches, askToAdd } = kinds[props.kind];
  const action = useAddAction(props);
  if (props.typed === '')
    return <EmptyState icon={icon} title={t(title)} body={t(action ? body : askToAdd)} action={action} />;
  return (
    <>
      <Text variant="muted">{t(noMatches)}</Text>
      {action ? <Button variant="soft" {...action} /> : <Note icon="lock">{t(askToAdd)}</Note>}
    </>
  );
}

/**
 * Offers to add a new item or party below the search results, unless one of them has exactly the searched name. "Pen"
 * can be added although "Pencil" was found.
 */
export function AddNamed({ names, ...props }: AddNewProps & { readonly names: readonly string[] }) {
  const action = useAddAction(props);
  const name = nameIn(props.typed).toLowerCase();
  if (!action || !name || names.some((one) => one.trim().toLowerCase() === name)) return null;
  return <Button variant="soft" {...action} />;
}
