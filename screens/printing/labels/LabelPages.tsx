import { useMemo } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { BarcodeGeneratorModel } from '@/features/printing/labels/useBarcodeGenerator';
import { HtmlView } from '@/ui/page/HtmlView';
import { themed, useStyles } from '@/ui/theme/useStyles';

const pagesStyles = themed(({ borderWidth, colors, radius }) => ({
  desk: {
    overflow: 'hidden',
    borderWidth,
    borderColor: colors.border,
    borderRadius: radius.md,
    backgroundColor: colors.surfaceMuted,
  },
}));

/** The first pages of labels, as they will be printed. */
export function LabelPages({ model: { previewHtml, page } }: { readonly model: BarcodeGeneratorModel }) {
  const t = useT();
  const height = Math.round(0.45 * useWindowDimensions().height);
  const html = useMemo(previewHtml, [previewHtml]);
  return (
    <View style={[useStyles(pagesStyles).desk, { height }]}>
      <HtmlView html={html} label={t('barcode_previewTitle')} {...page} />
    </View>
  );
}
