import { lazy, Suspense } from 'react';
import type { ItemEditorTarget } from '@/features/items/editor/useItemForm';

// Few bills need them, and each bill would wait for their code.
const ItemEditor = lazy(async () => ({
  default: (await import('../../items/editor/ItemEditorScreen')).ItemEditorModal,
}));
const PartyEditor = lazy(async () => ({
  default: (await import('../../parties/editor/PartyEditorScreen')).PartyEditorModal,
}));

interface AddOnTheWayProps {
  /** What was searched for in vain. */
  readonly name: string;
  readonly onSaved: (id: string) => void;
  readonly onClose: () => void;
}

/** The form of a new item over the bill that it is needed on. */
export function AddItem({
  name,
  comesWithBill,
  ...editor
}: AddOnTheWayProps & Pick<ItemEditorTarget, 'comesWithBill'>) {
  return (
    <Suspense>
      <ItemEditor target={{ id: null, name, comesWithBill }} {...editor} />
    </Suspense>
  );
}

/** The form of a new party over the bill or payment that it is needed on. */
export function AddParty({ name, supplier = false, ...editor }: AddOnTheWayProps & { readonly supplier?: boolean }) {
  return (
    <Suspense>
      <PartyEditor target={{ id: null, name, ...(supplier && { kind: 'supplier' }) }} {...editor} />
    </Suspense>
  );
}
