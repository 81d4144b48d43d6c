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
  layer: CostLayer | null;
  qty: Decimal;
  unit: Decimal;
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
  /** Short parts, oldest first, each with the issue that it belongs to; those before `shortHead` are covered. */
  private readonly short: { parts: CostPart[]; part: CostPart }[] = [];
  private shortHead = 0;
  /** Unit cost of the layer drawn from last. */
  private lastUnit: Decimal | null = null;
  /** Returns that went back into their layers with their sale, though they came in later. */
  private readonly early: { date: string; qty: Decimal; value: Decimal }[] = [];

  constructor(fallback: Decimal) {
    this.fallback = fallback;
  }

  /** A receipt first covers what was issued short, and only the rest of it is stock. */
  add(doc: string, qty: Decimal, unit: Decimal, price = unit): void {
    const layer = { doc, place: this.layers.length, unit, price, left: qty };
    this.layers.push(layer);
    const sameDoc = this.layersOf.get(doc);
    if (sameDoc) sameDoc.push(layer);
    else this.layersOf.set(doc, [layer]);

    for (let oldest = this.short[this.shortHead]; oldest && layer.left.gt(0); oldest = this.short[this.shortHead]) {
      const { parts, part } = oldest;
      const covered = smaller(part.qty, layer.left);
      const rest = part.qty.minus(covered);
      layer.left = layer.left.minus(covered);
      part.layer = layer;
      part.qty = covered;
      part.unit = unit;
      this.lastUnit = unit;
      if (rest.isZero()) this.shortHead++;
      else {
        oldest.part = { layer: null, qty: rest, unit: this.fallback, back: zero };
        parts.push(oldest.part);
      }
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

  /** Returns up to a quantity into the layers that an issue drew from, the last drawn first, at the cost it bore. */
  putBack(parts: readonly CostPart[], qty: Decimal): StockValue {
    let rest = qty;
    let value = zero;
    for (const part of [...parts].reverse()) {
      const returned = smaller(rest, part.qty.minus(part.back));
      if (!part.layer || !returned.gt(0)) continue;
      part.back = part.back.plus(returned);
      part.layer.left = part.layer.left.plus(returned);
      this.head = Math.min(this.head, part.layer.place);
      value = value.plus(returned.times(part.unit));
      rest = rest.minus(returned);
    }
    return { qty: qty.minus(rest), value };
  }

  /** Keeps a return that was put back before its day out of the snapshots until then. */
  cameEarly(date: string, { qty, value }: StockValue): void {
    this.early.push({ date, qty, value });
  }

  /** Takes goods back that belong to no known sale, and gives their value. */
  newLayer(doc: string, qty: Decimal): Decimal {
    const unit = this.lastUnit ?? this.fallback;
    this.add(doc, qty, unit);
    return qty.times(unit);
  }

  /** The stock at the end of a day. While stock is short, both are negative. */
  value(date: string): StockValue {
    let qty = zero;
    let value = zero;
    for (let place = this.head; place < this.layers.length; place++) {
      const layer = this.layers[place];
      if (!layer?.left.gt(0)) continue;
      qty = qty.plus(layer.left);
      value = value.plus(layer.left.times(layer.unit));
    }
    for (const late of this.early) {
      if (late.date <= date) continue;
      qty = qty.minus(late.qty);
      value = value.minus(late.value);
    }
    for (let at = this.shortHead; at < this.short.length; at++) {
      const missing = this.short[at]?.part.qty ?? zero;
      qty = qty.minus(missing);
      value = value.minus(missing.times(this.fallback));
    }
    return { qty, value: Rounding.round(value, Rounding.minor) };
  }
}
