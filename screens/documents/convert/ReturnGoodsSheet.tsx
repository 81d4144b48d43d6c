import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { ReturnGoods } from '@/features/documents/convert/useReturnGoods';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { Card } from '@/ui/page/Card';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { FormSheet } from '../../shared/page/FormSheet';

export interface ReturnGoodsSheetProps {
  readonly goods: ReturnGoods;
  readonly onClose: () => void;
  readonly onDone: () => void;
}

const goodsStyles = themed(({ space }) => ({ line: { gap: space[1], padding: space[3] } }));

/** Asks which goods of a challan were returned, before the remaining goods are billed. */
export function ReturnGoodsSheet({ goods, onClose, onDone }: ReturnGoodsSheetProps) {
  const styles = useStyles(goodsStyles);
  const t = useT();
  const [tries, setTries] = useState(0);
  function done() {
    setTries(tries + 1);
    onDone();
  }
  const footer = (
    <SideBySide>
      <Button icon="check" label={t('src_returnDone')} disabled={!goods.ready} onPress={done} />
    </SideBySide>
  );
  return (
    <FormSheet open={goods.open} title={t('src_returnTitle')} footer={footer} refusals={tries} onClose={onClose}>
      <Text variant="muted">{t('src_returnList')}</Text>
      {goods.error ? <ReadFailed error={goods.error} retry={goods.retry} /> : !goods.ready && <Loading />}
      {goods.lines.map(({ id, name, unit, shipped, returned, error }) => (
        <Card key={id} style={styles.line}>
          <FieldWithHelp label={name} error={error ? t(error) : undefined}>
            <Text variant="caption">{`${t('src_returnShipped')}: ${shipped} ${unit}`.trim()}</Text>
            <NumberInput
              accessibilityLabel={`${t('src_returnReturned')} ${name}`}
              invalid={error !== null}
              value={returned}
              onChangeText={(text) => goods.setReturned(id, text)}
            />
          </FieldWithHelp>
        </Card>
      ))}
    </FormSheet>
  );
}
