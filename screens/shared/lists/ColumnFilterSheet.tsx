import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { ColumnFilter, FilterColumn } from '@/features/shared/lists/columnFilters';
import { useColumnFilterForm } from '@/features/shared/lists/useColumnFilters';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { DayInput } from '@/ui/fields/DayInput';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input, type InputProps } from '@/ui/fields/Input';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface ColumnFilterSheetProps {
  /** The column to filter. Absent or null while the sheet is closed. */
  readonly col?: FilterColumn | null;
  readonly current?: ColumnFilter | null;
  /** Null removes the filter. */
  readonly onApply: (filter: ColumnFilter | null) => void;
  readonly onClose: () => void;
}

type Form = ReturnType<typeof useColumnFilterForm>;

const filterStyles = themed(({ colors, space }) => ({
  condition: { gap: space[2] },
  error: { color: colors.danger },
}));

const errorIds = { number: 'cf_errNumber', date: 'cf_errDate', range: 'cf_errRange' } as const;
const valueIds = { number: 'cf_number', date: 'cf_date', text: 'cf_text' } as const;

const keyboards: Readonly<Record<keyof typeof valueIds, InputProps>> = {
  number: { keyboardType: 'decimal-pad' },
  date: {},
  text: {},
};

function Choices({ form }: { form: Form }) {
  const t = useT();
  const { kind, options, value, values, setValue, toggle } = form;
  if (kind === 'status') {
    return (
      <Wrap>
        <Chip on={!value} label={t('cf_all')} onPress={() => setValue('')} />
        {options.map(({ id, label }) => (
          <Chip key={id} on={id === value} label={label} onPress={() => setValue(id)} />
        ))}
      </Wrap>
    );
  }
  if (options.length === 0) return <Text variant="muted">{t('cf_noChoices')}</Text>;
  return (
    <Wrap>
      {options.map(({ id, label }) => {
        const chosen = values.includes(id);
        const icon = chosen ? 'check' : undefined;
        return <Chip key={id} on={chosen} icon={icon} label={label} onPress={() => toggle(id)} />;
      })}
    </Wrap>
  );
}

function Condition({ form, kind }: { form: Form; kind: keyof typeof valueIds }) {
  const styles = useStyles(filterStyles);
  const t = useT();
  const { ops, op, setOp, value, setValue, to, setTo, isRange, error, apply } = form;
  const message = error ? t(errorIds[error]) : undefined;
  const Box = kind === 'date' ? DayInput : Input;
  const input = {
    ...keyboards[kind],
    autoCorrect: false,
    returnKeyType: 'done',
    invalid: error !== null,
    onSubmitEditing: apply,
  } as const;
  return (
    <>
      <View style={styles.condition}>
        <Text variant="label">{t('cf_condition')}</Text>
        <Wrap>
          {ops.map(({ id, label }) => (
            <Chip key={id} on={id === op} label={t(label)} onPress={() => setOp(id)} />
          ))}
        </Wrap>
      </View>
      <SideBySide>
        <FieldWithHelp label={t(isRange ? 'cf_from' : valueIds[kind])} error={isRange ? undefined : message}>
          <Box autoFocus value={value} onChangeText={setValue} {...input} />
        </FieldWithHelp>
        {isRange && (
          <FieldWithHelp label={t('cf_to')}>
            <Box value={to} onChangeText={setTo} {...input} />
          </FieldWithHelp>
        )}
      </SideBySide>
      {isRange && message && (
        <Text variant="caption" accessibilityLiveRegion="polite" style={styles.error}>
          {message}
        </Text>
      )}
    </>
  );
}

function OpenFilterSheet({ col, current, onApply, onClose }: ColumnFilterSheetProps & { col: FilterColumn }) {
  const t = useT();
  const form = useColumnFilterForm(col, current, (filter) => {
    onApply(filter);
    onClose();
  });
  const { kind, label, active, canApply, apply, clear } = form;
  const footer = (
    <SideBySide>
      <Button variant="secondary" icon="x" label={t('cf_clear')} disabled={!active} onPress={clear} />
      <Button icon="check" label={t('cf_apply')} disabled={!canApply} onPress={apply} />
    </SideBySide>
  );
  return (
    <Sheet open title={t('cf_filterBy', { column: t(label) })} onClose={onClose} footer={footer}>
      {kind === 'list' || kind === 'status' ? <Choices form={form} /> : <Condition form={form} kind={kind} />}
    </Sheet>
  );
}

/** Edits the filter of one column. Closing the sheet without a button changes nothing. */
export function ColumnFilterSheet({ col, ...rest }: ColumnFilterSheetProps) {
  // The key resets the form when another column is opened.
  return col ? <OpenFilterSheet key={col.id} col={col} {...rest} /> : null;
}
