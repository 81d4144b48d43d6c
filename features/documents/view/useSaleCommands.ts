import { docFamily } from '../../shared/documents/docFamily';
import { type ActionResult, useAction } from '../../shared/editing/useAction';
import { useNavigate } from '../../shared/editing/useRoute';
import { type DocRef, type SaleActions, useSaleActions } from './useSaleActions';

export interface SaleCommandsOptions {
  readonly onCancelled?: () => void;
  readonly onDeleted?: () => void;
}

async function submitted(
  { target, submit }: Pick<SaleActions['remove'], 'target' | 'submit'>,
  message: 'sales_cancelled' | 'sales_deleted',
  onDone?: () => void,
): Promise<ActionResult> {
  const values = { number: target?.number ?? '' };
  const result = await submit();
  if (!result.ok) return result;
  onDone?.();
  return { ok: true, message, values };
}

export type SaleCommands = ReturnType<typeof useSaleCommands>;

/** A document's actions as a screen uses them: they open routes, and tell how they ended. */
export function useSaleCommands({ onCancelled, onDeleted }: SaleCommandsOptions = {}) {
  const navigate = useNavigate();
  const a = useSaleActions({ navigate });
  return {
    a,
    edit: a.edit,
    copy: a.copy,
    print: ({ id, docType }: DocRef) => navigate(docFamily(docType).paths.print(id)),
    cancel: a.cancel.openFor,
    remove: a.remove.openFor,
    submitCancel: useAction(() => submitted(a.cancel, 'sales_cancelled', onCancelled)).run,
    submitDelete: useAction(() => submitted(a.remove, 'sales_deleted', onDeleted)).run,
  };
}
