import type { T } from '@/core/messages/useT';
import { isCode128Text } from '@/printing/labels/code128';
import { labelSvg } from '@/printing/labels/labelSvg';
import type { LabelContent } from '@/printing/labels/layoutLabel';

interface Sides {
  readonly widthMm: number;
  readonly heightMm: number;
}

export interface LabelPicture extends Sides {
  readonly content: LabelContent;
  readonly svg: string;
}

const SAMPLE_CODE = '12345678';

/**
 * Draws a label for the screen. A synced item can have a code that no barcode can hold: its label is drawn without
 * bars.
 */
export function labelPicture({ widthMm, heightMm }: Sides, content: LabelContent): LabelPicture {
  const drawn = isCode128Text(content.code) ? content : { ...content, code: '' };
  return { content, svg: labelSvg(widthMm, heightMm, drawn), widthMm, heightMm };
}

/** A sample label that shows where each text of the form is printed. */
export function formSampleLabel(sides: Sides, t: T): LabelPicture {
  const word = t('barcode_itemCode');
  const lines = [1, 2, 3, 4].map((n) => t('barcode_line', { n }));
  return labelPicture(sides, { header: t('barcode_header'), code: isCode128Text(word) ? word : SAMPLE_CODE, lines });
}

/** A sample label that shows how much fits on a custom size. */
export function sizeSampleLabel(sides: Sides, t: T): LabelPicture {
  const lines = [1, 2].map((n) => t('barcode_sampleLine', { n }));
  return labelPicture(sides, { header: t('barcode_sampleHeader'), code: SAMPLE_CODE, lines });
}
