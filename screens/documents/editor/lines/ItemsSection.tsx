import { memo, type RefObject, useCallback, useEffect, useRef, useState } from 'react';
import { type PressableInstance, View, type ViewInstance } from 'react-native';
import { useT } from '@/core/messages/useT';
import { lineFields } from '@/features/documents/editor/totals/validateEditor';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import type { LineView } from '@/features/documents/editor/view/useLineViews';
import { Button } from '@/ui/controls/Button';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { LongRows } from '@/ui/lists/LongRows';
import { useKeepInView } from '@/ui/page/keepInView';
import { AmountText } from '@/ui/text/AmountText';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { ErrorText } from '../../../shared/fields/ErrorText';
import { KeptInView } from '../../../shared/fields/KeptInView';
import { HandScanner } from '../../../shared/scanning/HandScanner';
import { BatchSheet } from '../../../stock/tracking/BatchSheet';
import { SerialSheet } from '../../../stock/tracking/SerialSheet';
import { FormCard } from '../fields/FormCard';
import { LineCard } from './LineCard';
import { LineSheet } from './LineSheet';
import { PriceModeSwitch } from './PriceModeSwitch';
import { ScanProblems } from './ScanProblems';
import { ScanSerialSheet } from './ScanSerialSheet';

/** Which sheet is open: for a new line ("quick"), for many codes at once ("scan"), or for the line with this key. */
type Opened = 'quick' | 'scan' | { readonly key: string } | null;

const itemsStyles = themed(({ space }) => ({
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space[2],
  },
  mode: { flexGrow: 1, flexBasis: 220, maxWidth: 280 },
  stack: { gap: space[2] },
}));

const linesView = (e: DocumentEditor) => ({
  views: e.lineViews,
  lineError: e.lineError,
  showItc: e.show.itc,
  tracking: e.batchSerial.cellsView,
});

const Lines = memo(function Lines(props: ReturnType<typeof linesView> & { onPress: (view: LineView) => void }) {
  const { views, lineError, ...shared } = props;
  const errorOf = ({ key }: LineView['line']) => lineFields.map((field) => lineError(key, field)).find(Boolean) ?? null;
  return (
    <View style={useStyles(itemsStyles).stack}>
      <LongRows
        rows={views}
        rowHeight={70}
        complete={views.some(({ hasError }) => hasError)}
        renderRow={(view, index) => (
          <LineCard
            key={view.line.key}
            view={view}
            index={index}
            error={view.hasError ? errorOf(view.line) : null}
            {...shared}
          />
        )}
      />
    </View>
  );
});

interface AddButtonsProps {
  readonly add: RefObject<PressableInstance | null>;
  readonly serials: boolean;
  readonly open: (sheet: Opened) => void;
}

const AddButtons = memo(function AddButtons({ add, serials, open }: AddButtonsProps) {
  const t = useT();
  return (
    <View style={useStyles(itemsStyles).stack}>
      <Button ref={add} variant="soft" size="lg" icon="plus" label={t('sales_addRow')} onPress={() => open('quick')} />
      {serials && <Button variant="secondary" icon="barcode" label={t('bs_scanButton')} onPress={() => open('scan')} />}
    </View>
  );
});

const whyEmpty = ({ returning }: DocumentEditor) => (returning?.nothingLeft ? 'ret_nothingLeft' : 'sales_err_noLines');

/** The charges that the return refunds. They are listed here because their own fields are hidden in "More fields". */
function ReturnedCharges({ returning }: { returning: NonNullable<DocumentEditor['returning']> }) {
  const styles = useStyles(itemsStyles);
  const t = useT();
  if (returning.chargesLater) return <Text variant="caption">{t('ret_chargesLater')}</Text>;
  if (returning.charges.length === 0) return null;
  return (
    <View style={styles.stack}>
      <Text variant="caption">{t('ret_chargesNow')}</Text>
      {returning.charges.map(({ key, name, amount }) => (
        <View key={key} style={styles.head}>
          <Text>{name}</Text>
          <AmountText value={amount} />
        </View>
      ))}
    </View>
  );
}

