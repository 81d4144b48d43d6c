import { createContext, useContext } from 'react';
import { Button } from './Button';

interface AssistantLaunch {
  readonly visible: boolean;
  readonly open: boolean;
  readonly label: string;
  readonly onPress: () => void;
}

const LaunchContext = createContext<AssistantLaunch | null>(null);

/** Lets every header inside offer the assistant. */
export const AssistantLaunchProvider = LaunchContext.Provider;

/** Draws nothing where the assistant cannot be asked. */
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
