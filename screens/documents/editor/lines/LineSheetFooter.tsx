import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { toDecimal } from '@/domain/money/decimal';
import type { EditorLine } from '@/features/documents/editor/state/editorLine';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { decimalView } from '@/features/shared/values/amounts';
import { Button } from '@/ui/controls/Button';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { LineColumnsText } from './LineColumnsText';
import type { useRemoveLine } from './useRemoveLine';

const footerStyles = themed(({ space }) => ({
  footer: { flex: 1, gap: space[2] },
  line: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  rest: { flex: 1 },
  // Lets the amount shrink. Otherwise hundreds of crores would not fit into the sheet beside their tax.
  amount: { flexShrink: 1 },
  share: { flexGrow: 1, flexShrink: 1 },
}));

export interface LineFooterProps {
  readonly e: DocumentEditor;
  readonly line: EditorLine;
  readonly quick: boolean;
  readonly onRemove: ReturnType<typeof useRemoveLine>;
  readonly onNext: () => void;
  readonly onClose: () => void;
  /**
   * Returns a callback that first applies the values that are still being typed. It calls `then` only if all of them
   * are valid.
   */
  readonly whenSettled: (then: () => void) => () => void;
}

function QuickButtons({ e, onNext, onClose, whenSettled }: LineFooterProps) {
  const styles = useStyles(footerStyles);
  const t = useT();
  const add = (then: () => void) => ({
    disabled: !e.quickIsLive,
    style: styles.share,
    onPress: whenSettled(() => {
      e.commitQuick();
      then();
    }),
  });
  return (
    <>
      <Button onward variant="soft" label={t('sales_quickAddNext')} {...add(onNext)} />
      <Button icon="check" label={t('sales_quickAdd')} {...add(onClose)} />
    </>
  );
}

function ListedButtons({ e, line: { key }, onClose, whenSettled }: LineFooterProps) {
  const styles = useStyles(footerStyles);
  const t = useT();
  // Charges always come last, so an item can't be moved among them.
  const items = e.state.lines.filter(({ kind }) => kind === 'item');
  const index = items.findIndex((line) => line.key === key);
  return (
    <>
      <Button
        variant="secondary"
        icon="arrow-up"
        accessibilityLabel={t('sales_moveUp')}
        disabled={index <= 0}
        onPress={() => e.moveRow(key, index - 1)}
      />
      <Button
        variant="secondary"
        icon="arrow-down"
        accessibilityLabel={t('sales_moveDown')}
        disabled={index >= items.length - 1}
        onPress={() => e.moveRow(key, index + 1)}
      />
      <Button icon="check" label={t('close')} style={styles.share} onPress={whenSettled(onClose)} />
    </>
  );
}

/** The line's total, and the buttons to add, move or remove the line. */
export function LineFooter(props: LineFooterProps) {
  const { e, line, quick, onRemove, onClose } = props;
  const styles = useStyles(footerStyles);
  const t = useT();
  const total = e.lineTotal(line.key);
  const tax = e.show.gst && `${t('sales_colTaxAmt')} ${decimalView(toDecimal(total?.tax ?? '0')).text}`;
  const view = e.lineViews.find((one) => one.line.key === line.key);

  function remove() {
    onRemove({ line });
    onClose();
  }

  return (
    <View style={styles.footer}>
      <View style={styles.line}>
        <View style={styles.rest}>
          {tax && <Text variant="caption">{tax}</Text>}
          <LineColumnsText profit={view?.profit} mrpDifferencePct={view?.mrpDifferencePct} />
        </View>
        <Text variant="caption">{t('sales_colAmount')}</Text>
        <AmountText value={total?.withTax ?? '0.00'} size="lg" style={styles.amount} />
      </View>
      <View style={styles.line}>
        <Button variant="secondary" icon="trash" accessibilityLabel={t('sales_removeRow')} onPress={remove} />
        {quick ? <QuickButtons {...props} /> : <ListedButtons {...props} />}
      </View>
    </View>
  );
}

interface BillSoFarProps {
  readonly summary: NonNullable<DocumentEditor['summary']>;
  readonly onDone: () => void;
}

/**
 * Shown below the list of items, which covers the bill. It confirms that a scanned item was added, and shows the bill's
 * total so far.
 */
export function BillSoFar({ summary, onDone }: BillSoFarProps) {
  const styles = useStyles(footerStyles);
  const t = useT();
  return (
    <View style={[styles.line, styles.rest]}>
      <View accessibilityLiveRegion="polite" style={styles.rest}>
        <Text variant="caption">{t('sales_totalQty', { items: summary.items, qty: summary.totalQty })}</Text>
        <AmountText value={summary.knownTotal} size="lg" />
      </View>
      <Button icon="check" label={t('link_done')} onPress={onDone} />
    </View>
  );
}
