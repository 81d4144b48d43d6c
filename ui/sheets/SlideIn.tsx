import { useEffect, useRef } from 'react';
import { AccessibilityInfo, Animated, Easing, type ViewProps } from 'react-native';
import { duration } from '@/core/theme/tokens';

let still = false;
void AccessibilityInfo.isReduceMotionEnabled().then((on) => {
  still = on;
});

/** Rises into place, to show where it came from. It can be used from the first moment. */
export function SlideIn(props: ViewProps) {
  const progress = useRef(new Animated.Value(still ? 1 : 0)).current;
  useEffect(() => {
    const rise = { toValue: 1, duration: duration.normal, easing: Easing.out(Easing.cubic), useNativeDriver: true };
    Animated.timing(progress, rise).start();
  }, [progress]);
  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [48, 0] });
  return <Animated.View {...props} style={[props.style, { opacity: progress, transform: [{ translateY }] }]} />;
}
