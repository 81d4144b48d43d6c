/*
 * Fades content in while it rises 48 points, both driven by one animated value.
 */
import { useEffect, useRef } from 'react';
import { AccessibilityInfo, Animated, Easing, type ViewProps } from 'react-native';
import { duration } from '@/core/theme/tokens';

/**
 * Read once at load. Content mounted before the answer arrives still animates.
 */
let still = false;
void AccessibilityInfo.isReduceMotionEnabled().then((on) => {
  still = on;
});

/** Slides its content in from below. The content can be used at once. */
export function SlideIn(props: ViewProps) {
  // Starting at 1 makes the animation run from 1 to 1, so nothing moves.
  const progress = useRef(new Animated.Value(still ? 1 : 0)).current;
  useEffect(() => {
    const rise = { toValue: 1, duration: duration.normal, easing: Easing.out(Easing.cubic), useNativeDriver: true };
    Animated.timing(progress, rise).start();
  }, [progress]);
  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [48, 0] });
  return <Animated.View {...props} style={[props.style, { opacity: progress, transform: [{ translateY }] }]} />;
}
