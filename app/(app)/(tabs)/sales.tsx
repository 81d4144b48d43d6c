export { SalesHubScreen as default } from '@/screens/documents/list/HubScreens';
