import { memo, useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { useAction } from '@/features/shared/editing/useAction';
import { useDropQuestion } from '@/features/shared/editing/useDropQuestion';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { SideBySide } from '@/ui/page/SideBySide';
import { Wrap } from '@/ui/page/Wrap';
import { Sheet } from '@/ui/sheets/Sheet';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { TextField } from '../fields/TextField';

type Shipping = NonNullable<DocumentEditor['shipping']>;

const shippingStyles = themed(() => ({ buttons: { flexDirection: 'column-reverse' } }));

function Chooser({ sh, onClose }: { readonly sh: Shipping; readonly onClose: () => void }) {
  const t = useT();
  const [typed, setTyped] = useState<string | null>(null);
  const add = useAction(async (text: string) => {
    if (await sh.add(text)) return onClose();
    return { ok: false, message: 'sales_shippingAddFailed' } as const;
  });
  const text = typed ?? '';
  const save = () => void add.run(text);
  const { close, question } = useDropQuestion({ typed: text.trim() !== '', save, close: onClose });

  const footer = typed !== null && (
    <SideBySide>
      <Button
        icon="check"
        label={t('sales_shippingUse')}
        disabled={text.trim() === ''}
        busy={add.busy}
        onPress={save}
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
    <>
      <Sheet open title={t('sales_shippingChooseTitle')} footer={footer} busy={add.busy} snackbar onClose={close}>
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
      <UnsavedSheet {...question} name={t('sales_shippingNewLabel')} />
    </>
  );
}

/** The shipping address, typed or chosen from the party's addresses. */
export const ShippingField = memo(function ShippingField({ sh }: { readonly sh: Shipping }) {
  const styles = useStyles(shippingStyles);
  const t = useT();
  const [choosing, setChoosing] = useState(false);
  const buttons = (
    <View style={styles.buttons}>
      {sh.text !== '' && (
        <Button variant="ghost" icon="x" accessibilityLabel={t('sales_shippingRemove')} onPress={sh.remove} />
      )}
      <Button
        variant="ghost"
        icon="map-pin"
        accessibilityLabel={t('sales_shippingChange')}
        onPress={() => setChoosing(true)}
      />
    </View>
  );
  return (
    <>
      <TextField
        label="sales_shippingAddress"
        help="helpSale_shippingAddress"
        multiline
        takesNoCode
        numberOfLines={sh.text === '' ? 1 : 3}
        maxLength={sh.max}
        value={sh.text}
        button={buttons}
        onChangeText={sh.setText}
      />
      {choosing && <Chooser sh={sh} onClose={() => setChoosing(false)} />}
    </>
  );
});
