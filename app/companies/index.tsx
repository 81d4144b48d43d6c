export { CompanyPickerScreen as default } from '@/screens/companies/CompanyPickerScreen';
