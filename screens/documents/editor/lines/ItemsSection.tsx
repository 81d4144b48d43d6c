import { memo, type RefObject, useCallback, useEffect, useRef, useState } from 'react';
import { type PressableInstance, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { lineFields } from '@/features/documents/editor/totals/validateEditor';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import type { LineView } from '@/features/documents/editor/view/useLineViews';
import { Button } from '@/ui/controls/Button';
import { useFrozen } from '@/ui/fields/Frozen';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { LongRows } from '@/ui/lists/LongRows';
import { useKeepInView } from '@/ui/page/keepInView';
import { AmountText } from '@/ui/text/AmountText';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { ErrorText } from '../../../shared/fields/ErrorText';
import { KeptInView } from '../../../shared/fields/KeptInView';
import { useShortcuts } from '../../../shared/page/useShortcuts';
import { HandScanner } from '../../../shared/scanning/HandScanner';
import { BatchSheet } from '../../../stock/tracking/BatchSheet';
import { SerialSheet } from '../../../stock/tracking/SerialSheet';
import { FormCard } from '../fields/FormCard';
import { LineCard, type LineCardProps } from './LineCard';
import { LineSheet } from './LineSheet';
import { PriceModeSwitch } from './PriceModeSwitch';
import { ScanProblems } from './ScanProblems';
import { ScanSerialSheet } from './ScanSerialSheet';
import { useRemoveLine } from './useRemoveLine';

/** Which sheet is open: for a new line ("quick"), for many codes at once ("scan"), or for the line with this key. */
type Opened = 'quick' | 'scan' | { readonly key: string } | null;

/** The line that took the focus last, and how often lines have taken it. */
interface Focused {
  readonly key: string | null;
  readonly times: number;
}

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
  // On a phone, codes are scanned in a sheet, which covers the lines.
  scannedKey: e.presentation === 'tab' ? e.scans.lineKey : null,
  scans: e.scans.added,
});

interface LinesProps extends ReturnType<typeof linesView>, Pick<LineCardProps, 'onPress' | 'onRemove'> {
  readonly focused: Focused;
}

const Lines = memo(function Lines(props: LinesProps) {
  const { views, lineError, scannedKey, scans, focused, ...shared } = props;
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
            scans={view.line.key === scannedKey ? scans : 0}
            focuses={view.line.key === focused.key ? focused.times : 0}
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
  const [focused, setFocused] = useState<Focused>({ key: null, times: 0 });
  const remove = useRemoveLine(e, (key) => {
    // A phone has no focus that moves from button to button.
    if (e.presentation === 'page') return;
    if (key) setFocused(({ times }) => ({ key, times: times + 1 }));
    else setTimeout(() => add.current?.focus());
  });
  const { serialNote, batchNote, serialColumn, batchDialog, serialDialog, scan } = e.batchSerial;
  const error = e.error('lines');
  const listedLine = typeof opened === 'object' && e.state.lines.find(({ key }) => key === opened?.key);
  const line = opened === 'quick' ? e.quick : listedLine;

  // New lines and the fields of a party push the buttons down. The form scrolls along, so that the next step stays
  // visible.
  const add = useRef<PressableInstance>(null);
  const isFrozen = useFrozen();
  const buttons = useShortcuts({
    'sale.focusItem'() {
      if (isFrozen) return;
      // The list returns the focus to this button when it closes.
      add.current?.focus();
      open('quick');
    },
  });
  const keepInView = useKeepInView();
  const adding = typeof opened === 'string' && opened;
  const { partyId } = e.state;
  const before = useRef({ adding, partyId });
  useEffect(() => {
    const added = !adding && before.current.adding;
    const named = partyId !== null && partyId !== before.current.partyId && e.lineViews.length === 0;
    if (added || named) keepInView(buttons.current);
    // Focuses "Add item". The timeout is needed because a closing sheet first returns the focus to its own opener, e.g.
    // to the field of the list of parties. After the form for a new item, that opener no longer exists.
    if ((added === 'quick' || named) && e.presentation === 'tab') setTimeout(() => add.current?.focus());
    before.current = { adding, partyId };
  });

  // The scanner also works while the user is asked which of several items a code means. Otherwise the Enter of the next
  // code would answer that question.
  const scannerSheet = line ? line.key : e.sameCode && e.quick.key;
  // The form for a new item has a scanner of its own, which takes a code as that item's barcode.
  const isLineCovered = batchDialog.open || serialDialog.open || newItem !== null;
  const takesCodes = (opened === 'scan' || batchDialog.open) && !serialDialog.open;
  const hasLineScanner = scannerSheet !== null && !isLineCovered && !e.expense.on;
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
      {e.lineViews.length > 0 && <Lines {...linesView(e)} focused={focused} onPress={openLine} onRemove={remove} />}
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
      {opened !== 'quick' && e.presentation === 'page' && <ScanProblems scans={e.scans} />}
      <View ref={buttons}>
        <AddButtons add={add} serials={serialColumn} open={open} />
      </View>
      {serialNote && (
        <Note icon="info" tone="info">
          {t('bs_serialNote', serialNote)}
        </Note>
      )}
      {batchNote && (
        <Note icon="info" tone="info">
          {t('bs_batchNote', batchNote)}
        </Note>
      )}
      <HandScanner scanner={hasLineScanner ? e.handScanner : null} sheet={scannerSheet}>
        {line && (
          <LineSheet
            e={e}
            line={line}
            quick={opened === 'quick'}
            newItem={newItem}
            addItem={addItem}
            onRemove={remove}
            onClose={close}
          />
        )}
      </HandScanner>
      {/* The text boxes of these sheets take codes, e.g. batch numbers. A code that is scanned elsewhere in a sheet is
          added to the bill once the sheet is closed. */}
      <HandScanner
        scanner={takesCodes ? e.handScanner : null}
        sheet={takesCodes ? 'codes' : null}
        amountsOnly
        // In the sheet for many codes, an item's code adds that item. As a batch number it would not.
        onCodeInText={opened === 'scan' ? undefined : e.noteCodeInText}
      >
        {opened === 'scan' && <ScanSerialSheet scan={scan} inactive={e.scans.inactive} onClose={close} />}
        <BatchSheet dialog={batchDialog} />
      </HandScanner>
      <SerialSheet dialog={serialDialog} onScan={e.noteCodeInText} />
    </FormCard>
  );
}
