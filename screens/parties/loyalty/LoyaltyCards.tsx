/*
 * Turns the three totals of the loyalty programme into a wrapping row of cards. Each total is
 * first made into display text in a list, then all cards are rendered from that list in the same
 * way. Position counts: the first entry gets the wide style, the others the half style.
 */
import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import { formatIndian } from '@/domain/money/indianFormat';
import type { LoyaltyPage } from '@/features/parties/loyalty/useLoyaltyPage';
import { Card } from '@/ui/page/Card';
import { FitText } from '@/ui/text/FitText';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

/**
 * The wrapping follows from the flex bases. In a container 360 wide, 260 + 140 = 400 does not fit,
 * so the first card stands alone, and 140 + 140 = 280 leaves 80 for the gap between the other two.
 * All three need 540 plus two gaps to share a line.
 */
const cardStyles = themed(({ fontSize, space }) => ({
  // On a phone the first card fills a line. In a wide window all three share one.
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: space[3] },
  half: { flexGrow: 1, flexShrink: 1, flexBasis: 140 },
  wide: { flexGrow: 1, flexShrink: 1, flexBasis: 260 },
  card: { flexGrow: 1, gap: space[1], padding: space[3] },
  top: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  room: { flex: 1 },
  figure: { fontSize: fontSize.xl, fontVariant: ['tabular-nums'] },
}));

/**
 * `text` is ready for display. `caption` is also the React key and the spoken name of the group,
 * so it must differ from card to card.
 */
interface Figure {
  readonly icon: IconName;
  readonly caption: PlainMessageId;
  readonly text: string;
}

/**
 * Cards with the totals of the loyalty programme: points awarded, discount given, and number of parties with points.
 */
export function LoyaltyCards({ cards }: Pick<LoyaltyPage, 'cards'>) {
  const styles = useStyles(cardStyles);
  const { colors } = useTheme();
  const t = useT();
  // The texts are built even while the totals are not known; `cards.known` is checked only at
  // rendering, where it replaces all three with a dash. So `cards.discount` must hold something
  // `formatIndian` accepts from the start. Only the discount is money: the points arrive as text,
  // and the count of parties is a plain number.
  const figures: readonly Figure[] = [
    { icon: 'wallet', caption: 'loyalty_cardAwarded', text: cards.awarded },
    { icon: 'banknote', caption: 'loyalty_cardDiscount', text: formatIndian(cards.discount) },
    { icon: 'users', caption: 'loyalty_cardActive', text: String(cards.activeParties) },
  ];
  return (
    <View style={styles.cards}>
      {figures.map(({ icon, caption, text }, index) => (
        <View key={caption} role="group" aria-label={t(caption)} style={index === 0 ? styles.wide : styles.half}>
          <Card style={styles.card}>
            <View style={styles.top}>
              <Icon name={icon} size={20} color={colors.primary} />
              <View style={styles.room}>
                <FitText variant="heading" style={styles.figure}>
                  {cards.known ? text : '—'}
                </FitText>
              </View>
            </View>
            <Text variant="caption">{t(caption)}</Text>
          </Card>
        </View>
      ))}
    </View>
  );
}
