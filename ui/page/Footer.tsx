import type { ReactNode } from 'react';
import { Platform, type StyleProp, View, type ViewStyle } from 'react-native';
import { useOnlyReads } from '@/core/app/accessors';

const mark: object | false = Platform.OS === 'web' && { dataSet: { footer: '' } };

/** Holds a form's buttons, the main one last: Enter in the last field leads there. */
export function Footer({ style, children }: { readonly style?: StyleProp<ViewStyle>; readonly children?: ReactNode }) {
  if (useOnlyReads()) return null;
  return (
    <View style={style} {...mark}>
      {children}
    </View>
  );
}
