import { Text as Part, StyleSheet } from 'react-native';
import type { NameTextProps } from './NameText';
import { Text } from './Text';

/** Letters at the end that stay, from the first blank among them on: a letter of Hindi must not be torn apart. */
const END = 10;
/** The signs of a Hindi letter take no room. Counted as letters, they would cut "100" off "100 टैबलेट". */
const ending = /(?:\P{M}\p{M}*){10}$/u;

const styles = StyleSheet.create({
  // Beside other things it would else keep the width of its whole text, and leave the box.
  whole: { display: 'flex', flexDirection: 'row', minWidth: 0 },
  start: { flexShrink: 1 },
  end: { flexShrink: 0 },
});
/** The blank between the two parts would else be dropped. */
const blanks: object = { whiteSpace: 'pre' };

/** A browser cuts only the end of a line, so the end is a part of its own. */
export function NameText({ children: name, style, ...rest }: NameTextProps) {
  const at = name.indexOf(' ', Math.max(END, name.search(ending)));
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
