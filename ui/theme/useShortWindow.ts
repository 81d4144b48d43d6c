import { useWindowDimensions } from 'react-native';
import { breakpoints } from '@/core/theme/tokens';

/** Below this height, the full heading of a list would leave room for hardly one row. */
const SHORT = 720;

/** Whether the window is wide but low, as in a laptop's browser. Lists then have a lower heading. */
export function useShortWindow(): boolean {
  const { width, height } = useWindowDimensions();
  return width >= breakpoints.medium && height < SHORT;
}
