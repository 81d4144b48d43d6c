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
  // On a phone, the button wraps below the search field and fills the line. In a wider window, the button is beside the
  // field, and only as wide as its text.
  search: { flexGrow: 99, flexBasis: 320, flexShrink: 1 },
  add: { flexGrow: 1 },
}));

/** Search field and "New" button above a list of categories or units. */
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
