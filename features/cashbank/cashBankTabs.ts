import { useState } from 'react';
import { paths } from '@/core/navigation/paths';

export const cashBankTabs = [
  { id: 'banks', label: 'nav_bankAccounts', icon: 'landmark', path: paths.cashBank },
  { id: 'cash', label: 'nav_cashInHand', icon: 'banknote', path: paths.cashInHand },
  { id: 'cheques', label: 'nav_cheques', icon: 'file-text', path: paths.cheques },
] as const;

export type CashBankTab = (typeof cashBankTabs)[number]['id'];

export function cashBankTabOf(path: string): CashBankTab {
  if (path.startsWith(paths.cashInHand)) return 'cash';
  return path.startsWith(paths.cheques) ? 'cheques' : 'banks';
}

/** The tab that the user chose last. Kept until the app is closed. */
let lastChosen: CashBankTab = 'banks';

/**
 * The current tab. It starts as `initial`, which is the tab of the URL, or else as the tab that the user chose last.
 */
export function useCashBankTab(initial?: CashBankTab) {
  const [tab, setTab] = useState(initial ?? lastChosen);
  return {
    tab,
    choose(next: CashBankTab) {
      lastChosen = next;
      setTab(next);
    },
  };
}
