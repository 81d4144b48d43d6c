import { useRef } from 'react';
import { View, type ViewProps } from 'react-native';
import { useEnter } from './enter.web';

const below = { opacity: 0, transform: 'translateY(48px)' };

/** Rises into place, to show where it came from. It can be used from the first moment. */
export function SlideIn(props: ViewProps) {
  const view = useRef(null);
  useEnter(view, below);
  return <View {...props} ref={view} />;
}
