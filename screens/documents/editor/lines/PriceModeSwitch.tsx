import { memo, useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { Segmented } from '@/ui/controls/Segmented';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

/** Switches between prices with and without tax. Asks first if that changes the total of lines already entered. */
export const PriceModeSwitch = memo(function PriceModeSwitch({ priceMode }: Pick<DocumentEditor, 'priceMode'>) {
  const t = useT();
  const [asking, setAsking] = useState(false);

  function change() {
    priceMode.set(!priceMode.on);
    setAsking(false);
  }

  return (
    <>
      <Segmented
        label={t('sales_priceIncl')}
        value={priceMode.on ? 'incl' : 'excl'}
        disabled={priceMode.stays}
        options={[
          { id: 'incl', label: t('sales_withTax') },
          { id: 'excl', label: t('sales_withoutTax') },
        ]}
        onChange={priceMode.needsConfirm ? () => setAsking(true) : change}
      />
      <ConfirmSheet
        open={asking}
        title={t('sales_priceModeTitle')}
        body={t('sales_priceModeConfirm')}
        confirmLabel={t('ok')}
        onConfirm={change}
        onClose={() => setAsking(false)}
      />
    </>
  );
});
