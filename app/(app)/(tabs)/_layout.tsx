export { AppTabs as default } from '@/screens/shell/AppTabs';
