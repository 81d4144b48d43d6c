// What tests of other floors send real bytes through.
export { printOverLan } from './printers/lanPrinter';
