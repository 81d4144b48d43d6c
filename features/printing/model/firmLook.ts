import type { BankAccount } from '@/data/cashbank/bankRepository';
import type { FirmRecord } from '@/data/company/firmRepository';
import type { Party } from '@/data/parties/partyList';
import type { PrintBank, PrintCompany, PrintFooter, PrintParty, PrintSignature } from '@/printing/model/printModel';
import { upiPayload } from '@/printing/model/upiPayload';
import type { PrintedBanks } from '../../cashbank/banks/printedBanks';
import type { FirmPictures } from '../firmAssets';
import type { PrintLayout } from '../settings/printSettings';
import { printedLines, printState } from './printFormats';

export type FirmPrintHeader = Pick<PrintParty, 'name' | 'address' | 'phone' | 'email'>;

/** The firm's details for its printed pages, except for its GSTIN and state. */
export interface FirmPrintLook extends FirmPrintHeader, FirmPictures {
  readonly bank: BankAccount | null;
  readonly qrBank: BankAccount | null;
}

export const firmHeader = (firm: FirmRecord | null, fallbackName: string): FirmPrintHeader => ({
  name: firm?.name.trim() || fallbackName,
  address: firm ? printedLines(`${firm.address}\n${firm.pincode}`) : [],
  phone: firm?.phone ?? '',
  email: firm?.email ?? '',
});

export function firmPrintLook(
  firm: FirmRecord | null,
  fallbackName: string,
  pictures: ReadonlyMap<string, FirmPictures>,
  printedFor: (firmId: string | undefined) => PrintedBanks,
): FirmPrintLook {
  const { details: bank, upiQr: qrBank } = printedFor(firm?.id);
  const own = firm && pictures.get(firm.id);
  return { ...firmHeader(firm, fallbackName), logoUri: null, signatureUri: null, ...own, bank, qrBank };
}

/** The firm's details at the head of a page, without those that the settings hide. */
export function printCompany(
  look: FirmPrintLook,
  tax: Pick<PrintParty, 'gstin' | 'state'>,
  { show, header }: PrintLayout,
): PrintCompany {
  return {
    name: look.name,
    address: show.address ? look.address : [],
    phone: show.phone ? look.phone : '',
    email: show.email ? look.email : '',
    website: header.website,
    gstin: show.gstin ? tax.gstin : '',
    state: show.gstin ? tax.state : '',
    logo: show.logo ? look.logoUri : null,
  };
}

export const printSignature = (
  { signatureUri }: FirmPrintLook,
  { show, header }: PrintLayout,
): PrintSignature | null => (show.signature ? { image: signatureUri, text: header.signatureText } : null);

export function printBank(account: BankAccount | null): PrintBank | null {
  if (!account) return null;
  const { name, bankName, accountNo, ifsc, holderName } = account;
  return { name, bankName, accountNo, ifsc, holderName };
}

export function printUpi(
  account: BankAccount | null,
  bill: { readonly payeeName: string; readonly amount: string; readonly note: string },
): Pick<PrintFooter, 'upiId' | 'upiPayload'> {
  if (!account) return { upiId: null, upiPayload: null };
  return { upiId: account.upiId, upiPayload: upiPayload({ upiId: account.upiId, ...bill }) };
}

export function addressLines(address: unknown): string[] {
  const parts: Readonly<Record<string, unknown>> = typeof address === 'object' ? { ...address } : {};
  const text = (name: string) => (typeof parts[name] === 'string' ? parts[name].trim() : '');
  return [text('line1'), text('line2'), `${text('city')} ${text('pincode')}`.trim()].filter(Boolean);
}

export const blankPrintParty: PrintParty = { name: '', address: [], phone: '', email: '', gstin: '', state: '' };

export const printParty = ({ name, billingAddress, phone, email, gstin, stateCode }: Party): PrintParty => ({
  name,
  address: addressLines(billingAddress),
  phone,
  email,
  gstin: gstin ?? '',
  state: printState(stateCode || billingAddress?.stateCode),
});
