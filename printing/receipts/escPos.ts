import { clamp } from '../model/clamp';
import { Emitter, encodeLatin1 } from './emitter';
import { receiptLayout, wrapped } from './receiptLayout';
import { MAX_FEED_LINES, type ReceiptModel } from './receiptModel';
import { paperColumns, type ThermalPaper } from './thermalPaper';

export interface EscPosOptions {
  readonly paper?: ThermalPaper;
  readonly cutPaper?: boolean;
  readonly kickDrawer?: boolean;
  /** Prints some lines bold, and the shop's name in double size. */
  readonly styling?: boolean;
  readonly qrSupported?: boolean;
  readonly copies?: number;
}

const ESC = 0x1b;
const GS = 0x1d;
const LINE_FEED = 0x0a;
/** Selects the code page 16, Windows-1252. In the usual default code page, "½" would print as a part of a frame. */
const CODE_PAGE = [ESC, 0x74, 16];
const INITIALISE = [ESC, 0x40, ...CODE_PAGE];
const CENTRE = [ESC, 0x61, 1];
const LEFT = [ESC, 0x61, 0];
const BOLD = { on: [ESC, 0x45, 1], off: [ESC, 0x45, 0] };
const LARGE = { on: [...BOLD.on, GS, 0x21, 0x11], off: [GS, 0x21, 0, ...BOLD.off] };
const DRAWER_PULSE = [ESC, 0x70, 0, 25, 250];
const CUT = [GS, 0x56, 0x42, 0];

const MAX_COPIES = 3;

const defaultColumns = { name: 'Item', qty: 'Qty', rate: 'Rate', amount: 'Amount' };

/** The commands for a QR code: model 2, modules of 6 dots, error correction M, the data, and print. */
function qrCommands(payload: string): number[] {
  const steps = [
    [0x41, 0x32, 0],
    [0x43, 6],
    [0x45, 0x31],
    [0x50, 0x30, ...encodeLatin1(payload)],
    [0x51, 0x30],
  ];
  return steps.flatMap((step) => [GS, 0x28, 0x6b, (step.length + 1) & 0xff, (step.length + 1) >> 8, 0x31, ...step]);
}

/** Turns a receipt into ESC/POS commands for the printer, and into the text of its preview. */
export class EscPosRenderer {
  private readonly options: Required<EscPosOptions>;

  constructor({
    paper = 'mm80',
    cutPaper = true,
    kickDrawer = false,
    styling = true,
    qrSupported = true,
    copies = 1,
  }: EscPosOptions = {}) {
    this.options = {
      paper,
      cutPaper,
      kickDrawer,
      styling,
      qrSupported,
      copies: clamp(Math.trunc(copies), 1, MAX_COPIES),
    };
  }

  render(receipt: ReceiptModel): Uint8Array {
    const out = new Emitter();
    for (let copy = 0; copy < this.options.copies; copy += 1) this.emit(receipt, out);
    return out.toBytes();
  }

  preview(receipt: ReceiptModel): string {
    return this.emit(receipt, new Emitter()).text;
  }

  /** Adds one copy of the receipt to `out`. */
  emit(receipt: ReceiptModel, out: Emitter): Emitter {
    const { title, meta = [], party = [], lines, notes = [], qr, footer = [], extraLines = 3 } = receipt;
    const { paper, styling, qrSupported, kickDrawer, cutPaper } = this.options;
    const width = paperColumns(paper);
    const layout = receiptLayout(width);

    const print = (texts: readonly string[], lineWidth = width) => {
      for (const piece of texts.flatMap((text) => wrapped(text, lineWidth))) out.textLine(piece);
    };
    const styled = (style: typeof BOLD, texts: readonly string[], lineWidth = width) => {
      if (!styling) return print(texts);
      out.add(style.on);
      print(texts, lineWidth);
      out.add(style.off);
    };
    const rule = () => out.textLine('-'.repeat(width));

    out.add([...INITIALISE, ...CENTRE]);
    const [shop, ...address] = receipt.header;
    if (shop !== undefined) styled(LARGE, [shop], Math.floor(width / 2));
    print(address);
    if (title) {
      rule();
      styled(BOLD, [title]);
    }
    out.add(LEFT);
    rule();
    print(meta);
    if (party.length > 0) rule();
    print(party);
    rule();

    if (lines.length > 0) {
      print([layout.captions(receipt.columns ?? defaultColumns)]);
      rule();
      print(lines.flatMap(layout.item));
      rule();
    }
    for (const total of receipt.totals) {
      if (total.bold) styled(BOLD, layout.total(total));
      else print(layout.total(total));
    }
    if (notes.length > 0) rule();
    print(notes);

    if (qr) {
      rule();
      out.add(CENTRE);
      if (qrSupported) {
        out.add(qrCommands(qr.payload));
        for (const piece of wrapped(`[QR] ${qr.payload}`, width)) out.previewLine(piece);
      } else print([qr.fallback]);
      print([qr.caption]);
      out.add(LEFT);
    }
    if (footer.length > 0) {
      rule();
      out.add(CENTRE);
      print(footer);
      out.add(LEFT);
    }
    out.add(Array.from({ length: clamp(extraLines, 0, MAX_FEED_LINES) }, () => LINE_FEED));
    if (kickDrawer) out.add(DRAWER_PULSE);
    if (cutPaper) out.add(CUT);
    return out;
  }
}
