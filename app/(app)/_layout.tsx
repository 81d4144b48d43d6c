export { CompanyLayout as default } from '@/screens/sync/CompanyLayout';
