import { memo } from 'react';
import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { AddressForm } from '@/features/parties/editor/partyForm';
import type { PartyEditor } from '@/features/parties/editor/usePartyEditor';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { Card } from '@/ui/page/Card';
import { Wrap } from '@/ui/page/Wrap';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RemoveButton } from '../../shared/lists/RemoveButton';
import { AddressInputs } from './AddressInputs';
import type { PartOfEditor } from './PartyFields';

const shippingStyles = themed(({ space }) => ({
  list: { gap: space[2] },
  card: { padding: space[3] },
  labelRow: { flexDirection: 'row', alignItems: 'center', gap: space[1] },
  label: { flex: 1 },
}));

interface ShippingCardProps extends Pick<PartyEditor['shipping'], 'set' | 'remove'> {
  readonly index: number;
  readonly address: AddressForm;
  readonly error: PlainMessageId | null;
  readonly touch: PartyEditor['touch'];
}

const ShippingCard = memo(function ShippingCard({ index, address, error, set, remove, touch }: ShippingCardProps) {
  const styles = useStyles(shippingStyles);
  const t = useT();
  return (
    <Card style={styles.card}>
      <FieldWithHelp label={t('parties_shippingN', { n: index + 1 })} error={error ? t(error) : undefined}>
        <View style={styles.labelRow}>
          <View style={styles.label}>
            <Input
              value={address.label}
              placeholder={t('parties_addressLabelPlaceholder')}
              onChangeText={(text) => set(index, 'label', text)}
            />
          </View>
          <RemoveButton label={t('parties_removeAddress')} onPress={() => remove(index)} />
        </View>
        <AddressInputs
          detailed
          address={address}
          onChange={(part, text) => set(index, part, text)}
          pincodeInvalid={error !== null}
          onLeavePincode={() => touch(`shipping:${index}`)}
        />
      </FieldWithHelp>
    </Card>
  );
});

export function ShippingAddresses({ editor }: PartOfEditor) {
  const styles = useStyles(shippingStyles);
  const t = useT();
  const { canAdd, add, set, remove } = editor.shipping;
  const addresses = editor.values.shipping;
  return (
    <View style={styles.list}>
      <Text variant="label">{t('parties_shippingAddresses')}</Text>
      {addresses.length === 0 && <Text variant="caption">{t('parties_noShipping')}</Text>}
      {addresses.map((address, index) => (
        <ShippingCard
          // biome-ignore lint/suspicious/noArrayIndexKey: addresses have no ids
          key={index}
          index={index}
          address={address}
          error={editor.error(`shipping:${index}`)}
          set={set}
          remove={remove}
          touch={editor.touch}
        />
      ))}
      {canAdd && (
        <Wrap>
          <Button variant="secondary" icon="plus" label={t('parties_addAddress')} onPress={() => add()} />
          <Button variant="secondary" icon="copy" label={t('parties_sameAsBilling')} onPress={() => add(true)} />
        </Wrap>
      )}
    </View>
  );
}
