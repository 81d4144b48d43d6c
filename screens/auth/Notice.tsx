import { View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { themed, useStyles } from '@/ui/theme/useStyles';

export interface NoticeProps {
  readonly text: string;
  /** Shows the text as a success. */
  readonly done?: boolean;
}

const noticeStyles = themed(({ radius, space }) => ({
  notice: { flexDirection: 'row', gap: space[3], padding: space[4], borderRadius: radius.md },
  text: { flex: 1 },
}));

/** Shown in place of a form when there is nothing to fill in. */
export function Notice({ text, done = false }: NoticeProps) {
  const styles = useStyles(noticeStyles);
  const { bg, fg } = toneColors(useTheme(), done ? 'success' : 'info');
  return (
    <View accessible style={[styles.notice, { backgroundColor: bg }]}>
      <Icon name={done ? 'check' : 'info'} color={fg} />
      <Text style={[styles.text, { color: fg }]}>{text}</Text>
    </View>
  );
}
