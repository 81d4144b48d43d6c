import { type Decimal, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';

const smaller = (a: Decimal, b: Decimal) => (a.lt(b) ? a : b);

/** What one receipt brought in and no issue has taken yet. */
interface CostLayer {
  /** The document that brought it in, empty when none did. */
  readonly doc: string;
  readonly place: number;
  readonly unit: Decimal;
  /** What a piece was billed at. */
  readonly price: Decimal;
  left: Decimal;
}

/** A piece of one issue's cost. Without a layer it is short: issued before anything was received. */
export interface CostPart {
  readonly layer: CostLayer | null;
  readonly unit: Decimal;
  qty: Decimal;
  /** What returns have already put back of it. */
  back: Decimal;
}

export interface StockValue {
  readonly qty: Decimal;
  readonly value: Decimal;
}

/** The stock of one item, in layers of what each receipt cost. */
export class Pool {
  private readonly fallback: Decimal;
  private readonly layers: CostLayer[] = [];
  private readonly layersOf = new Map<string, CostLayer[]>();
  /** Every layer before this place is empty. */
  private head = 0;
  /** Short parts, oldest first, each the last of its issue's; those before `shortHead` are covered. */
  private readonly short: { parts: CostPart[]; part: CostPart }[] = [];
  private shortHead = 0;
  /** Unit cost of the layer drawn from last. */
  private lastUnit: Decimal | null = null;
  /** What each sale took, line by line. */
  private readonly sold = new Map<string, CostPart[][]>();

  constructor(fallback: Decimal) {
    this.fallback = fallback;
  }

  add(doc: string, qty: Decimal, unit: Decimal, price = unit): void {
    const layer = { doc, place: this.layers.length, unit, price, left: qty };
    this.layers.push(layer);
    const sameDoc = this.layersOf.get(doc);
    if (sameDoc) sameDoc.push(layer);
    else this.layersOf.set(doc, [layer]);
    this.cover(layer);
  }

  /** What comes in first covers what was issued short, and only the rest of it is stock. */
  private cover(layer: CostLayer): void {
    for (let oldest = this.short[this.shortHead]; oldest && layer.left.gt(0); oldest = this.short[this.shortHead]) {
      const { parts, part } = oldest;
      const covered = smaller(part.qty.minus(part.back), layer.left);
      if (covered.isZero()) {
        this.shortHead++;
        continue;
      }
      layer.left = layer.left.minus(covered);
      part.qty = part.qty.minus(covered);
      parts.splice(-1, 0, { layer, qty: covered, unit: layer.unit, back: zero });
      this.lastUnit = layer.unit;
    }
  }

  /**
   * Issues a quantity, first from the layers of `preferredDoc`, then from the oldest. One purchase may have brought an item at
   * two prices: what goes back to it is what was billed nearest to `price`, or the shelf would keep the price of goods that are gone.
   */
  take(qty: Decimal, preferredDoc = '', price = zero): CostPart[] {
    const parts: CostPart[] = [];
    let rest = qty;
    const draw = (layer: CostLayer) => {
      const drawn = smaller(rest, layer.left);
      if (!drawn.gt(0)) return;
      layer.left = layer.left.minus(drawn);
      rest = rest.minus(drawn);
      parts.push({ layer, qty: drawn, unit: layer.unit, back: zero });
      this.lastUnit = layer.unit;
    };
    const own = preferredDoc ? [...(this.layersOf.get(preferredDoc) ?? [])] : [];
    const awayFrom = (layer: CostLayer) => layer.price.minus(price).abs();
    for (const layer of own.sort((a, b) => awayFrom(a).cmp(awayFrom(b)))) draw(layer);
    for (let layer = this.layers[this.head]; layer && rest.gt(0); layer = this.layers[this.head]) {
      draw(layer);
      if (layer.left.isZero()) this.head++;
    }
    if (rest.gt(0)) {
      const part = { layer: null, qty: rest, unit: this.fallback, back: zero };
      parts.push(part);
      this.short.push({ parts, part });
    }
    return parts;
  }

  sell(doc: string, qty: Decimal): CostPart[] {
    const parts = this.take(qty);
    const lines = this.sold.get(doc);
    if (lines) lines.push(parts);
    else this.sold.set(doc, [parts]);
    return parts;
  }

  /**
   * Goods come back at the cost that their sale bore, what it took last first; what belongs to no known sale, at the last cost.
   * Gives their value.
   */
  takeBack(doc: string, qty: Decimal, sale = ''): Decimal {
    let rest = qty;
    let value = zero;
    const lines = (sale && this.sold.get(sale)) || [];
    for (const part of lines.flat().reverse()) {
      const back = smaller(rest, part.qty.minus(part.back));
      if (!back.gt(0)) continue;
      part.back = part.back.plus(back);
      rest = rest.minus(back);
      value = value.plus(back.times(part.unit));
      if (!part.layer) continue;
      part.layer.left = part.layer.left.plus(back);
      this.cover(part.layer);
      this.head = Math.min(this.head, part.layer.place);
    }
    if (!rest.gt(0)) return value;
    const unit = this.lastUnit ?? this.fallback;
    this.add(doc, rest, unit);
    return value.plus(rest.times(unit));
  }

  /** While stock is short, both are negative. */
  value(): StockValue {
    let qty = zero;
    let value = zero;
    for (let place = this.head; place < this.layers.length; place++) {
      const layer = this.layers[place];
      if (!layer?.left.gt(0)) continue;
      qty = qty.plus(layer.left);
      value = value.plus(layer.left.times(layer.unit));
    }
    for (const { part } of this.short.slice(this.shortHead)) {
      const missing = part.qty.minus(part.back);
      qty = qty.minus(missing);
      value = value.minus(missing.times(this.fallback));
    }
    return { qty, value: Rounding.round(value, Rounding.minor) };
  }
}
