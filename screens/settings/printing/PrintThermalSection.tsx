/*
 * Combines two sources of settings: the printer of this device, and the company's settings for
 * receipts. The sample receipt depends on both, so it is rendered next to the printer panel and
 * gets the styling flag from the company's settings. The groups below it take their values from
 * the registry for `thermal`.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { usePrinterSettings } from '@/features/printing/printer/usePrinterSettings';
import { usePrintSettings } from '@/features/printing/settings/printSettings';
import { arrangedColumns, receiptBlocks } from '@/features/settings/printing/printChoices';
import { useSampleReceipt } from '@/features/settings/printing/useSamples';
import { useRegistrySettings } from '@/features/settings/useRegistrySettings';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ReceiptText } from '../../printing/ReceiptText';
import { Group } from '../blocks/Group';
import { LockedNote } from '../blocks/LockedNote';
import { RegistryGroup } from '../registry/RegistrySection';
import { ColumnsButton } from './ColumnsButton';
import { DevicePrinter } from './DevicePrinter';

/**
 * Owns the printer state, so a change of it rerenders the panel and the sample without involving
 * the registry groups.
 */
function PrinterWithSample({ styling }: { readonly styling: boolean }) {
  const t = useT();
  const { colors } = useTheme();
  // The panel and the sample share this one object. A new paper width set in the panel therefore
  // reaches the sample through `printer.config`; a second call of the hook would not be certain to
  // keep them in step.
  const printer = usePrinterSettings();
  const sample = useSampleReceipt(printer.config, styling);
  return (
    <>
      <DevicePrinter printer={printer} />
      <Group title={t('print_livePreview')}>
        <View role="group" aria-label={t('print_receiptView')} style={{ backgroundColor: colors.surfaceMuted }}>
          {sample.error ? (
            <ReadFailed {...sample} />
          ) : sample.isLoading ? (
            <Loading />
          ) : (
            <ReceiptText text={sample.text} />
          )}
        </View>
      </Group>
    </>
  );
}

/** This device's receipt printer, and how the company's receipts look. */
export function PrintThermalSection() {
  const t = useT();
  const settings = usePrintSettings();
  // Error and loading of the registry replace the whole screen, including the printer panel.
  const registry = useRegistrySettings('thermal');
  if (registry.error) return <ReadFailed {...registry} />;
  if (registry.isLoading) return <Loading />;
  // The note about locked settings comes after the printer panel, because the lock covers only the
  // company's settings below it. The table group passes the receipt's own columns, keys and
  // setter, so an edit there leaves the page columns alone.
  return (
    <>
      <PrinterWithSample styling={settings.thermal.textStyling} />
      {!settings.canManage && <LockedNote />}
      <RegistryGroup registry={registry} keys={receiptBlocks.layout} title={t('print_secLayout')} />
      <RegistryGroup registry={registry} keys={receiptBlocks.header} title={t('print_secHeader')} />
      <Group title={t('print_secTable')}>
        <ColumnsButton
          columns={settings.thermalColumns}
          keys={arrangedColumns.receipt}
          disabled={!settings.canManage}
          write={settings.setThermalColumns}
        />
      </Group>
      <RegistryGroup registry={registry} keys={receiptBlocks.totals} title={t('print_secTotals')} />
      <RegistryGroup registry={registry} keys={receiptBlocks.itemDetails} title={t('print_secItemDetails')} />
      <RegistryGroup registry={registry} keys={receiptBlocks.footer} title={t('print_secFooter')} />
    </>
  );
}
