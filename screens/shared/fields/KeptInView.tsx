import { type ReactNode, useRef } from 'react';
import { View, type ViewInstance } from 'react-native';
import { useKeepInView } from '@/ui/page/keepInView';
import { themed, useStyles } from '@/ui/theme/useStyles';

const keptStyles = themed(({ space }) => ({ kept: { gap: space[2] } }));

/**
 * Scrolls a message into view when it appears or grows while the user types or chooses. On a phone it could otherwise
 * be hidden below the "Save" button.
 */
export function KeptInView({ children }: { readonly children: ReactNode }) {
  const keepInView = useKeepInView();
  const view = useRef<ViewInstance>(null);
  return (
    <View ref={view} onLayout={() => keepInView(view.current)} style={useStyles(keptStyles).kept}>
      {children}
    </View>
  );
}
