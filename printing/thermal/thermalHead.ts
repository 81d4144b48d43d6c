/*
 * Builds the top of a thermal receipt as HTML: the shop's block, the title lines, then the
 * document's facts with the party. `partyLeft` prepares the party's lines as escaped HTML, and
 * `thermalHead` arranges them by theme, either beside the facts or centred below them. The result
 * ends with a rule, so the next part can start directly under it.
 */
import { esc } from '../html/esc';
import { joined, markup, textLines } from '../html/markup';
import { documentFacts } from '../model/documentFacts';
import type { PrintModel } from '../model/printModel';
import { captioned, pairText, present } from '../model/printPair';
import type { ReceiptOptions } from '../model/receiptOptions';
import { standingLines } from '../receipts/receiptModel';
import { RULE_LINE, shopName, twoSided } from './rollPage';

const { div, img, span } = markup;

/**
 * Saves room on the roll: "33 — Tamil Nadu" becomes "33-Tamil Nadu".
 */
const stateText = (state: string) => state.replace(/\s*—\s*/, '-');
const phoneLine = ({ labels }: PrintModel, phone: string) => captioned(labels.phoneShort ?? labels.phone, phone);
const bold = (text: string) => span(esc(text), 'b');

function header(model: PrintModel, options: ReceiptOptions): string {
  const { company, labels } = model;
  // `showGstin` controls the state as well as the GSTIN. The shop's name below depends on no
  // option.
  const lines = textLines([
    ...(options.showAddress ? company.address : []),
    options.showGstin && captioned(labels.state, stateText(company.state)),
    options.showPhone && phoneLine(model, company.phone),
    options.showEmail && captioned(labels.email, company.email),
    options.showGstin && captioned(labels.gstin, company.gstin),
  ]);
  return div(joined(options.showLogo && company.logo && img(company.logo, 'logo'), shopName(company.name), lines), 'c');
}

/**
 * The lines about the party. `who` has its name, custom fields and phone number, and `where` its address, its GSTIN and
 * the place of supply.
 */
function partyLeft(model: PrintModel): { who: string[]; where: string[] } {
  const { billTo, doc, company, labels } = model;
  const address = present(billTo?.address ?? []);
  const fields = (billTo?.fields ?? []).map((field) => esc(pairText(field)));
  // Whole texts are compared, code included, so both states must be written in the same way.
  const inOtherState = doc.placeOfSupply !== '' && doc.placeOfSupply !== company.state;
  return {
    who: billTo
      ? present([bold(billTo.name), ...fields, esc(phoneLine(model, billTo.phone))])
      : [bold(labels.cashSale)],
    where: present([
      address.length > 0 && bold(`${labels.billTo}:`),
      ...address.map(esc),
      esc(captioned(labels.gstin, billTo?.gstin)),
      inOtherState && bold(`${labels.placeOfSupply}:`),
      inOtherState && esc(stateText(doc.placeOfSupply)),
    ]),
  };
}

/**
 * Pads the shorter side with empty texts. The texts go into the page as HTML, so callers must
 * escape them first.
 */
const sideBySide = (left: readonly string[], right: readonly string[]) =>
  Array.from({ length: Math.max(left.length, right.length) }, (_, at) =>
    twoSided(left[at] ?? '', right[at] ?? ''),
  ).join('');

/** The head of a receipt: the shop, the document's facts and its party. */
export function thermalHead(model: PrintModel, options: ReceiptOptions): string {
  const { doc, labels } = model;
  const { revision, cancelled } = standingLines(doc, labels);
  // The facts are taken by position: the number must come first, then the date and the time. A
  // change of order in `documentFacts` would put them in the wrong places here.
  const [number = '', ...others] = documentFacts(model, 'roll', options).map(({ label, value }) =>
    esc(captioned(label, value)),
  );
  const [date = '', time = '', ...more] = [...others, esc(revision)];
  const { who, where } = partyLeft(model);
  // A cash sale has no party, so the centred layout then shows only the cash sale label.
  const centred = [...who, ...(model.billTo ? where : [])].map((line) => div(line)).join('');
  const facts =
    options.theme === 'theme4' || options.theme === 'theme5'
      ? sideBySide([number], present([date, time, ...more])) + RULE_LINE + div(centred, 'c')
      : sideBySide([...who, ...where], present([date, time, number, ...more]));
  return (
    header(model, options) +
    RULE_LINE +
    textLines([model.title, model.declaration, cancelled], 'c b') +
    facts +
    RULE_LINE
  );
}
