import { paths } from '@/core/navigation/paths';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { LoyaltySetupScreen } from '@/screens/parties/loyalty/LoyaltySetupScreen';

export default function LoyaltySetup() {
  return <LoyaltySetupScreen onDone={useGoBack(paths.parties)} />;
}
