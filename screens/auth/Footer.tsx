import { type Href, useRouter } from 'expo-router';
import { View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { TextLink } from './TextLink';

export interface FooterProps {
  readonly text?: string;
  readonly link?: string;
  readonly href?: Href;
}

const footerStyles = themed(({ borderWidth, colors, space }) => ({
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 6,
    paddingTop: space[4],
    borderTopWidth: borderWidth,
    borderTopColor: colors.border,
  },
  text: { textAlign: 'center' },
}));

/**
 * Links from one sign-in page to another. The new page replaces the current one, so that Back does not walk through all
 * of them.
 */
export function Footer({ text, link, href }: FooterProps) {
  const styles = useStyles(footerStyles);
  const router = useRouter();
  return (
    <View style={styles.footer}>
      {text && (
        <Text variant="muted" style={styles.text}>
          {text}
        </Text>
      )}
      {link && href && <TextLink label={link} onPress={() => router.replace(href)} />}
    </View>
  );
}
