import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowActions } from '../../shared/lists/RowActions';

interface EntryRowProps {
  readonly name: string;
  /** Shown below the name. */
  readonly children?: ReactNode;
  /** Shown before the buttons, e.g. a rate or a switch. */
  readonly right?: ReactNode;
  /** Whether the row has buttons to edit and delete the entry. */
  readonly canManage: boolean;
  readonly onEdit: () => void;
  readonly onDelete: () => void;
}

const entryStyles = themed(({ fontWeight, space, target }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[2],
    minHeight: target.primary,
    paddingHorizontal: space[4],
  },
  texts: { flex: 1, gap: 2, paddingVertical: space[3] },
  name: { fontWeight: fontWeight.medium },
}));

/** One entry in a list that the company maintains, e.g. a tax rate or a payment term. */
export function EntryRow({ name, children, right, canManage, onEdit, onDelete }: EntryRowProps) {
  const styles = useStyles(entryStyles);
  const t = useT();
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text numberOfLines={3} style={styles.name}>
          {name}
        </Text>
        {children}
      </View>
      {right}
      {canManage && (
        <RowActions
          editLabel={`${t('sc_edit')} ${name}`}
          deleteLabel={`${t('delete')} ${name}`}
          onEdit={onEdit}
          onDelete={onDelete}
        />
      )}
    </View>
  );
}
