import { createContext, useContext } from 'react';
import { Button } from './Button';

interface AssistantLaunch {
  readonly visible: boolean;
  readonly open: boolean;
  readonly label: string;
  readonly onPress: () => void;
}

const LaunchContext = createContext<AssistantLaunch | null>(null);

/** Tells each `AssistantLaunchButton` inside this provider how to open the assistant. */
export const AssistantLaunchProvider = LaunchContext.Provider;

/** The button that opens the assistant. Draws nothing if the assistant is not available. */
export function AssistantLaunchButton() {
  const launch = useContext(LaunchContext);
  if (!launch?.visible) return null;
  return (
    <Button
      icon="mic"
      label={launch.label}
      accessibilityLabel={launch.label}
      accessibilityState={{ expanded: launch.open }}
      variant={launch.open ? 'soft' : 'secondary'}
      testID="assistant-open"
      onPress={launch.onPress}
    />
  );
}
