export { EditExpense as default } from '@/screens/documents/routes/ExpenseRoutes';
