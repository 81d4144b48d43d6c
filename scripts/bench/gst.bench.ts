import { Gst } from '@/domain/gst/gst';
import { Decimal } from '@/domain/money/decimal';
import { measure } from './measure';

// The editor computes the whole document on every key press. If that takes 3 ms, most of a frame is left for drawing.
const lines = Array.from({ length: 200 }, (_, n) => ({
  qty: new Decimal((n % 7) + 1),
  unitPrice: new Decimal(`${10 + n}.${10 + (n % 90)}`),
  discount: new Decimal(n % 5),
  gstRate: new Decimal([5, 12, 18, 28][n % 4] ?? 0),
  inclusive: n % 2 === 0,
}));

const document = {
  lines,
  registration: 'regular',
  supplyType: 'regular',
  supplierState: '27',
  placeOfSupply: '27',
  currency: 'INR',
  baseCurrency: 'INR',
  exchangeRate: new Decimal(1),
} as const;

const rate = new Decimal(18);
const factor = new Decimal('1.18');

/** The baseline: a few decimal operations for each of the 200 lines. */
function bareOperations() {
  let last = rate;
  for (const { qty, unitPrice, inclusive } of lines) {
    for (let n = 0; n < 3; n++) {
      const divisor = inclusive && n === 0 ? factor : 100;
      last = unitPrice.times(rate).div(divisor).toDecimalPlaces(10).toDecimalPlaces(4);
    }
    for (let n = 0; n < 8; n++) last = last.plus(qty);
  }
  return last;
}

await measure('gst of 200 lines', () => Gst.compute(document), bareOperations);
