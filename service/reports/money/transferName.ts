import type { Row } from '@/data/store/database';
import type { Cells } from '../engine/report';

/** The cells for the name column of a transfer. Reads `kind`, `from_bank`, `to_bank` and a cheque's `party_name`. */
export function transferName({ kind, from_bank: from, to_bank: to, party_name: party }: Row): Cells {
  switch (kind) {
    case 'cash_adjust_add':
    case 'cash_adjust_reduce':
      return { party_name: null, name_label: 'cash_adjustment' };
    case 'bank_to_bank':
      return { party_name: `${from ?? ''} ${to ?? ''}`, name_label: 'bank_to_bank', name_bank: from, name_to: to };
    case 'cheque_deposit':
      return { party_name: party, name_label: to ? 'cheque_to_bank' : 'cheque_to_cash', name_bank: to };
    default:
      return { party_name: party ?? from ?? to };
  }
}
