import { ArgumentError } from '../shared/argumentError';
import { type Decimal, fixedString, toDecimal } from './decimal';
import { type CurrencyWords, type NumberWords, numberWords, type WordsLanguage } from './numberWords';

/** "indian" counts in lakh and crore. Any other value counts in million and billion. */
type NumberingSystem = 'indian' | (string & {});

interface AmountWordsOptions {
  readonly system?: NumberingSystem;
  readonly language?: WordsLanguage;
  readonly unit?: CurrencyWords;
  /** A hundredth of `unit`, such as the paisa. */
  readonly subunit?: CurrencyWords;
}

const thousand = 1000n;
const lakh = 100_000n;
const crore = 10_000_000n;
const westernScales = [
  [1_000_000_000_000n, 'trillion'],
  [1_000_000_000n, 'billion'],
  [1_000_000n, 'million'],
  [thousand, 'thousand'],
] as const;

function join(...words: (string | undefined)[]): string {
  return words.filter(Boolean).join(' ');
}

/** The words for 0 to 999. Empty for 0. */
function group(n: number, { below100, hundred }: NumberWords): string {
  const hundreds = Math.floor(n / 100);
  return join(below100[hundreds], hundreds > 0 ? hundred : '', below100[n % 100]);
}

function indian(n: bigint, words: NumberWords): string {
  if (n >= crore) return join(indian(n / crore, words), words.crore, indian(n % crore, words));
  const lakhs = group(Number(n / lakh), words);
  const thousands = group(Number((n % lakh) / thousand), words);
  const rest = group(Number(n % thousand), words);
  return join(lakhs, lakhs && words.lakh, thousands, thousands && words.thousand, rest);
}

function western(n: bigint, words: NumberWords): string {
  const [scale, name] = westernScales.find(([least]) => n >= least) ?? [];
  return scale ? join(western(n / scale, words), words[name], western(n % scale, words)) : group(Number(n), words);
}

function integer(n: bigint, system: NumberingSystem = 'indian', language: WordsLanguage = 'en'): string {
  const words = numberWords[language];
  if (n < 0n) return `${words.minus} ${integer(-n, system, language)}`;
  if (n === 0n) return words.zero;
  return system === 'indian' ? indian(n, words) : western(n, words);
}

function inWords(amount: Decimal | string, options: AmountWordsOptions = {}): string {
  const { system = 'indian', language = 'en' } = options;
  const words = numberWords[language];
  const { unit = words.unit, subunit = words.subunit } = options;
  const value = toDecimal(amount);
  if (value.decimalPlaces() > 2) throw new ArgumentError(`amount in words needs at most 2 decimals: ${value}`);
  const [whole = '0', fraction = '0'] = fixedString(value.abs(), 2).split('.');
  const hundredths = Number(fraction);
  return join(
    value.lt(0) ? words.minus : '',
    integer(BigInt(whole), system, language),
    whole === '1' ? unit[0] : unit[1],
    hundredths > 0 ? `${words.and} ${group(hundredths, words)} ${hundredths === 1 ? subunit[0] : subunit[1]}` : '',
    words.only,
  );
}

export const AmountWords = { integer, inWords } as const;
