import { qrSvg } from '../html/qr';
import type { PrintModel } from '../model/printModel';
import { gstTheme } from './gstTheme';
import { modernTheme } from './modernTheme';

/** The full-size page of a document, once for each copy. */
export function renderHtml(model: PrintModel, theme: string): string {
  const { upiPayload } = model.footer;
  return (theme === 'gst' ? gstTheme : modernTheme)(model, upiPayload ? qrSvg(upiPayload) : null);
}
