import { useT } from '@/core/messages/useT';
import { docPaths } from '@/core/navigation/docPaths';
import type { DocType } from '@/domain/documents/documentTypes';
import { docTypeLabels, familyLabels } from '@/features/documents/labels';
import { type SaleCommands, useSaleCommands } from '@/features/documents/view/useSaleCommands';
import { useSaleView } from '@/features/documents/view/useSaleView';
import { docFamilyOf, moneyFamilyOf } from '@/features/shared/documents/docFamily';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { Page } from '@/ui/page/Page';
import { PageBody } from '@/ui/page/PageBody';
import { PageHeader } from '@/ui/page/PageHeader';
import { Note } from '@/ui/text/Note';
import { RecordButtons } from '../../shared/page/RecordButtons';
import { type ConvertOptions, useConvert } from '../convert/useConvert';
import { BillFacts } from './BillFacts';
import { BillHead } from './BillHead';
import { BillHistory } from './BillHistory';
import { BillItems } from './BillItems';
import { BillMissing } from './BillMissing';
import { BillLinkFixes, BillPaymentsCard, BillReturnsCard } from './BillPayments';
import { SaleActionSheets } from './SaleActionSheets';
import type { ShownBillProps } from './viewProps';

export interface SaleDetailScreenProps {
  readonly id: string;
  /**
   * The type of document, according to the URL. Until the document is loaded, it decides the title, and the list that
   * "Back" leads to.
   */
  readonly docType?: DocType;
}

interface BillPageProps extends ShownBillProps {
  readonly c: SaleCommands;
  readonly convert: ReturnType<typeof useConvert>;
}

function Bill({ v, view, c, convert }: BillPageProps) {
  const t = useT();
  const { can, source } = v;
  const canConvert = source?.row.convertible && source.canConvert && !v.cancelled && convert.label !== '';
  return (
    <PageBody>
      <BillHead v={v} view={view} />
      <BillLinkFixes v={v} />
      {canConvert && <Button size="lg" icon="repeat" label={convert.label} onPress={() => convert.start(view)} />}
      {can.receivePayment && (
        <Button
          size="lg"
          icon="wallet"
          label={t(familyLabels(moneyFamilyOf(view.docType)).pay)}
          onPress={v.payments.receive}
        />
      )}
      <RecordButtons
        buttons={[
          can.edit && { icon: 'edit', label: t('sc_edit'), onPress: () => c.edit(view) },
          can.print && { icon: 'printer', label: t('sales_print'), onPress: () => c.print(view) },
          can.print && { icon: 'share', label: t('sales_share'), onPress: () => c.share(view) },
          can.copy && { icon: 'copy', label: t('sales_copyToNew'), onPress: () => c.copy(view) },
          can.convertToReturn && { icon: 'undo', label: t('ret_convertToReturn'), onPress: v.convertToReturn },
        ]}
      />
      {!source && <BillPaymentsCard v={v} />}
      <BillReturnsCard v={v} />
      <BillItems view={view} priced={v.showsPrices} openItem={v.openItem} />
      <BillFacts view={view} />
      <BillHistory v={v} />
      {v.endRefusal && <Note icon="lock">{t(v.endRefusal)}</Note>}
      <RecordButtons
        buttons={[
          can.cancel && { icon: 'ban', label: t('sales_cancelBill', view), onPress: () => c.cancel(view) },
          can.delete && {
            icon: 'trash',
            variant: 'danger',
            label: t('sales_deleteBill', view),
            onPress: () => c.remove(view),
          },
        ]}
      />
    </PageBody>
  );
}

const nothingToConvert: ConvertOptions = { convertTargets: [], needsReturnGoods: false, convert() {}, cancel() {} };

/** The page of one stored document of any type. */
export function SaleDetailScreen({ id, docType: addressed = 'sale' }: SaleDetailScreenProps) {
  const t = useT();
  const v = useSaleView(id, { navigate: useNavigate() });
  const { view, source } = v;
  const docType = (view?.docType ?? addressed) as DocType;
  const goBack = useGoBack(docPaths(docType === 'expense' ? 'purchase' : docType).list);
  const c = useSaleCommands({ onDeleted: goBack });
  const convert = useConvert(
    source ? { ...source, convertTargets: source.targets, cancel: c.cancel } : nothingToConvert,
  );
  return (
    <Page header={<PageHeader title={t(docTypeLabels(docType, docFamilyOf(docType)).title)} onBack={goBack} />}>
      {view && v.status ? (
        <Bill v={v} view={view} c={c} convert={convert} />
      ) : (
        <BillMissing id={id} read={v} onBack={goBack} />
      )}
      <SaleActionSheets c={c} />
      {convert.sheets}
    </Page>
  );
}
