import { Button } from '../controls/Button';
import { FieldWithHelp } from '../fields/FieldWithHelp';
import { Input } from '../fields/Input';
import { PickerField } from '../fields/PickerField';
import { Card } from '../page/Card';
import { Wrap } from '../page/Wrap';
import { AmountText } from '../text/AmountText';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import type { Samples } from './samples';

const variants = ['primary', 'success', 'danger', 'secondary', 'soft', 'ghost'] as const;

export function Words({ texts }: { texts: Samples }) {
  return (
    <>
      <Card>
        <Text variant="display">{texts.title}</Text>
        <Text variant="title">{texts.company}</Text>
        <Text variant="heading">{texts.newSale}</Text>
        <Text>{texts.paragraph}</Text>
        <Text variant="label">{texts.name}</Text>
        <Text variant="caption">{texts.paragraph}</Text>
        <Text variant="muted">{texts.subtitle}</Text>
      </Card>
      <Card>
        <AmountText value="-1234567.5" size="display" tone="signed" fractionDigits={0} />
        <AmountText value="245300" size="xl" tone="receivable" />
        <AmountText value="1180.5" size="lg" />
        <AmountText value="1111.11" tone="payable" />
        <AmountText value="8888.88" size="sm" tone="muted" symbol={false} />
        <AmountText value={null} />
      </Card>
      {variants.map((variant) => (
        <Wrap key={variant}>
          <Button variant={variant} icon="check" label={texts.save} />
          <Button variant={variant} icon="plus" accessibilityLabel={texts.newSale} />
          <Button variant={variant} busy label={texts.saving} />
          <Button variant={variant} disabled label={texts.delete} />
        </Wrap>
      ))}
      <Button size="lg" icon="save" label={texts.save} />
      <Button size="lg" variant="secondary" label={texts.saveAndNew} />
      <FieldWithHelp required label={texts.name} help={texts.nameHelp}>
        <Input placeholder={texts.name} right={<Icon name="search" size={20} />} />
      </FieldWithHelp>
      <FieldWithHelp required label={texts.name} error={texts.nameError} hint={texts.phoneHint}>
        <Input invalid />
      </FieldWithHelp>
      <FieldWithHelp label={texts.phone} hint={texts.phoneHint}>
        <Input keyboardType="phone-pad" defaultValue="98765 43210" />
      </FieldWithHelp>
      <FieldWithHelp label={texts.locked}>
        <Input editable={false} defaultValue="S-104" />
      </FieldWithHelp>
      <FieldWithHelp label={texts.notes}>
        <Input multiline numberOfLines={3} defaultValue={texts.paragraph} />
      </FieldWithHelp>
      <FieldWithHelp label={texts.unit}>
        <PickerField label={texts.unit} value="" placeholder={texts.choose} onPress={() => undefined} />
      </FieldWithHelp>
      <PickerField disabled label={texts.unit} value={texts.kilogram} onPress={() => undefined} />
    </>
  );
}
