import { View } from 'react-native';
import { Button } from '@/ui/controls/Button';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RemoveButton } from './RemoveButton';

interface RowActionsProps {
  readonly onEdit: () => void;
  readonly onDelete: () => void;
  readonly editLabel: string;
  readonly deleteLabel: string;
}

const actionsStyles = themed(({ space }) => ({ row: { flexDirection: 'row', marginRight: -space[3] } }));

export function RowActions({ onEdit, onDelete, editLabel, deleteLabel }: RowActionsProps) {
  return (
    <View style={useStyles(actionsStyles).row}>
      <Button variant="ghost" icon="edit" accessibilityLabel={editLabel} onPress={onEdit} />
      <RemoveButton label={deleteLabel} onPress={onDelete} />
    </View>
  );
}
