import { memo, useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { TextField } from '../fields/TextField';

type Shipping = NonNullable<DocumentEditor['shipping']>;

const shippingStyles = themed(({ space }) => ({
  field: { gap: space[2] },
  actions: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: space[2] },
}));

function Chooser({ sh, onClose }: { readonly sh: Shipping; readonly onClose: () => void }) {
  const t = useT();
  const [typed, setTyped] = useState<string | null>(null);
  const add = useAction(async (text: string) => {
    if (await sh.add(text)) return onClose();
    return { ok: false, message: 'sales_shippingAddFailed' } as const;
  });

  const footer = typed !== null && (
    <SideBySide>
      <Button
        icon="check"
        label={t('sales_shippingUse')}
        disabled={typed.trim() === ''}
        busy={add.busy}
        onPress={() => void add.run(typed)}
      />
    </SideBySide>
  );
  const saved = (
    <>
      {sh.choices.length === 0 && <Text variant="muted">{t('sales_shippingNone')}</Text>}
      <Wrap>
        {sh.choices.map(({ index, label, text }) => (
          <Chip
            key={index}
            on={text === sh.text}
            icon={text === sh.text ? 'check' : undefined}
            label={[label, text.replaceAll('\n', ', ')].filter(Boolean).join(' · ')}
            onPress={() => {
              sh.choose(text);
              onClose();
            }}
          />
        ))}
      </Wrap>
      {sh.canAdd && (
        <Button variant="secondary" icon="plus" label={t('sales_shippingAddNew')} onPress={() => setTyped('')} />
      )}
    </>
  );
  return (
    <Sheet open title={t('sales_shippingChooseTitle')} footer={footer} busy={add.busy} snackbar onClose={onClose}>
      {typed === null ? (
        saved
      ) : (
        <TextField
          label="sales_shippingNewLabel"
          help="sales_shippingNewHelp"
          multiline
          numberOfLines={3}
          autoFocus
          maxLength={sh.max}
          value={typed}
          onChangeText={setTyped}
        />
      )}
    </Sheet>
  );
}

/** Where the goods go: typed, or one of the party's addresses. */
export const ShippingField = memo(function ShippingField({ sh }: { readonly sh: Shipping }) {
  const styles = useStyles(shippingStyles);
  const t = useT();
  const [choosing, setChoosing] = useState(false);
  return (
    <View style={styles.field}>
      <TextField
        label="sales_shippingAddress"
        help="helpSale_shippingAddress"
        multiline
        numberOfLines={Math.min(sh.text.split('\n').length, 4)}
        maxLength={sh.max}
        value={sh.text}
        onChangeText={sh.setText}
      />
      <View style={styles.actions}>
        {sh.text !== '' && <Chip on={false} icon="x" label={t('sales_shippingRemove')} onPress={sh.remove} />}
        <Chip on={false} icon="map-pin" label={t('sales_shippingChange')} onPress={() => setChoosing(true)} />
      </View>
      {choosing && <Chooser sh={sh} onClose={() => setChoosing(false)} />}
    </View>
  );
});
