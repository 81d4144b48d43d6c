import { memo } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { SerialWarning } from '@/features/stock/tracking/serialDialogState';
import type { SerialDialog } from '@/features/stock/tracking/useSerialDialog';
import { Button } from '@/ui/controls/Button';
import { Touchable } from '@/ui/controls/Touchable';
import { TickBox } from '@/ui/sheets/MultiOptionSheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowCard } from '../../shared/lists/RowCard';
import { SerialWarningLine } from './SerialWarningLine';

const rowStyles = themed(({ colors, space, target }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: target.min,
    paddingLeft: space[4],
    backgroundColor: colors.surface,
  },
  ticked: { backgroundColor: colors.primarySoft },
  texts: { flex: 1, paddingVertical: space[2] },
  number: { flexShrink: 1, fontVariant: ['tabular-nums'] },
}));

interface RowProps {
  readonly serialNo: string;
  readonly onPress: (serialNo: string) => void;
}

// Memoized, because there can be thousands of serial numbers: a tick renders only its own row.
const ListedRow = memo(function ListedRow({
  serialNo,
  checked,
  elsewhere,
  onPress,
}: RowProps & SerialDialog['rows'][number]) {
  const styles = useStyles(rowStyles);
  const t = useT();
  return (
    <Touchable
      framed
      accessibilityRole="checkbox"
      accessibilityState={{ checked }}
      onPress={() => onPress(serialNo)}
      style={[styles.row, checked && styles.ticked]}
    >
      <TickBox ticked={checked} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.number}>
          {serialNo}
        </Text>
        {elsewhere !== null && <Text variant="caption">{t('bs_liesIn', { godown: elsewhere })}</Text>}
      </View>
    </Touchable>
  );
});

const TypedRow = memo(function TypedRow({
  serialNo,
  warning,
  onPress,
}: RowProps & { readonly warning?: SerialWarning }) {
  const styles = useStyles(rowStyles);
  const t = useT();
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text style={styles.number}>{serialNo}</Text>
        {warning && <SerialWarningLine warning={warning} />}
      </View>
      <Button
        variant="ghost"
        icon="x"
        accessibilityLabel={t('bs_removeSerial', { serial: serialNo })}
        onPress={() => onPress(serialNo)}
      />
    </View>
  );
});

/** The serial numbers to choose from, followed by those that were typed in addition. */
export function SerialRows({ dialog }: { readonly dialog: SerialDialog }) {
  const t = useT();
  const { checklist, rows, unlisted, toggle, remove } = dialog;
  const warnings = new Map(dialog.warnings.map((warning) => [warning.serialNo, warning]));
  return (
    <>
      {checklist && rows.length === 0 && <Text variant="muted">{t('bs_noSerials')}</Text>}
      {rows.length > 0 && (
        <RowCard>
          {rows.map((row) => (
            <ListedRow key={row.serialNo} {...row} onPress={toggle} />
          ))}
        </RowCard>
      )}
      {unlisted.length > 0 && (
        <RowCard>
          {unlisted.map((serialNo) => (
            <TypedRow key={serialNo} serialNo={serialNo} warning={warnings.get(serialNo)} onPress={remove} />
          ))}
        </RowCard>
      )}
    </>
  );
}
