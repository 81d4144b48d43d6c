import { type Decimal, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';

const smaller = (a: Decimal, b: Decimal) => (a.lt(b) ? a : b);

/** Units that came into stock together, at one cost. `remaining` is the quantity that is still in stock. */
interface CostLayer {
  /** Id of the document that added the units to the stock. Empty if there is none. */
  readonly doc: string;
  readonly place: number;
  readonly unit: Decimal;
  /** Billed price per unit, which can differ from the cost because of free units. */
  readonly price: Decimal;
  remaining: Decimal;
}

/**
 * Units of one issue, e.g. of a sale, that have the same cost, since they came from the same layer. `layer` is null for
 * units that were issued before they were received.
 */
export interface CostPart {
  readonly layer: CostLayer | null;
  readonly unit: Decimal;
  qty: Decimal;
  /** The quantity of this part that was returned. */
  returned: Decimal;
}

export interface StockValue {
  readonly qty: Decimal;
  readonly value: Decimal;
}

/** The stock of one item as FIFO layers, each with its own unit cost. */
export class Pool {
  private readonly fallback: Decimal;
  private readonly layers: CostLayer[] = [];
  private readonly layersOf = new Map<string, CostLayer[]>();
  /** All layers before this index are empty. */
  private head = 0;
  /** Units that were issued before they were received, oldest first. */
  private readonly short: { parts: CostPart[]; part: CostPart }[] = [];
  /** The entries of `short` before this index are settled. */
  private shortHead = 0;
  /** Unit cost of the layer that was used last. */
  private lastUnit: Decimal | null = null;
  /** The cost parts of each sale, by document id. Each sale has one list of parts for each of its lines. */
  private readonly sold = new Map<string, CostPart[][]>();

  constructor(fallback: Decimal) {
    this.fallback = fallback;
  }

  add(doc: string, qty: Decimal, unit: Decimal, price = unit): void {
    const layer = { doc, place: this.layers.length, unit, price, remaining: qty };
    this.layers.push(layer);
    const sameDoc = this.layersOf.get(doc);
    if (sameDoc) sameDoc.push(layer);
    else this.layersOf.set(doc, [layer]);
    this.cover(layer);
  }

  /** Covers former shortages with a new layer, oldest first. Only the rest of the layer is stock. */
  private cover(layer: CostLayer): void {
    for (
      let oldest = this.short[this.shortHead];
      oldest && layer.remaining.gt(0);
      oldest = this.short[this.shortHead]
    ) {
      const { parts, part } = oldest;
      const covered = smaller(part.qty.minus(part.returned), layer.remaining);
      if (covered.isZero()) {
        this.shortHead++;
        continue;
      }
      layer.remaining = layer.remaining.minus(covered);
      part.qty = part.qty.minus(covered);
      // Inserted before the last part, which is always the part without stock.
      parts.splice(-1, 0, { layer, qty: covered, unit: layer.unit, returned: zero });
      this.lastUnit = layer.unit;
    }
  }

  /**
   * Takes a quantity out of the stock, the oldest layers first. For goods returned to their supplier, the layers of
   * their purchase (`preferredDoc`) come first.
   */
  take(qty: Decimal, preferredDoc = '', price = zero): CostPart[] {
    const parts: CostPart[] = [];
    let rest = qty;
    const draw = (layer: CostLayer) => {
      const drawn = smaller(rest, layer.remaining);
      if (!drawn.gt(0)) return;
      layer.remaining = layer.remaining.minus(drawn);
      rest = rest.minus(drawn);
      parts.push({ layer, qty: drawn, unit: layer.unit, returned: zero });
      this.lastUnit = layer.unit;
    };
    const own = preferredDoc ? [...(this.layersOf.get(preferredDoc) ?? [])] : [];
    // If the purchase has several layers, the layer whose price is nearest to that of the returned goods comes first.
    // Otherwise the cost of other units would leave the stock.
    const priceDistance = (layer: CostLayer) => layer.price.minus(price).abs();
    for (const layer of own.sort((a, b) => priceDistance(a).cmp(priceDistance(b)))) draw(layer);
    for (let layer = this.layers[this.head]; layer && rest.gt(0); layer = this.layers[this.head]) {
      draw(layer);
      if (layer.remaining.isZero()) this.head++;
    }
    if (rest.gt(0)) {
      const part = { layer: null, qty: rest, unit: this.fallback, returned: zero };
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
   * Adds the goods of a customer's return to the stock, and returns their value. The goods get the cost that they had
   * in the sale. If the sale is unknown, they get the unit cost of the layer that was used last.
   */
  receiveReturn(doc: string, qty: Decimal, sale = ''): Decimal {
    let rest = qty;
    let value = zero;
    const lines = (sale && this.sold.get(sale)) || [];
    for (const part of lines.flat().reverse()) {
      const returned = smaller(rest, part.qty.minus(part.returned));
      if (!returned.gt(0)) continue;
      part.returned = part.returned.plus(returned);
      rest = rest.minus(returned);
      value = value.plus(returned.times(part.unit));
      if (!part.layer) continue;
      part.layer.remaining = part.layer.remaining.plus(returned);
      this.cover(part.layer);
      this.head = Math.min(this.head, part.layer.place);
    }
    if (!rest.gt(0)) return value;
    const unit = this.lastUnit ?? this.fallback;
    this.add(doc, rest, unit);
    return value.plus(rest.times(unit));
  }

  /**
   * Quantity and value of the stock. While stock is short, the quantity is negative, and the missing units are valued
   * at the fallback cost.
   */
  value(): StockValue {
    let qty = zero;
    let value = zero;
    for (let place = this.head; place < this.layers.length; place++) {
      const layer = this.layers[place];
      if (!layer?.remaining.gt(0)) continue;
      qty = qty.plus(layer.remaining);
      value = value.plus(layer.remaining.times(layer.unit));
    }
    for (const { part } of this.short.slice(this.shortHead)) {
      const missing = part.qty.minus(part.returned);
      qty = qty.minus(missing);
      value = value.minus(missing.times(this.fallback));
    }
    return { qty, value: Rounding.round(value, Rounding.minor) };
  }
}
