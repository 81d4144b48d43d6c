import { Platform } from 'react-native';
import { fontFamily } from '@/core/theme/tokens';

const families = [fontFamily.sans, ...fontFamily.indic, 'system-ui', 'Roboto', 'sans-serif'].join(', ');

/**
 * Phones have a good font for both English and Hindi. In a browser the font depends on what is installed, so fallbacks
 * are listed.
 */
export const typeface = Platform.select({ web: { fontFamily: families }, default: {} });
