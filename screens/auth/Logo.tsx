import { Image, View } from 'react-native';
import { useProduct } from '@/core/products/productProvider';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import mark from './mark.png';

const MARK = 36;
/** The first three letters of the app's name have the text colour. The others have the primary colour. */
const PLAIN_LETTERS = 3;

const logoStyles = themed(({ colors, fontSize, fontWeight }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  mark: { width: MARK, height: MARK, borderRadius: 9 },
  word: { fontSize: fontSize.xl, fontWeight: fontWeight.bold, letterSpacing: -0.3 },
  end: { color: colors.primary },
}));

/** The app's icon and name. `compact` shows only the icon. */
export function Logo({ compact = false }: { readonly compact?: boolean }) {
  const styles = useStyles(logoStyles);
  const { name } = useProduct();
  return (
    <View style={styles.row} accessible accessibilityRole="image" accessibilityLabel={name}>
      <Image source={mark} style={styles.mark} accessibilityIgnoresInvertColors />
      {!compact && (
        <Text style={styles.word}>
          {name.slice(0, PLAIN_LETTERS)}
          <Text style={[styles.word, styles.end]}>{name.slice(PLAIN_LETTERS)}</Text>
        </Text>
      )}
    </View>
  );
}
