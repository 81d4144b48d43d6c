/*
 * Shows the same set of tabs in one of two ways: as segments, or as a row of chips if there are
 * too many to stand side by side. Both get the same value, options and change handler, so the
 * caller does not need to know which one is drawn.
 */
import { useRef } from 'react';
import { type LayoutChangeEvent, type ScrollViewInstance, View } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { Chip } from './Chip';
import { ChipRow } from './ChipRow';
import { Segmented, type SegmentedProps } from './Segmented';

type HubTabsProps<Id extends string | number> = Omit<SegmentedProps<Id>, 'disabled'>;

function ChipTabs<Id extends string | number>({ value, options, onChange, label }: HubTabsProps<Id>) {
  const { space } = useTheme();
  const row = useRef<ScrollViewInstance>(null);

  // Runs when the chosen chip is laid out, and scrolls it to the left edge, less the row's
  // padding. The first chip starts at `space[4]`, so it gives 0. When the chips wrap, no scroll
  // view holds the ref and nothing scrolls.
  const reveal = ({ nativeEvent }: LayoutChangeEvent) =>
    row.current?.scrollTo({ x: Math.max(0, nativeEvent.layout.x - space[4]), animated: false });

  return (
    <ChipRow ref={row} label={label}>
      {options.map(({ id, label: text, icon }) => (
        <View key={id} onLayout={(event) => id === value && reveal(event)}>
          <Chip on={id === value} label={text} icon={icon} onPress={() => id !== value && onChange(id)} />
        </View>
      ))}
    </ChipRow>
  );
}

/** The tabs of a hub screen: up to three stand side by side, more are chips in a row. */
export function HubTabs<Id extends string | number>(props: HubTabsProps<Id>) {
  return props.options.length <= 3 ? <Segmented {...props} /> : <ChipTabs {...props} />;
}
