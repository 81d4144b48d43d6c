import type { ReactNode } from 'react';
import { Platform, type StyleProp, View, type ViewStyle } from 'react-native';
import { useOnlyReads } from '@/core/app/accessors';

const mark: object | false = Platform.OS === 'web' && { dataSet: { footer: '' } };

/** The buttons of a form, with the main button last: Enter in the form's last field moves the focus there. */
export function Footer({ style, children }: { readonly style?: StyleProp<ViewStyle>; readonly children?: ReactNode }) {
  if (useOnlyReads()) return null;
  return (
    <View style={style} {...mark}>
      {children}
    </View>
  );
}
