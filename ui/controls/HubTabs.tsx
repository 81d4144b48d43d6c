import { useRef } from 'react';
import { type LayoutChangeEvent, ScrollView, type ScrollViewInstance, View } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { CHIP_SLOP, Chip } from './Chip';
import { Segmented, type SegmentedProps } from './Segmented';

export type HubTabsProps<Id extends string | number> = Omit<SegmentedProps<Id>, 'disabled'>;

const tabStyles = themed(({ space }) => ({
  // Reaches to both edges of the screen, and leaves the chips room for their touch margins.
  row: { flexGrow: 0, marginHorizontal: -space[4], marginVertical: -CHIP_SLOP },
  chips: { gap: space[2], paddingHorizontal: space[4], paddingVertical: CHIP_SLOP },
}));

function ChipTabs<Id extends string | number>({ value, options, onChange, label }: HubTabsProps<Id>) {
  const styles = useStyles(tabStyles);
  const { space } = useTheme();
  const row = useRef<ScrollViewInstance>(null);

  const reveal = ({ nativeEvent }: LayoutChangeEvent) =>
    row.current?.scrollTo({ x: Math.max(0, nativeEvent.layout.x - space[4]), animated: false });

  return (
    <ScrollView
      ref={row}
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityLabel={label}
      style={styles.row}
      contentContainerStyle={styles.chips}
    >
      {options.map(({ id, label: text, icon }) => (
        <View key={id} onLayout={(event) => id === value && reveal(event)}>
          <Chip on={id === value} label={text} icon={icon} onPress={() => id !== value && onChange(id)} />
        </View>
      ))}
    </ScrollView>
  );
}

/** The tabs of a hub screen: side by side while they fit, else in a row that scrolls. */
export function HubTabs<Id extends string | number>(props: HubTabsProps<Id>) {
  return props.options.length <= 3 ? <Segmented {...props} /> : <ChipTabs {...props} />;
}
