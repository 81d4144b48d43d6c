import { type ChartAccount, type ChartSection, chartSections, sectionOf } from '@/domain/ledger/chart';
import { compareText } from '@/domain/shared/compareText';
import { byName } from './accountNames';

export interface LedgerOption {
  readonly code: string;
  readonly name: string;
}

export interface GroupOption extends LedgerOption {
  readonly type: string;
  readonly section: ChartSection;
  readonly enabled: boolean;
}

export function groupOptions(accounts: readonly ChartAccount[], enabled: ReadonlyMap<string, boolean>): GroupOption[] {
  const rank = ({ section }: GroupOption) => chartSections.indexOf(section);
  return accounts
    .filter(({ kind }) => kind === 'group')
    .map(({ code, name, type }) => ({ code, name, type, section: sectionOf(type), enabled: enabled.get(code) ?? true }))
    .sort((a, b) => rank(a) - rank(b) || compareText(a.name.toLowerCase(), b.name.toLowerCase()));
}

/**
 * The ledgers of a group that can be the parent of the edited ledger. That ledger itself and those below it are left
 * out, since they would form a loop.
 */
export function ledgerOptionsUnder(
  accounts: readonly ChartAccount[],
  groupCode: string,
  editedCode?: string,
): LedgerOption[] {
  const ledgers = new Map(accounts.filter(({ kind }) => kind === 'ledger').map((ledger) => [ledger.code, ledger]));

  function fits({ code }: ChartAccount): boolean {
    // Guards against an endless loop: two offline devices can each have made one ledger the parent of the other.
    const seen = new Set<string>();
    let ledger = ledgers.get(code);
    while (ledger && !seen.has(ledger.code)) {
      if (ledger.code === editedCode) return false;
      if (ledger.parentLedgerCode === '') return ledger.groupCode === groupCode;
      seen.add(ledger.code);
      ledger = ledgers.get(ledger.parentLedgerCode);
    }
    return groupCode === '';
  }

  return [...ledgers.values()]
    .filter(fits)
    .map(({ code, name }) => ({ code, name }))
    .sort(byName);
}
