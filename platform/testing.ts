// For tests outside this folder that send data over a real connection.
export { printOverLan } from './printers/lanPrinter';
