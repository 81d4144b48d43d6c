import { memo } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { BarcodeRow } from '@/features/printing/labels/barcodeRows';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Card } from '@/ui/page/Card';
import { Section } from '@/ui/page/Section';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RemoveButton } from '../../shared/lists/RemoveButton';

interface RowActions {
  readonly onEdit: (key: string) => void;
  readonly onDelete: (key: string) => void;
}

const listStyles = themed(({ fontSize, fontWeight, space }) => ({
  card: { gap: space[2] },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: space[3] },
  names: { flex: 1 },
  name: { fontWeight: fontWeight.semibold },
  right: { alignItems: 'flex-end', maxWidth: '45%' },
  count: { fontSize: fontSize.xl, fontVariant: ['tabular-nums'] },
}));

const ListedLabel = memo(function ListedLabel({ row, onEdit, onDelete }: RowActions & { readonly row: BarcodeRow }) {
  const styles = useStyles(listStyles);
  const t = useT();
  const texts = [row.header, ...row.lines].filter((text) => text.trim()).join(' · ');
  return (
    <Card style={styles.card}>
      <View style={styles.line}>
        <View style={styles.names}>
          <Text numberOfLines={2} style={styles.name}>
            {row.itemName}
          </Text>
          <Text variant="caption">{row.code}</Text>
        </View>
        <View style={styles.right}>
          <Text variant="heading" numberOfLines={1} style={styles.count}>
            {row.labels || '0'}
          </Text>
          <Text variant="caption">{t('barcode_labels')}</Text>
        </View>
      </View>
      {texts !== '' && (
        <Text variant="caption" numberOfLines={3}>
          {texts}
        </Text>
      )}
      <View style={styles.line}>
        <Button variant="secondary" icon="edit" label={t('barcode_editRow')} onPress={() => onEdit(row.key)} />
        <RemoveButton label={t('barcode_deleteRow', { name: row.itemName })} onPress={() => onDelete(row.key)} />
      </View>
    </Card>
  );
});

/** The items whose labels will be printed. */
export function LabelList({ rows, ...actions }: RowActions & { readonly rows: readonly BarcodeRow[] }) {
  const t = useT();
  if (rows.length === 0) {
    return (
      <Card>
        <EmptyState icon="barcode" title={t('barcode_listTitle')} body={t('barcode_listEmpty')} />
      </Card>
    );
  }
  return (
    <Section title={t('barcode_listTitle')}>
      {rows.map((row) => (
        <ListedLabel key={row.key} row={row} {...actions} />
      ))}
    </Section>
  );
}
