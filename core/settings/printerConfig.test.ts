import { expect, test } from 'vitest';
import { defaultPrinterConfig, type PrinterConfig, parsePrinterConfig, printerTargetFor } from './printerConfig';

test.each<[string, Partial<PrinterConfig>]>([
  ['{broken', {}],
  ['null', {}],
  ['{"kind":"system","port":"","customCols":96.5,"autoCut":0,"regularPrinterName":"","more":1}', {}],
  [
    '{"customCols":24.7,"autoCut":false,"paper":"mm58","afterSave":"x"}',
    { customCols: 24, autoCut: false, paper: 'mm58' },
  ],
])('the stored record %s', (json, changes) => {
  expect(parsePrinterConfig(json)).toEqual({ ...defaultPrinterConfig, ...changes });
});

test.each<[Partial<PrinterConfig>, object | null]>([
  [{ host: ' 192.168.1.50 ' }, { kind: 'tcp', host: '192.168.1.50', port: 9100 }],
  [
    { host: 'counter-printer', port: '1' },
    { kind: 'tcp', host: 'counter-printer', port: 1 },
  ],
  [{ host: '192.168.1.300' }, null],
  [{ host: '192.168.1' }, null],
  [{ host: 'a', port: '65536' }, null],
  [{ kind: 'bluetooth' }, null],
  [
    { kind: 'bluetooth', deviceId: 'AA' },
    { kind: 'bluetooth', id: 'AA' },
  ],
])('%o is the printer %o', (changes, target) => {
  expect(printerTargetFor({ ...defaultPrinterConfig, ...changes })).toEqual(target);
});
