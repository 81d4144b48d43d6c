export { NewExpense as default } from '@/screens/documents/routes/ExpenseRoutes';
