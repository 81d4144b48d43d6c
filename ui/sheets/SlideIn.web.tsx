import { useRef } from 'react';
import { View, type ViewProps } from 'react-native';
import { useEnter } from './enter.web';

const below = { opacity: 0, transform: 'translateY(48px)' };

/** Slides its content in from below. The content can be used at once. */
export function SlideIn(props: ViewProps) {
  const view = useRef(null);
  useEnter(view, below);
  return <View {...props} ref={view} />;
}
