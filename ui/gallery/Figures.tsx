import { View } from 'react-native';
import { BigAction } from '../controls/BigAction';
import { EmptyState } from '../lists/EmptyState';
import { ListRow } from '../lists/ListRow';
import { RowPlaceholder } from '../lists/RowPlaceholder';
import { useRowEdge } from '../lists/useRowEdge';
import { Card } from '../page/Card';
import { SideBySide } from '../page/SideBySide';
import { StatCard } from '../page/StatCard';
import { AmountText } from '../text/AmountText';
import { Icon } from '../theme/Icon';
import type { Samples } from './samples';

const ignore = () => undefined;

function Rows({ texts }: { texts: Samples }) {
  const price = <AmountText value="285" />;
  return (
    <View>
      <View style={useRowEdge(true, false)}>
        <ListRow title={texts.item} subtitle={texts.itemDetail} left={<Icon name="package" />} right={price} />
      </View>
      <View style={useRowEdge(false, false)}>
        <ListRow selected title={texts.longItem} subtitle={texts.itemDetail} right={price} onPress={ignore} />
      </View>
      <View style={useRowEdge(false, false)}>
        <ListRow title={texts.item} right={<Icon name="chevron-right" />} onPress={ignore} />
      </View>
      <RowPlaceholder first={false} last />
    </View>
  );
}

export function Figures({ texts }: { texts: Samples }) {
  return (
    <>
      <SideBySide>
        <StatCard label={texts.receive} value="245300" icon="trending-up" tone="success" onPress={ignore} />
        <StatCard label={texts.pay} value="18450.75" icon="trending-down" tone="danger" />
      </SideBySide>
      <StatCard label={texts.pay} value="18450.75" icon="trending-down" caption={texts.subtitle} />
      <StatCard label={texts.bills} value="128" kind="count" icon="receipt" />
      <BigAction label={texts.newSale} description={texts.newSaleBody} icon="receipt" onPress={ignore} />
      <BigAction label={texts.received} icon="wallet" tone="success" onPress={ignore} />
      <BigAction label={texts.stock} description={texts.itemDetail} icon="boxes" tone="neutral" onPress={ignore} />
      <BigAction disabled label={texts.stock} icon="boxes" tone="neutral" />
      <Rows texts={texts} />
      <Card>
        <EmptyState
          icon="receipt"
          title={texts.emptyTitle}
          body={texts.emptyBody}
          action={{ label: texts.newSale, icon: 'plus', onPress: ignore }}
        />
      </Card>
    </>
  );
}
