export { NewCompanyScreen as default } from '@/screens/companies/NewCompanyScreen';
