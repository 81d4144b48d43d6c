import { Text as Part, StyleSheet } from 'react-native';
import type { NameTextProps } from './NameText';
import { Text } from './Text';

/** Minimum length of the first of the two parts in which a long name is shown. */
const minStartLength = 10;
/**
 * Matches the last ten characters of a name. Combining marks do not count: otherwise the Hindi ending "100 टैबलेट"
 * would lose its number.
 */
const ending = /(?:\P{M}\p{M}*){10}$/u;

const styles = StyleSheet.create({
  // Without this the name would keep its full width beside other elements, and overflow.
  whole: { display: 'flex', flexDirection: 'row', minWidth: 0 },
  start: { flexShrink: 1 },
  end: { flexShrink: 0 },
});
/** Keeps the space between the two parts. */
const blanks: object = { whiteSpace: 'pre' };

/**
 * Shows a name in two parts: a browser can only shorten the end of a text, so the first part is shortened and the end
 * of the name stays whole.
 */
export function NameText({ children: name, style, ...rest }: NameTextProps) {
  // Splits the name at a space, since a cut within a Hindi word could separate a letter from its vowel sign.
  const at = name.indexOf(' ', Math.max(minStartLength, name.search(ending)));
  if (at < 0) {
    return (
      <Text numberOfLines={1} style={style} {...rest}>
        {name}
      </Text>
    );
  }
  return (
    <Text style={[style, styles.whole]} {...rest}>
      <Part numberOfLines={1} style={[styles.start, blanks]}>
        {name.slice(0, at)}
      </Part>
      <Part style={[styles.end, blanks]}>{name.slice(at)}</Part>
    </Text>
  );
}
