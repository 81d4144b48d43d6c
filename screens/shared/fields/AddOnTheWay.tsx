import { lazy, Suspense } from 'react';
import type { ItemEditorTarget } from '@/features/items/editor/useItemForm';

// Loaded when first opened: few bills need these forms, and every bill would otherwise wait for their code.
const ItemEditor = lazy(async () => ({
  default: (await import('../../items/editor/ItemEditorScreen')).ItemEditorModal,
}));
const PartyEditor = lazy(async () => ({
  default: (await import('../../parties/editor/PartyEditorScreen')).PartyEditorModal,
}));

interface AddOnTheWayProps {
  /** The name that the form starts with, taken from the search text. May be empty. */
  readonly name: string;
  readonly onSaved: (id: string) => void;
  readonly onClose: () => void;
}

/** The form of a new item, opened over the bill that needs it. */
export function AddItem({
  name,
  comesWithBill,
  ...editor
}: AddOnTheWayProps & Pick<ItemEditorTarget, 'comesWithBill'> & { readonly onScan: (code: string) => void }) {
  return (
    <Suspense>
      <ItemEditor target={{ id: null, name, comesWithBill }} {...editor} />
    </Suspense>
  );
}

/** The form of a new party, opened over the bill or payment that needs it. */
export function AddParty({ name, supplier = false, ...editor }: AddOnTheWayProps & { readonly supplier?: boolean }) {
  return (
    <Suspense>
      <PartyEditor target={{ id: null, name, ...(supplier && { kind: 'supplier' }) }} {...editor} />
    </Suspense>
  );
}
