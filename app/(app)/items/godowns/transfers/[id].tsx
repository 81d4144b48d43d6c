export { StockTransferViewScreen as default } from '@/screens/stock/transfers/StockTransferViewScreen';
