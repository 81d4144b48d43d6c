import { Platform, ScrollView, Text } from 'react-native';
import { themed, useStyles } from '@/ui/theme/useStyles';

const receiptStyles = themed(({ space }) => ({
  across: { flexGrow: 1, justifyContent: 'center', padding: space[3] },
  // Paper is white and print black in every theme.
  paper: {
    padding: space[3],
    backgroundColor: '#ffffff',
    color: '#111111',
    fontFamily: Platform.OS === 'ios' ? 'Menlo' : 'monospace',
    fontSize: 12,
    lineHeight: 16,
  },
}));

/** A receipt as text, with the same characters and line breaks as on the receipt printer. */
export function ReceiptText({ text }: { readonly text: string }) {
  const styles = useStyles(receiptStyles);
  return (
    <ScrollView nestedScrollEnabled>
      <ScrollView horizontal contentContainerStyle={styles.across}>
        <Text style={styles.paper}>{text.trimEnd()}</Text>
      </ScrollView>
    </ScrollView>
  );
}
