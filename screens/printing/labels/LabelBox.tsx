/*
 * Draws a label picture in a frame whose width is computed from the label's measures in
 * millimetres. The height is not set directly but follows from the aspect ratio of the inner view.
 */
import { View } from 'react-native';
import type { LabelPicture } from '@/features/printing/labels/labelPictures';
import { SvgView } from '@/ui/page/SvgView';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface LabelBoxProps {
  readonly picture: LabelPicture;
  readonly maxWidth: number;
  readonly maxHeight: number;
}

const boxStyles = themed(({ colors, radius }) => ({
  frame: {
    alignSelf: 'center',
    maxWidth: '100%',
    overflow: 'hidden',
    borderWidth: 2,
    borderColor: colors.borderStrong,
    borderRadius: radius.sm,
    pointerEvents: 'none',
  },
}));

/** One label in its true proportions, as large as the space allows. */
export function LabelBox({ picture, maxWidth, maxHeight }: LabelBoxProps) {
  // `heightMm` must not be zero. For a label of 50 x 25 the ratio is 2: within 360 x 220 the width
  // is min(360, 440) = 360 and the height 180. A square label becomes 220 wide, limited by the
  // height.
  const aspectRatio = picture.widthMm / picture.heightMm;
  return (
    <View
      accessible
      role="img"
      aria-label={picture.content.code}
      style={[useStyles(boxStyles).frame, { width: Math.min(maxWidth, maxHeight * aspectRatio) }]}
    >
      <View style={{ width: '100%', aspectRatio }}>
        <SvgView svg={picture.svg} />
      </View>
    </View>
  );
}
