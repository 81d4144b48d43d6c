/*
 * Lets the user choose the brand of printer, see the label pages, and print or share them. The
 * choices and the open state belong to `model.generate`, so the footer, the hint and the pages
 * follow the brand as soon as it changes. Both actions go through `useAction`, after
 * `labelsActionResult` has turned the outcome into the form that it expects.
 */
import { useT } from '@/core/messages/useT';
import { labelsActionResult } from '@/features/printing/labels/sendLabels';
import type { BarcodeGeneratorModel } from '@/features/printing/labels/useBarcodeGenerator';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { Sheet } from '@/ui/sheets/Sheet';
import { Note } from '@/ui/text/Note';
import { LabelPages } from './LabelPages';

/**
 * Prints the labels or shares them as a PDF. For label printers of the brand `tsc`, shares a file in the printer's own
 * format instead.
 */
export function GenerateSheet({ model }: { readonly model: BarcodeGeneratorModel }) {
  const t = useT();
  // The model's `busy` covers more than this sheet's own `print` action, so it is used to lock the
  // share button and to show progress on the main one.
  const { generate, busy } = model;
  const print = useAction(async () => labelsActionResult(await generate.print()));
  const share = useAction(async () => labelsActionResult(await generate.sharePdf()));
  // Changes the icon, label and hint, and removes the PDF button. The main button calls
  // `generate.print()` in either case, so the model decides what that does for the brand.
  const sharesFile = generate.brand === 'tsc';
  const isEmpty = model.totalLabels === 0;
  // Takes effect only when no printer file is shared; for `tsc`, the hint about the file replaces
  // it.
  const pageHint = generate.writesPdf ? 'barcode_pdfHint' : 'barcode_dialogHint';

  // The PDF button needs both a brand other than `tsc` and `writesPdf`. Without any labels, both
  // buttons are disabled.
  const footer = (
    <SideBySide>
      {!sharesFile && generate.writesPdf && (
        <Button
          variant="secondary"
          icon="share"
          label={t('barcode_sharePdf')}
          busy={share.busy}
          disabled={busy || isEmpty}
          onPress={() => void share.run()}
        />
      )}
      <Button
        icon={sharesFile ? 'share' : 'printer'}
        label={t(sharesFile ? 'barcode_sharePrn' : 'barcode_print')}
        busy={busy}
        disabled={isEmpty}
        onPress={() => void print.run()}
      />
    </SideBySide>
  );

  return (
    <Sheet
      open={generate.open}
      snackbar
      title={t('barcode_generateTitle')}
      footer={footer}
      onClose={() => generate.setOpen(false)}
    >
      <FieldWithHelp label={t('barcode_brand')}>
        <Wrap label={t('barcode_brand')}>
          {generate.brands.map(({ id, label }) => (
            <Chip
              key={id}
              radio
              on={id === generate.brand}
              icon="printer"
              label={t(label)}
              onPress={() => generate.setBrand(id)}
            />
          ))}
        </Wrap>
      </FieldWithHelp>
      {generate.showAutoDetect && (
        <SwitchRow label={t('barcode_autoDetect')} value={generate.autoDetect} onChange={generate.setAutoDetect} />
      )}
      <Note icon="info" tone="info">
        {t(sharesFile ? 'barcode_prnHint' : pageHint)}
      </Note>
      <LabelPages model={model} />
    </Sheet>
  );
}
