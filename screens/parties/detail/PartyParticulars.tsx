import { View } from 'react-native';
import { codeId } from '@/core/messages/codeId';
import { useT } from '@/core/messages/useT';
import { pointsText } from '@/domain/parties/loyalty';
import type { PartyActions } from '@/features/parties/detail/usePartyActions';
import type { LoyaltyHistoryRow, PartyListRow } from '@/features/parties/partyRecords';
import { customValueText } from '@/features/shared/customFields/customValues';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/page/Card';
import { Section } from '@/ui/page/Section';
import { Wrap } from '@/ui/page/Wrap';
import { Fact } from '@/ui/text/Fact';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RecordHistory } from '../../activity/RecordHistory';
import { partyRowStyles } from '../rowStyles';

const particularsStyles = themed(({ space }) => ({
  column: { gap: space[4], paddingTop: space[4] },
  lines: { gap: space[2] },
  points: { minWidth: 64, textAlign: 'right' },
}));

function PointsHistory({ entries }: { readonly entries: readonly LoyaltyHistoryRow[] }) {
  const styles = useStyles(particularsStyles);
  const row = useStyles(partyRowStyles);
  const t = useT();
  return (
    <Card>
      <Section title={t('parties_pointsHistory')}>
        <View style={styles.lines}>
          {entries.map(({ id, pointsC, note, kind }) => (
            <View key={id} style={row.line}>
              <Text style={[row.figure, styles.points, pointsC < 0n ? row.lost : row.gained]}>
                {`${pointsC > 0n ? '+' : ''}${pointsText(pointsC)}`}
              </Text>
              <Text numberOfLines={1} style={row.texts}>
                {note || t(codeId('loyaltyKind', kind))}
              </Text>
            </View>
          ))}
        </View>
      </Section>
    </Card>
  );
}

/** The part of a party's page below its transactions. */
export function PartyParticulars({ party, actions }: { readonly party: PartyListRow; readonly actions: PartyActions }) {
  const styles = useStyles(particularsStyles);
  const t = useT();
  const { d, remove } = actions;
  return (
    <View style={styles.column}>
      <Card>
        <Section title={t('parties_details')}>
          <View style={styles.lines}>
            <Fact label={t('parties_gstType')} value={d.gstTypeLabel && t(d.gstTypeLabel)} />
            <Fact label={t('parties_state')} value={d.stateName} />
            <Fact label={t('parties_creditLimit')} value={d.creditLimit ?? t('parties_noLimit')} />
            <Fact label={t('parties_creditDays')} value={party.creditDays > 0 ? String(party.creditDays) : ''} />
            {d.shippingLines.map(({ label, line }, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: addresses have no ids
              <Fact key={index} label={label || t('parties_shippingN', { n: index + 1 })} value={line} />
            ))}
            {party.notes !== '' && <Fact label={t('parties_notes')} value={party.notes} />}
            {d.customFields.map(({ def, value }) => (
              <Fact key={def.id} label={def.label} value={customValueText(value, t)} />
            ))}
          </View>
        </Section>
      </Card>
      {d.loyalty && d.loyalty.history.length > 0 && <PointsHistory entries={d.loyalty.history} />}
      <RecordHistory id={party.id} />
      {d.canEdit && (
        <Wrap>
          <Button variant="danger" icon="trash" label={t('parties_delete')} onPress={() => remove()} />
        </Wrap>
      )}
    </View>
  );
}
