/*
 * Builds the answer card for cash and bank balances. The bank list is loaded first, because both
 * forms of the card need it. With a bank id the card shows that account alone. Otherwise cash in
 * hand is the main figure, followed by the accounts and the open cheques, and `ask` adds figures
 * that the card would otherwise leave out.
 */
import { paths } from '@/core/navigation/paths';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { ChequeRepository } from '@/data/cashbank/chequeRepository';
import type { RecordAsk } from '../recordOpenSchema';
import { askedFigure, moneyFigure } from './figures';
import { foundCard, type RecordLoadContext, type RecordLoadResult, recordGone } from './recordCard';

const balance = (id: string, label: string, minor: bigint) => moneyFigure(id, label, minor, { signed: true });

/**
 * Starts at 0n, so an empty list gives zero and the amounts stay bigint.
 */
const sum = (amounts: readonly bigint[]) => amounts.reduce((total, amount) => total + amount, 0n);

/** The card of one bank account or, without an id, of all cash and bank accounts. */
export async function loadCashBankCard(
  { get, companyId, t }: RecordLoadContext,
  bankId: string | null,
  ask: RecordAsk | null,
): Promise<RecordLoadResult> {
  const banks = BankRepository.mapBanks(await get(BankRepository.banksQuery(companyId)));
  if (bankId) {
    const bank = banks.find(({ id }) => id === bankId);
    // Covers an id that is no longer in the company's list.
    if (!bank) return recordGone(t);
    const main = balance('balance', t('record_balance'), bank.balanceMinor);
    return foundCard({ title: bank.name, subtitle: bank.bankName, main, link: paths.bankView(bankId) });
  }

  const [cashMinor, cheques] = await Promise.all([
    get(BankRepository.cashBalanceQuery(companyId)).then(BankRepository.mapBalance),
    get(ChequeRepository.chequesQuery(companyId)).then(ChequeRepository.mapCheques),
  ]);
  // The id doubles as the value of `ask`. With no open cheques the result is false, unless the
  // user asked for this very figure, which then shows zero.
  function inHand(direction: 'in' | 'out', label: 'record_chequesIn' | 'record_chequesOut') {
    const id = `cheques_${direction}`;
    // A cheque counts as open while it has no transfer. Incoming cheques of 50000n and 20000n
    // without one, and a third with one, give a count of 2 and a total of 70000n.
    const openCheques = cheques.filter((cheque) => cheque.direction === direction && cheque.transferId === null);
    const total = sum(openCheques.map(({ amountMinor }) => amountMinor));
    return (openCheques.length > 0 || ask === id) && moneyFigure(id, t(label, { count: openCheques.length }), total);
  }
  const main = balance('cash', t('nav_cashInHand'), cashMinor);
  // Entries may be false where a figure does not apply. The bank count and bank total appear only
  // when asked for.
  return foundCard({ title: t('nav_cashBank'), subtitle: '', main, link: paths.cashBank }, [
    ask === 'bank_count' && askedFigure(ask, String(banks.length), t),
    ask === 'bank_total' && balance(ask, t('record_bankTotal'), sum(banks.map(({ balanceMinor }) => balanceMinor))),
    ...banks.map(({ id, name, balanceMinor }) => balance(`bank:${id}`, name, balanceMinor)),
    inHand('in', 'record_chequesIn'),
    inHand('out', 'record_chequesOut'),
  ]);
}
