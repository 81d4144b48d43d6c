export { BrokenScreen as ErrorBoundary } from '@/screens/root/BrokenScreen';
export { CompanyLayout as default } from '@/screens/sync/CompanyLayout';
