import { useEffect, useEffectEvent } from 'react';
import { useCan } from '@/core/company/permissions';
import { paths } from '@/core/navigation/paths';
import { matchesKeys, shortcutDef } from '@/core/shortcuts/shortcutRegistry';
import { Perm } from '@/domain/company/permissions';
import { useNavigate } from '@/features/shared/editing/useRoute';

/** Editors under the screen in front stay on the page, but take no room. */
const isBusy = () =>
  [...document.querySelectorAll('[role=dialog], [data-editor]')].some((part) => part.clientHeight > 0);

/** Opens a new bill from anywhere, but not over a question or a form that somebody is in the middle of. */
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
    // Text fields keep their keys to themselves on the way up.
    window.addEventListener('keydown', listen, true);
    return () => window.removeEventListener('keydown', listen, true);
  }, []);
}
