import { expect, test } from 'vitest';
import { ArgumentError } from '../shared/argumentError';
import { AmountWords } from './amountInWords';

test.each<[amount: string, indian: string, international?: string]>([
  ['0', 'Zero Rupees Only'],
  ['1', 'One Rupee Only'],
  ['0.01', 'Zero Rupees and One Paisa Only'],
  ['1.01', 'One Rupee and One Paisa Only'],
  ['21.21', 'Twenty One Rupees and Twenty One Paise Only'],
  ['115', 'One Hundred Fifteen Rupees Only'],
  ['835.00', 'Eight Hundred Thirty Five Rupees Only'],
  ['99999', 'Ninety Nine Thousand Nine Hundred Ninety Nine Rupees Only'],
  ['100000', 'One Lakh Rupees Only'],
  ['10000000', 'One Crore Rupees Only'],
  ['1000000001', 'One Hundred Crore One Rupees Only'],
  ['100000000000000', 'One Crore Crore Rupees Only'],
  [
    '1234567.89',
    'Twelve Lakh Thirty Four Thousand Five Hundred Sixty Seven Rupees and Eighty Nine Paise Only',
    'One Million Two Hundred Thirty Four Thousand Five Hundred Sixty Seven Rupees and Eighty Nine Paise Only',
  ],
  ['-0.75', 'Minus Zero Rupees and Seventy Five Paise Only'],
  ['2.500', 'Two Rupees and Fifty Paise Only', 'Two Rupees and Fifty Paise Only'],
  ['2000000000000000', 'Twenty Crore Crore Rupees Only', 'Two Thousand Trillion Rupees Only'],
])('%s in words', (amount, indian, international) => {
  expect(AmountWords.inWords(amount)).toBe(indian);
  if (international) expect(AmountWords.inWords(amount, { system: 'international' })).toBe(international);
});

test('other currencies, plain numbers, and amounts with too many decimals', () => {
  const dollars = { system: 'international', unit: ['Dollar', 'Dollars'], subunit: ['Cent', 'Cents'] } as const;
  expect(AmountWords.inWords('2.50', dollars)).toBe('Two Dollars and Fifty Cents Only');
  expect(AmountWords.integer(-12n)).toBe('Minus Twelve');
  expect(AmountWords.integer(100000n, '')).toBe('One Hundred Thousand');
  expect(() => AmountWords.inWords('1.0050')).toThrow(
    new ArgumentError('amount in words needs at most 2 decimals: 1.005'),
  );
});

test.each([
  ['0', 'शून्य रुपये मात्र'],
  ['1.01', 'एक रुपया और एक पैसा मात्र'],
  ['5784', 'पाँच हज़ार सात सौ चौरासी रुपये मात्र'],
  ['1234567.89', 'बारह लाख चौंतीस हज़ार पाँच सौ सड़सठ रुपये और नवासी पैसे मात्र'],
  ['-20000000', 'माइनस दो करोड़ रुपये मात्र'],
])('%s in Hindi', (amount, words) => {
  expect(AmountWords.inWords(amount, { language: 'hi' })).toBe(words);
});

test('each number below 100 has its own Hindi word', () => {
  const words = Array.from({ length: 100 }, (_, n) => AmountWords.integer(BigInt(n), 'indian', 'hi'));
  expect(new Set(words).size).toBe(100);
  expect(words.filter((word) => !/^[\u0900-\u097f]+$/.test(word))).toEqual([]);
});
