/*
 * Shows which accounts would be replaced and by which one, then passes the answer to the editor's
 * `print`. The value of `asking` both opens the sheet and holds the names to show. This component
 * keeps no state of its own, so the sheet goes away when `asking` is cleared.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { BankEditor } from '@/features/cashbank/banks/useBankEditor';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/page/Card';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';

const switchStyles = themed(() => ({ arrow: { alignItems: 'center' }, confirm: { flex: 1 } }));

interface SideProps {
  readonly side: 'bank_switchFrom' | 'bank_switchTo';
  readonly name: string;
  readonly accountNo: string;
}

/**
 * The card of one account, for either side of the switch. An empty name or number shows as a dash,
 * so the card keeps its lines.
 */
function Side({ side, name, accountNo }: SideProps) {
  const t = useT();
  return (
    <Card>
      <Text variant="caption">{t(side)}</Text>
      <Text variant="heading">{name || '—'}</Text>
      <Text variant="muted">{t('bank_accNo', { no: accountNo || '—' })}</Text>
    </Card>
  );
}

/** Asks before the bank account in the form replaces another one on a firm's printed bills. */
export function PrintSwitchSheet({ print }: { readonly print: BankEditor['print'] }) {
  const styles = useStyles(switchStyles);
  const t = useT();
  // Closing the sheet counts as `cancelSwitch`; the save button confirms. With two switches there
  // are two cards above the arrow and one below it, since `asking` has a single new account.
  const { asking, confirmSwitch, cancelSwitch } = print;
  if (!asking) return null;
  const footer = (
    <Button variant="success" icon="save" label={t('save')} style={styles.confirm} onPress={confirmSwitch} />
  );
  return (
    <Sheet open title={t('bank_switchTitle')} onClose={cancelSwitch} footer={footer} snackbar>
      <Text>{t('bank_switchBody')}</Text>
      {asking.switches.map(({ from }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: one account can be listed several times, once for each firm
        <Side key={index} side="bank_switchFrom" name={from.name} accountNo={from.accountNo} />
      ))}
      <View style={styles.arrow}>
        <Icon name="arrow-down" />
      </View>
      <Side side="bank_switchTo" name={asking.toName} accountNo={asking.toAccountNo} />
    </Sheet>
  );
}
