import { Platform } from 'react-native';
import { fontFamily } from '@/core/theme/tokens';

const families = [fontFamily.sans, ...fontFamily.indic, 'system-ui', 'Roboto', 'sans-serif'].join(', ');

/** Phones bring a good typeface for both languages; in a browser it depends on what is installed. */
export const typeface = Platform.select({ web: { fontFamily: families }, default: {} });
