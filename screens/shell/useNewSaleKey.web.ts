import { useEffect, useEffectEvent } from 'react';
import { useCan } from '@/core/company/permissions';
import { paths } from '@/core/navigation/paths';
import { matchesKeys, shortcutDef } from '@/core/shortcuts/shortcutRegistry';
import { Perm } from '@/domain/company/permissions';
import { useNavigate } from '@/features/shared/editing/useRoute';

/** Whether a dialog or editor is open. Dialogs and editors of hidden pages stay in the document, but have no height. */
const isBusy = () =>
  [...document.querySelectorAll('[role=dialog], [data-editor]')].some((part) => part.clientHeight > 0);

/** Opens a new bill with a keyboard shortcut on any page, unless a dialog or editor is open. */
export function useNewSaleKey(): void {
  const allowed = useCan(Perm.salesInvoice);
  const navigate = useNavigate();
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    if (!allowed || event.repeat || !matchesKeys(shortcutDef('sale.new').keys, event, false) || isBusy()) return;
    event.preventDefault();
    navigate(paths.saleNew);
  });
  useEffect(() => {
    const listen = (event: KeyboardEvent) => onKey(event);
    // Listens in the capture phase, because text fields stop the event from bubbling up.
    window.addEventListener('keydown', listen, true);
    return () => window.removeEventListener('keydown', listen, true);
  }, []);
}
