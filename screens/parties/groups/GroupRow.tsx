import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { PartyGroups } from '@/features/parties/groups/usePartyGroups';
import type { PartyGroup } from '@/features/parties/partyRecords';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';
import { RowFrame } from '../../shared/lists/RowFrame';
import { Balance } from '../Balance';
import { partyRowStyles } from '../rowStyles';

interface GroupRowProps {
  readonly group: PartyGroup;
  readonly first: boolean;
  readonly last: boolean;
  readonly model: PartyGroups;
  readonly onMenu?: () => void;
}

export function GroupRow({ group, first, last, model, onMenu }: GroupRowProps) {
  const styles = useStyles(partyRowStyles);
  const { colors } = useTheme();
  const t = useT();
  return (
    <RowFrame
      first={first}
      last={last}
      label={group.name}
      onPress={() => model.showParties(group.id)}
      onLongPress={onMenu}
      buttons={onMenu && <Button variant="ghost" icon="more" accessibilityLabel={t('more')} onPress={onMenu} />}
    >
      <View style={[styles.avatar, styles.square]}>
        <Icon name="layers" size={20} color={colors.onPrimarySoft} />
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {group.name}
        </Text>
        <Text variant="caption">{t('parties_groupCount', { count: group.partyCount })}</Text>
      </View>
      <Balance balance={model.balanceOf(group)} />
    </RowFrame>
  );
}
