/*
 * Offers roles as a group of radio buttons and reports the one pressed. It keeps no state: the
 * checked button follows from `value`, and changing the role is left to `onPick`. The texts of an
 * option are a component of their own, which the tab with the roles uses too.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { RoleOption } from '@/core/team/roleOptions';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Divided, Group } from '../settings/blocks/Group';
import { RoleTexts, TeamRow } from './TeamRow';

export interface RoleListProps {
  readonly options: readonly RoleOption[];
  /**
   * Compared with the `value` of the options, so it must be encoded in the same way, as
   * `encodeChoice` does. If it matches none, no button is checked.
   */
  readonly value: string;
  readonly onPick: (option: RoleOption) => void;
}

/**
 * A message id goes before a plain text, both for the title and for the description. An option
 * with neither `labelId` nor `name` gets an empty title.
 */
export function OptionTexts({
  option: { labelId, name, descriptionId, description },
}: {
  readonly option: RoleOption;
}) {
  const t = useT();
  return (
    <RoleTexts title={labelId ? t(labelId) : (name ?? '')} about={descriptionId ? t(descriptionId) : description} />
  );
}

/** Radio buttons for the roles that a member can have. */
export function RoleList({ options, value, onPick }: RoleListProps) {
  const t = useT();
  const { colors } = useTheme();
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={t('users_role')}>
      <Group>
        <Divided>
          {options.map((option) => {
            // Pressing the checked option calls `onPick` as well, since this row isn't disabled.
            const checked = option.value === value;
            return (
              <TeamRow
                key={option.value}
                accessibilityRole="radio"
                accessibilityState={{ checked }}
                chosen={checked}
                before={<Icon name="circle-dot" size={20} color={checked ? colors.primary : colors.borderStrong} />}
                onPress={() => onPick(option)}
              >
                <OptionTexts option={option} />
              </TeamRow>
            );
          })}
        </Divided>
      </Group>
    </View>
  );
}
