export { StockTransfersScreen as default } from '@/screens/stock/transfers/StockTransfersScreen';
