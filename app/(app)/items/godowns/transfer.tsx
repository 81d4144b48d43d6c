export { StockTransferScreen as default } from '@/screens/stock/transfers/StockTransferScreen';
