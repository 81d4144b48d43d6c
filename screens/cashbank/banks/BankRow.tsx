/*
 * Draws one bank account in the list, with its badges under the name and its balance at the right,
 * in a frame whose edges depend on the row's place.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { BankAccountRow } from '@/features/cashbank/banks/useBankAccounts';
import { bankBadges } from '@/features/cashbank/banks/useBanksScreen';
import type { RowPlace } from '@/ui/lists/List';
import { ListRow } from '@/ui/lists/ListRow';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { Icon } from '@/ui/theme/Icon';
import { BalanceText } from '../BalanceText';

export interface BankRowProps {
  readonly b: BankAccountRow;
  readonly place: RowPlace;
  readonly onPress: () => void;
  readonly onLongPress?: () => void;
}

export function BankRow({ b, place, onPress, onLongPress }: BankRowProps) {
  const t = useT();
  // Two badges become one line such as 'A | B'. With none, `join` gives an empty string, which is
  // turned into undefined so that the row gets no subtitle.
  const badges = bankBadges(b).map((badge) => t(badge));
  return (
    <View style={useRowEdge(place.first, place.last)}>
      <ListRow
        title={b.name}
        titleLines={2}
        subtitle={badges.join(' | ') || undefined}
        subtitleLines={2}
        left={<Icon name="landmark" />}
        right={<BalanceText minor={b.balanceMinor} />}
        onPress={onPress}
        onLongPress={onLongPress}
      />
    </View>
  );
}
