import { useT } from '@/core/messages/useT';
import type { NumberBox } from '@/features/documents/numbering/useBillNumbering';
import { Chip } from '@/ui/controls/Chip';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { Wrap } from '@/ui/page/Wrap';

export function PrefixField({ prefixes }: Pick<NumberBox, 'prefixes'>) {
  const t = useT();
  if (!prefixes.show) return null;
  return (
    <FieldWithHelp label={t('num_prefixLabel')} help={t('num_prefixHelp')}>
      <Wrap label={t('num_prefixLabel')}>
        {prefixes.options.map((prefix) => (
          <Chip
            key={prefix}
            on={prefix === prefixes.value}
            label={prefix || t('prefix_none')}
            onPress={() => prefixes.set(prefix)}
          />
        ))}
      </Wrap>
    </FieldWithHelp>
  );
}

export interface BillNumberFieldProps {
  readonly box: NumberBox;
  readonly label: string;
}

export function CounterField({ box, label }: BillNumberFieldProps) {
  const t = useT();
  return (
    <FieldWithHelp
      label={box.editable && box.prefix ? `${label} · ${box.prefix}` : label}
      help={t(box.help)}
      error={box.error ? t(box.error) : undefined}
    >
      <Input
        keyboardType="number-pad"
        takesNoCode
        editable={box.editable}
        value={box.value}
        invalid={box.error !== null}
        onChangeText={box.set}
      />
    </FieldWithHelp>
  );
}

/**
 * Prefix and number of a new record. A form that shows the number beside the date uses `PrefixField` and `CounterField`
 * instead.
 */
export function BillNumberField({ box, label }: BillNumberFieldProps) {
  return (
    <>
      <PrefixField prefixes={box.prefixes} />
      <CounterField box={box} label={label} />
    </>
  );
}
