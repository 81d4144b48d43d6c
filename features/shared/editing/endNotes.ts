import { codeId } from '@/core/messages/codeId';
import type { PlainMessageId, T } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import { sumOf } from '@/data/finalizer/payments/splits';
import type { EndEffects, MovedMoney } from '@/data/ledger/endEffects';
import { moneyWay } from '@/domain/documents/docTypeSets';
import { type DocType, DocTypeSpecs } from '@/domain/documents/documentTypes';
import { Accounts } from '@/domain/ledger/accounts';
import { Transfer } from '@/domain/ledger/transfer';
import { pointsText } from '@/domain/parties/loyalty';
import type { SaleSettings } from '../documents/saleSettings';
import { amountView } from '../values/amounts';
import { dmyDate } from '../values/dmyDate';

/** One fact that a question names before a record is cancelled or deleted. */
export interface EndNote {
  readonly icon: IconName;
  readonly text: string;
}

const accountNames: Readonly<Record<string, PlainMessageId>> = {
  [Accounts.cash]: 'account_cash',
  [Accounts.chqUndeposited]: 'account_chequesToDeposit',
  [Accounts.chqUnwithdrawn]: 'account_chequesIssued',
};

/** Replaces amounts for users who may not see purchase prices. */
const HIDDEN_AMOUNT = '₹•••';

/** The most documents or payments that a note names. */
const NAMED_MOST = 3;

const abs = (amount: bigint) => (amount < 0n ? -amount : amount);

/** Where a user without a party's account corrects the balance, if the money did not move back. */
function adjustedWith(money: readonly MovedMoney[]): 'cash' | 'bank' | 'both' {
  const isCash = ({ accountCode }: MovedMoney) => accountCode === Accounts.cash;
  if (money.every(isCash)) return 'cash';
  return money.some(isCash) ? 'both' : 'bank';
}

interface EndNoteOptions {
  readonly hidesAmounts: boolean;
  /** Types of documents that the settings switch on or off. */
  readonly documents: SaleSettings['documents'];
}

/** The texts that name what else changes when a record is cancelled or deleted. Leaves out what does not apply to it. */
export function endNotes(effects: EndEffects, t: T, { hidesAmounts, documents: inUse }: EndNoteOptions): EndNote[] {
  const { kind, hasParty, money, payments, settled, closedSources, points } = effects;
  const amount = (minor: bigint) => (hidesAmounts ? HIDDEN_AMOUNT : amountView(minor).text);
  const nameOf = ({ accountCode, bankName }: MovedMoney) => {
    const name = accountNames[accountCode];
    return name ? t(name) : bankName;
  };
  const isDocument = DocTypeSpecs.find(kind) !== undefined;
  // Documents of a type that is switched off can't be duplicated.
  const canDuplicate = closedSources.every(({ docType }) => inUse[docType as DocType] !== false);
  /** The first names. The others are only counted: a payment or bill can be linked to all documents of a month. */
  const listed = (names: readonly string[]) =>
    names.length > NAMED_MOST
      ? t('end_andMore', { names: names.slice(0, NAMED_MOST).join(', '), more: names.length - NAMED_MOST })
      : names.join(', ');
  const documents = (rows: EndEffects['settled']) =>
    listed(rows.map(({ docType, number }) => `${t(codeId('docType', docType))} ${number}`.trim()));

  /** The money that was received (`way` is "in") or paid with the record. */
  function moneyText(way: 'in' | 'out', moved: readonly MovedMoney[]): string {
    const [first] = moved;
    if (!first) return '';
    const accounts =
      moved.length === 1
        ? nameOf(first)
        : moved.map((part) => `${nameOf(part)} (${amount(abs(part.amountMinor))})`).join(', ');
    const values = { amount: amount(abs(sumOf(moved))), date: dmyDate(first.date), accounts };
    if (Transfer.isKind(kind)) return t(way === 'in' ? 'end_addedBack' : 'end_reducedBack', values);
    const of = { ...values, party: hasParty ? 'yes' : 'no' };
    const back = t(way === 'in' ? 'end_receivedBack' : 'end_paidBack', of);
    if (!isDocument) return back;
    const how = hasParty ? 'party' : adjustedWith(moved);
    return `${back} ${t(way === 'in' ? 'end_notReturned' : 'end_notGotBack', { how, kind })}`;
  }

  function moneyTexts(): string[] {
    const leaving = money.filter(({ amountMinor }) => amountMinor < 0n);
    const returning = money.filter(({ amountMinor }) => amountMinor > 0n);
    const [from, to] = [leaving[0], returning[0]];
    if (kind === 'bank_account') {
      return money.map(({ amountMinor, date }) =>
        t('end_openingBalance', { amount: amount(-amountMinor), date: dmyDate(date) }),
      );
    }
    if (Transfer.isKind(kind) && from && to) {
      const values = { amount: amount(to.amountMinor), date: dmyDate(to.date) };
      return [t('end_transferBack', { ...values, from: nameOf(from), to: nameOf(to) })];
    }
    return [moneyText('in', leaving), moneyText('out', returning)];
  }

  const paymentName = t(moneyWay(kind) === 'in' ? 'docType_payment_in' : 'docType_payment_out');
  const paid = payments.map(
    ({ number, date, amountMinor }) => `${paymentName} ${number} (${amount(amountMinor)}, ${dmyDate(date)})`,
  );
  const { takenC, givenBackC, owedC } = points;
  const notes: (EndNote | false)[] = [
    ...moneyTexts().map((text) => ({ icon: 'wallet', text }) as const),
    effects.discountMinor > 0n && {
      icon: 'wallet',
      text: t('end_ownDiscount', { amount: amount(effects.discountMinor) }),
    },
    effects.advanceMinor > 0n && {
      icon: 'wallet',
      text: t('src_advancePaidBack', { amount: amount(effects.advanceMinor) }),
    },
    payments.length > 0 && {
      icon: 'info',
      text: t('sales_linkedPaymentsNotice', { count: paid.length, payments: listed(paid) }),
    },
    ...payments
      .filter(({ discountMinor }) => discountMinor > 0n)
      .map(({ number, discountMinor }) => ({
        icon: 'alert' as const,
        text: t('pay_discountIncluded', { number, amount: amount(discountMinor) }),
      })),
    settled.length > 0 && {
      icon: 'link',
      text: t('sales_linkedBillsNotice', { amount: amount(sumOf(settled)), bills: documents(settled) }),
    },
    closedSources.length > 0 && {
      icon: 'lock',
      text: t(canDuplicate ? 'end_staysClosed' : 'end_staysClosedOff', {
        count: closedSources.length,
        documents: documents(closedSources),
      }),
    },
    (takenC > 0n || givenBackC > 0n) && {
      icon: 'star',
      text: [
        takenC > 0n && t('end_pointsTaken', { points: pointsText(takenC) }),
        givenBackC > 0n && t('end_pointsGivenBack', { points: pointsText(givenBackC) }),
        owedC > 0n && t('end_pointsBelowZero', { points: pointsText(-owedC) }),
      ]
        .filter(Boolean)
        .join(' '),
    },
  ];
  return notes.filter((note): note is EndNote => note !== false && note.text !== '');
}
