import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';

export interface PointsButtonsProps {
  readonly onAdjust: (() => unknown) | false;
  readonly onShare: (() => unknown) | false;
  /** Places the buttons below each other, for a narrow row. */
  readonly stacked?: boolean;
}

/** Buttons to adjust and share a party's loyalty points. */
export function PointsButtons({ onAdjust, onShare, stacked = false }: PointsButtonsProps) {
  const t = useT();
  return (
    <View style={{ flexDirection: stacked ? 'column' : 'row' }}>
      {onAdjust && (
        <Button variant="ghost" icon="sliders" accessibilityLabel={t('loyalty_adjust')} onPress={() => onAdjust()} />
      )}
      {onShare && (
        <Button variant="ghost" icon="share" accessibilityLabel={t('loyalty_share')} onPress={() => onShare()} />
      )}
    </View>
  );
}
