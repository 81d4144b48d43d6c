import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { useScannerAvailable } from '@/core/scanner/cameraScanner';
import { useLayoutClass } from '@/core/theme/accessors';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { Wrap } from '@/ui/page/Wrap';
import { CameraScanner } from '@/ui/scanner/CameraScanner';
import { HsnPickerSheet } from '../../shared/fields/HsnPickerSheet';
import { ItemPictures } from '../pictures/ItemPictures';
import { ItemCategories } from './ItemCategories';
import { ItemFieldFrame, ItemFieldPair, ItemFormCard, ItemInput, type ItemPartProps } from './ItemFields';
import { ItemUnits } from './ItemUnits';

const kinds = [
  { id: 'goods', label: 'itemProduct', icon: 'package' },
  { id: 'service', label: 'itemService', icon: 'wrench' },
] as const;

function Code({ editor }: ItemPartProps) {
  const t = useT();
  const [scanning, setScanning] = useState(false);
  const assign = useAction(editor.assignCode);
  const camera = useScannerAvailable() && (
    <Button variant="ghost" icon="camera" accessibilityLabel={t('scan_camera')} onPress={() => setScanning(true)} />
  );
  return (
    <ItemInput
      editor={editor}
      field="sku"
      selectTextOnFocus
      placeholder={t('items_codePlaceholder')}
      autoCapitalize="none"
      autoCorrect={false}
      button={camera}
    >
      <Wrap>
        <Button variant="soft" icon="barcode" label={t('assignCode')} onPress={() => assign.run()} />
      </Wrap>
      {scanning && (
        <CameraScanner
          open
          mode="single"
          title={t('scan_titleItemCode')}
          onScan={(code) => {
            editor.set('sku', code);
            editor.touch('sku');
          }}
          onClose={() => setScanning(false)}
        />
      )}
    </ItemInput>
  );
}

function HsnCode({ editor }: ItemPartProps) {
  const t = useT();
  const [searching, setSearching] = useState(false);
  const search = (
    <Button variant="ghost" icon="search" accessibilityLabel={t('hsn_open')} onPress={() => setSearching(true)} />
  );
  return (
    <ItemInput editor={editor} field="hsnSac" as="number" inputMode="numeric" button={search}>
      <HsnPickerSheet
        open={searching}
        kind={editor.values.kind}
        onClose={() => setSearching(false)}
        onPick={(code) => editor.set('hsnSac', code)}
      />
    </ItemInput>
  );
}

export function ItemBasics({ editor }: ItemPartProps) {
  const t = useT();
  const hasKeyboard = useLayoutClass() !== 'compact';
  const { show, values } = editor;
  return (
    <ItemFormCard title={t('items_sectionBasic')} hint={t('items_sectionBasicHint')}>
      <ItemInput
        editor={editor}
        field="name"
        takesNoCode
        required
        placeholder={t('items_namePlaceholder')}
        autoFocus={editor.isNew || (hasKeyboard && !editor.target.toOpening)}
      />
      {show.kindToggle && (
        <ItemFieldFrame
          editor={editor}
          field="kind"
          hint={editor.isNew && values.kind === 'goods' ? t('items_kindHint') : undefined}
        >
          <Wrap label={editor.label('kind')}>
            {kinds.map(({ id, label, icon }) => (
              <Chip
                key={id}
                on={id === values.kind}
                label={t(label)}
                icon={icon}
                onPress={() => editor.set('kind', id)}
              />
            ))}
          </Wrap>
        </ItemFieldFrame>
      )}
      <ItemFieldPair>
        <Code editor={editor} />
        {show.hsn && <HsnCode editor={editor} />}
      </ItemFieldPair>
      {show.unit && <ItemUnits editor={editor} />}
      {show.category && <ItemCategories editor={editor} />}
      {show.description && <ItemInput editor={editor} field="description" multiline numberOfLines={3} />}
      {show.image && <ItemPictures d={editor.pictures} />}
    </ItemFormCard>
  );
}
