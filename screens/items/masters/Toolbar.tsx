import type { ReactNode } from 'react';
import { View } from 'react-native';
import { SearchField } from '@/ui/fields/SearchField';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface ToolbarProps {
  readonly search: string;
  readonly onSearch: (text: string) => void;
  readonly placeholder: string;
  readonly add?: ReactNode;
}

const toolbarStyles = themed(({ space }) => ({
  bar: { flexDirection: 'row', flexWrap: 'wrap', gap: space[3] },
  // On a phone the button gets a line of its own; beside the field it stays as narrow as its label.
  search: { flexGrow: 99, flexBasis: 320, flexShrink: 1 },
  add: { flexGrow: 1 },
}));

/** The top of a small master list. */
export function Toolbar({ search, onSearch, placeholder, add }: ToolbarProps) {
  const styles = useStyles(toolbarStyles);
  return (
    <View style={styles.bar}>
      <View style={styles.search}>
        <SearchField placeholder={placeholder} value={search} onChangeText={onSearch} />
      </View>
      {add && <View style={styles.add}>{add}</View>}
    </View>
  );
}
