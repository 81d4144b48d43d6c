import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { BatchCells, BatchField } from '@/features/stock/tracking/batchCells';
import type { BatchDialog } from '@/features/stock/tracking/useBatchDialog';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { MoneyInput } from '@/ui/fields/MoneyInput';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { BatchDateInput } from './BatchDateInput';

interface BatchFieldsProps {
  readonly cells: BatchCells;
  readonly columns: BatchDialog['columns'];
  readonly onChange: (field: BatchField, value: string) => void;
  /** Called when a value is complete: the text box was left, or a date was picked. */
  readonly onSettle?: (field: BatchField, value: string) => void;
  readonly errors?: Readonly<Partial<Record<BatchField, string>>>;
  readonly help?: string;
}

const fieldsStyles = themed(({ space }) => ({
  line: { flexDirection: 'row', flexWrap: 'wrap', gap: space[3] },
  word: { flexGrow: 1, flexBasis: 120 },
  // Wide enough for a full date and its calendar button. On a narrow phone the second date wraps below the first.
  date: { flexGrow: 1, flexBasis: 160 },
}));

/** Inputs for those details of a batch that the company uses. */
export function BatchFields({ cells, columns, onChange, onSettle, errors, help }: BatchFieldsProps) {
  const styles = useStyles(fieldsStyles);
  const t = useT();
  const { labels } = columns;
  const bound = (field: BatchField) => ({
    value: cells[field],
    invalid: Boolean(errors?.[field]),
    onChangeText: (text: string) => onChange(field, text),
    onBlur: () => onSettle?.(field, cells[field]),
  });
  const framed = (label: string, input: ReactNode, style = styles.word, error?: string) => (
    <View style={style}>
      <FieldWithHelp label={label} help={help ?? t('bs_batchFieldHelp')} error={error}>
        {input}
      </FieldWithHelp>
    </View>
  );
  const word = (field: 'batchNo' | 'modelNo' | 'size') =>
    framed(
      labels[field],
      <Input autoCapitalize="characters" autoComplete="off" autoCorrect={false} {...bound(field)} />,
    );
  const date = (field: 'exp' | 'mfg', label: string, form: BatchFieldsProps['columns']['mfgFormat']) =>
    framed(
      label,
      <BatchDateInput
        form={form}
        label={label}
        onPick={onSettle && ((text) => onSettle(field, text))}
        {...bound(field)}
      />,
      styles.date,
      errors?.[field],
    );

  return (
    <>
      <View style={styles.line}>
        {word('batchNo')}
        {columns.mrp && framed(labels.mrp, <MoneyInput placeholder="0.00" {...bound('mrp')} />)}
      </View>
      {(columns.expiry || columns.mfg) && (
        <View style={styles.line}>
          {columns.expiry && date('exp', labels.expiry, columns.expiryFormat)}
          {columns.mfg && date('mfg', labels.mfg, columns.mfgFormat)}
        </View>
      )}
      {(columns.modelNo || columns.size) && (
        <View style={styles.line}>
          {columns.modelNo && word('modelNo')}
          {columns.size && word('size')}
        </View>
      )}
    </>
  );
}