/** The lines of a document, and the sheets in which they are edited. */
export function ItemsSection({ e }: { readonly e: DocumentEditor }) {
  const styles = useStyles(itemsStyles);
  const t = useT();
  const [opened, open] = useState<Opened>(null);
  const [newItem, addItem] = useState<string | null>(null);
  const openLine = useCallback(({ line, quick }: LineView) => open(quick ? 'quick' : { key: line.key }), []);
  const close = () => open(null);
  const { serialNote, serialColumn, batchDialog, serialDialog, scan } = e.batchSerial;
  const error = e.error('lines');
  const listedLine = typeof opened === 'object' && e.state.lines.find(({ key }) => key === opened?.key);
  const line = opened === 'quick' ? e.quick : listedLine;

  // New lines and the fields of a party push the buttons down. The form scrolls along, so that the next step stays
  // visible.
  const buttons = useRef<ViewInstance>(null);
  const add = useRef<PressableInstance>(null);
  const keepInView = useKeepInView();
  const adding = opened === 'quick' || opened === 'scan';
  const { partyId } = e.state;
  const before = useRef({ adding, partyId });
  useEffect(() => {
    const added = before.current.adding && !adding;
    const named = partyId !== null && partyId !== before.current.partyId && e.lineViews.length === 0;
    if (added || named) keepInView(buttons.current);
    // Focuses "Add item". The timeout is needed because the list of parties first returns the focus to its own field.
    if (named && e.presentation === 'tab') setTimeout(() => add.current?.focus());
    before.current = { adding, partyId };
  });

  // The scanner also works while the user is asked which of several items a code means. Otherwise the Enter of the next
  // code would answer that question.
  const scannerSheet = line ? line.key : e.sameCode && e.quick.key;
  // Whether the scanner for the open line is off: for expenses, and while a sheet on top handles codes itself, e.g. the
  // form for a new item, where a code is typed as text.
  const ownCodes = e.expense.on || batchDialog.open || serialDialog.open || newItem !== null;
  return (
    <FormCard>
      <View style={styles.head}>
        <Text variant="heading" accessibilityRole="header" aria-level={2}>
          {t('sales_items')}
        </Text>
        {e.priceMode.show && (
          <View style={styles.mode}>
            <PriceModeSwitch priceMode={e.priceMode} />
          </View>
        )}
      </View>
      {e.wholesaleToggle.show && (
        <SwitchRow label={t('sales_wholesale')} value={e.wholesaleToggle.on} onChange={e.wholesaleToggle.set} />
      )}
      {e.lineViews.length > 0 && <Lines {...linesView(e)} onPress={openLine} />}
      {e.lineViews.length === 0 && !error && <Text variant="caption">{t(whyEmpty(e))}</Text>}
      {e.completedInPart && (
        <KeptInView>
          <Note icon="info" tone="info">
            {t('src_completedInPart', { source: e.completedInPart })}
          </Note>
        </KeptInView>
      )}
      {e.returning?.leftOut && <Text variant="caption">{t(e.returning.leftOut)}</Text>}
      {e.returning && <ReturnedCharges returning={e.returning} />}
      {error && <ErrorText>{t(error)}</ErrorText>}
      {opened !== 'quick' && <ScanProblems scans={e.scans} />}
      <View ref={buttons}>
        <AddButtons add={add} serials={serialColumn} open={open} />
      </View>
      {serialNote && (
        <Note icon="info" tone="info">
          {t('bs_serialNote', serialNote)}
        </Note>
      )}
      <HandScanner scanner={scannerSheet === null || ownCodes ? null : e.handScanner} sheet={scannerSheet}>
        {line && (
          <LineSheet e={e} line={line} quick={opened === 'quick'} newItem={newItem} addItem={addItem} onClose={close} />
        )}
      </HandScanner>
      {opened === 'scan' && <ScanSerialSheet scan={scan} onClose={close} />}
      {/* A code that is scanned while this sheet is open is added to the bill once the sheet is closed. */}
      <HandScanner scanner={batchDialog.open ? e.handScanner : null} sheet="batches" amountsOnly>
        <BatchSheet dialog={batchDialog} />
      </HandScanner>
      <SerialSheet dialog={serialDialog} />
    </FormCard>
  );
}
