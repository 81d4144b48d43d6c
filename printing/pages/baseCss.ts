import { PAGE_TYPE, pageRules } from '../html/paper';
import { clamp } from '../model/clamp';
import { type PageOptions, textPx } from '../model/pageOptions';
import { itemTableLook, TEXT_COLUMN_PX, taxTableLook } from './typeThatFits';

const MAX_TOP_SPACE_MM = 60;
const TOP_MARGIN_MM = 10;

/**
 * Prints the CANCELLED stamp on every sheet of a long bill. Safari cannot do this, and is excluded by
 * `-webkit-named-image`.
 */
const STAMP_ON_EVERY_SHEET =
  '@media print{@supports not (background:-webkit-named-image(i)){.cancelled{position:fixed}.page+.page .cancelled{display:none}}}';

/**
 * The CSS that pages of bills and payments share.
 * `min-content` keeps wide tables complete: the page grows, and the printout is shrunk to fit.
 * Cells are padded in `em`, so that a table in smaller type (`typeThatFits`) gets narrower as a whole.
 * The extra space at the top is part of the margin. As a padding, it would be missing from a bill's second sheet on.
 * `tfoot` is displayed as ordinary rows. Otherwise it would be repeated on every page.
 * The padding of 1px keeps Chromium from cutting off the last pixel at the right.
 */
export function baseCss({ page }: { readonly page: PageOptions }): string {
  const topSpaceMm = clamp(page.topSpaceMm, 0, MAX_TOP_SPACE_MM);
  const margin = `${TOP_MARGIN_MM + topSpaceMm}mm 10mm 12mm 10mm`;
  const em = (px: number) => `${(px / textPx[page.textSize]).toFixed(3)}em`;
  return `${pageRules(page.paper, page.orientation, margin)}
*{box-sizing:border-box}
html,body{margin:0;padding:0}
body{${PAGE_TYPE};font-size:${textPx[page.textSize]}px;line-height:1.25;background:#fff;overflow-wrap:anywhere;min-width:min-content}
.page{position:relative;padding-right:1px;break-after:page}
.page:last-child{break-after:auto}
@media screen{body{padding:${margin}}.page+.page{margin-top:${24 + topSpaceMm}mm}}
table{border-collapse:collapse;width:100%;overflow-wrap:normal}
th,td{vertical-align:top;padding:${em(3)} var(--side,${em(itemTableLook.paddingPx)})}
th{text-align:left}
thead{display:${page.repeatHeader ? 'table-header-group' : 'table-row-group'}}
tfoot{display:table-row-group;break-before:avoid}
tr{break-inside:avoid}
.tax{font-size:${taxTableLook.type}em}
.tax th,.tax td{padding:${em(2 / taxTableLook.type)} var(--side,${em(taxTableLook.paddingPx / taxTableLook.type)})}
.words{font-style:italic}
.num{text-align:right;white-space:nowrap;font-variant-numeric:tabular-nums}
th.num,.units{white-space:normal}
.muted{color:#555}
.bold{font-weight:600}
.small{font-size:.85em}
.text{min-width:${em(TEXT_COLUMN_PX)};overflow-wrap:anywhere}
.declaration{padding:1mm 0;text-align:center;font-size:.85em;font-weight:600}
.terms,.remark{white-space:pre-line}
.copy{text-align:right;margin-bottom:1mm;font-size:.85em;font-weight:600;letter-spacing:.04em}
.cancelled{position:absolute;z-index:1;top:40%;left:10%;right:10%;text-align:center;font-size:42px;font-weight:700;color:rgba(180,30,30,.25);transform:rotate(-18deg);pointer-events:none}
${STAMP_ON_EVERY_SHEET}
.co{display:flex;gap:4mm;align-items:flex-start}
.logo{flex:none;max-width:34mm;max-height:22mm;object-fit:contain}
.meta>div,.totals>div,.sum>div{display:flex;justify-content:space-between;gap:4mm}
.meta>div>:first-child{flex:none;max-width:60%}
.meta>div>:last-child{text-align:right}
.totals>div>:first-child{white-space:pre-wrap;overflow-wrap:break-word}
.bank>.row{display:flex;flex-wrap:wrap;gap:0 4mm;align-items:flex-start}
.bank>.row>:last-child{flex:1 1 22mm}
.qr{flex:none;text-align:center}
.qr svg{display:block;width:26mm;height:26mm;margin:auto}
.sig{text-align:center}
.signature-img{display:block;max-height:16mm;max-width:min(45mm,100%);margin:0 auto 1mm}
.rd{margin-top:2mm;white-space:nowrap;overflow:hidden;contain:inline-size}
.ack{margin-top:8mm;border-top:1px dashed #777;break-inside:avoid}
.ack .title{padding:2mm 0;text-align:center;font-weight:600}
.ack .cols{display:flex;gap:4mm}
.ack .cols>div{flex:1;min-height:22mm;padding:2mm;border:1px solid #999}`;
}
