import { memo, useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useLayoutClass } from '@/core/theme/accessors';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';

import { Wrap } from '@/ui/page/Wrap';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { BillRecordSheet } from '../view/BillRecordSheet';
import { SummaryBar } from './SummaryBar';
import type { ReportSave } from './useSaveReport';

const footerStyles = themed(({ space }) => ({
  stacked: { gap: space[2] },
  inLine: { flexDirection: 'row', alignItems: 'center', gap: space[6] },
  summary: { flex: 1 },

  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: space[3] },
  another: { flexGrow: 1 },
  save: { flexGrow: 3, minWidth: 128 },
}));

type SaveButtonsProps = Pick<DocumentEditor, 'isNew' | 'saving' | 'save' | 'saveAndNew'> & {
  readonly report: ReportSave;
};

const SaveButtons = memo(function SaveButtons({ isNew, saving, save, saveAndNew, report }: SaveButtonsProps) {
  const styles = useStyles(footerStyles);
  const t = useT();

  return (
    <View style={styles.pair}>
      {isNew && (
        <Button
          variant="secondary"
          icon="plus"
          label={t('saveAndNew')}
          disabled={saving}
          style={styles.another}
          onPress={() => report(saveAndNew())}
        />
      )}
      <Button
        variant="success"
        icon="check"
        label={t('save')}
        busy={saving}
        style={styles.save}
        onPress={() => report(save())}
      />
    </View>
  );
});

/** The total and the buttons that save: they stay in view while the form scrolls. */
export function EditorFooter({ e, report }: { readonly e: DocumentEditor; readonly report: ReportSave }) {
  const styles = useStyles(footerStyles);
  const t = useT();
  const wide = useLayoutClass() !== 'compact';
  const { summary, linkPayment, paymentHistory, isNew, saving, save, saveAndNew } = e;
  const [paymentsOf, showPayments] = useState<string | null>(null);
  return (
    <>
      {(linkPayment.available || paymentHistory.available) && (
        <Wrap>
          {linkPayment.available && (
            <Chip on={e.state.billLinks.length > 0} icon="link" label={t('link_button')} onPress={linkPayment.start} />
          )}
          {paymentHistory.available && (
            <Chip
              on={false}
              icon="wallet"
              label={t('link_paymentHistory')}
              onPress={() => showPayments(paymentHistory.id)}
            />
          )}
        </Wrap>
      )}
      <BillRecordSheet
        target={paymentsOf ? { id: paymentsOf, view: 'payments' } : null}
        onClose={() => showPayments(null)}
      />
      <View style={wide ? styles.inLine : styles.stacked}>
        <View style={wide && styles.summary}>{summary && <SummaryBar summary={summary} />}</View>
        <SaveButtons {...{ isNew, saving, save, saveAndNew, report }} />
      </View>
    </>
  );
}
