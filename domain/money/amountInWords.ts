import { ArgumentError } from '../shared/argumentError';
import { type Decimal, fixedString, toDecimal } from './decimal';

/** "indian" counts in lakh and crore; any other text in million and billion. */
export type NumberingSystem = 'indian' | (string & {});

/** Singular and plural. */
export type CurrencyWords = readonly [string, string];

export interface AmountWordsOptions {
  readonly system?: NumberingSystem;
  readonly unit?: CurrencyWords;
  /** The hundredth of the unit. */
  readonly subunit?: CurrencyWords;
}

const ones = (
  ' One Two Three Four Five Six Seven Eight Nine Ten Eleven Twelve Thirteen Fourteen Fifteen Sixteen Seventeen ' +
  'Eighteen Nineteen'
).split(' ');
const tens = '  Twenty Thirty Forty Fifty Sixty Seventy Eighty Ninety'.split(' ');

const thousand = 1000n;
const lakh = 100_000n;
const crore = 10_000_000n;
const westernScales = [
  [1_000_000_000_000n, 'Trillion'],
  [1_000_000_000n, 'Billion'],
  [1_000_000n, 'Million'],
  [thousand, 'Thousand'],
] as const;

function join(...words: (string | undefined)[]): string {
  return words.filter(Boolean).join(' ');
}

/** 0 to 999; nothing for 0. */
function group(n: number): string {
  const [hundreds, rest] = [Math.floor(n / 100), n % 100];
  const below100 = rest < 20 ? ones[rest] : join(tens[Math.floor(rest / 10)], ones[rest % 10]);
  return join(ones[hundreds], hundreds > 0 ? 'Hundred' : '', below100);
}

function indian(n: bigint): string {
  if (n >= crore) return join(indian(n / crore), 'Crore', indian(n % crore));
  const lakhs = group(Number(n / lakh));
  const thousands = group(Number((n % lakh) / thousand));
  return join(lakhs, lakhs && 'Lakh', thousands, thousands && 'Thousand', group(Number(n % thousand)));
}

function western(n: bigint): string {
  const [scale, name] = westernScales.find(([least]) => n >= least) ?? [];
  return scale ? join(western(n / scale), name, western(n % scale)) : group(Number(n));
}

function integer(n: bigint, system: NumberingSystem = 'indian'): string {
  if (n < 0n) return `Minus ${integer(-n, system)}`;
  if (n === 0n) return 'Zero';
  return system === 'indian' ? indian(n) : western(n);
}

function inWords(amount: Decimal | string, options: AmountWordsOptions = {}): string {
  const { system = 'indian', unit = ['Rupee', 'Rupees'], subunit = ['Paisa', 'Paise'] } = options;
  const value = toDecimal(amount);
  if (value.decimalPlaces() > 2) throw new ArgumentError(`amount in words needs at most 2 decimals: ${value}`);
  const [whole = '0', fraction = '0'] = fixedString(value.abs(), 2).split('.');
  const hundredths = Number(fraction);
  return join(
    value.lt(0) ? 'Minus' : '',
    integer(BigInt(whole), system),
    whole === '1' ? unit[0] : unit[1],
    hundredths > 0 ? `and ${group(hundredths)} ${hundredths === 1 ? subunit[0] : subunit[1]}` : '',
    'Only',
  );
}

export const AmountWords = { integer, inWords } as const;
