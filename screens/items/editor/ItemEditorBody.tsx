import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useCodeScanner } from '@/core/scanner/codeScanner';
import { useErrorMark } from '@/ui/fields/errorReveal';
import { ErrorBanner } from '@/ui/page/ErrorBanner';
import { CustomFieldList } from '../../shared/fields/CustomField';
import { HandScanner } from '../../shared/scanning/HandScanner';
import { BatchSheet } from '../../stock/tracking/BatchSheet';
import { SerialSheet } from '../../stock/tracking/SerialSheet';
import { ItemBasics } from './ItemBasics';
import { ItemFormCard, type ItemPartProps } from './ItemFields';
import { ItemPricing } from './ItemPricing';
import { ItemStock } from './ItemStock';

function OwnFields({ editor }: ItemPartProps) {
  const t = useT();
  return (
    <ItemFormCard title={t('customFields')} hint={t('items_sectionCustomHint')}>
      <CustomFieldList editor={editor} />
    </ItemFormCard>
  );
}

export function ItemEditorBody({ editor }: ItemPartProps) {
  const { show, saveError, tracking } = editor;
  const scanner = useCodeScanner(editor.scan);
  const failure = useErrorMark(saveError !== null && !editor.hasVisibleErrors);
  return (
    <HandScanner
      // The sheet for serial numbers has a scanner of its own.
      scanner={tracking.serialDialog.open ? null : scanner}
      sheet="item"
      amountsOnly
      onCodeInText={editor.onScan}
    >
      <ItemBasics editor={editor} />
      <ItemPricing editor={editor} />
      {show.stockSection && <ItemStock editor={editor} />}
      {show.customFields && <OwnFields editor={editor} />}
      {saveError && (
        <View ref={failure}>
          <ErrorBanner error={saveError} />
        </View>
      )}
      <BatchSheet dialog={tracking.batchDialog} />
      <SerialSheet dialog={tracking.serialDialog} onScan={editor.onScan} />
    </HandScanner>
  );
}
