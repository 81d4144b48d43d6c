import { type ReactNode, useRef } from 'react';
import { View, type ViewInstance } from 'react-native';
import { useKeepInView } from '@/ui/page/keepInView';
import { themed, useStyles } from '@/ui/theme/useStyles';

const keptStyles = themed(({ space }) => ({ kept: { gap: space[2] } }));

/** What the form says to a choice, or to a number while it is typed. On a phone it would come up under the "Save" button. */
export function KeptInView({ children }: { readonly children: ReactNode }) {
  const keepInView = useKeepInView();
  const view = useRef<ViewInstance>(null);
  return (
    <View ref={view} onLayout={() => keepInView(view.current)} style={useStyles(keptStyles).kept}>
      {children}
    </View>
  );
}
