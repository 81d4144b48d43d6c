import { bookedDay, bookedTime, CompanyTable, decimal, integer, piece, rowMeta, stamp, text, time } from './columns';

export const stockTables = {
  stock_transfers: new CompanyTable(
    {
      transfer_date: bookedDay,
      from_branch_id: text,
      to_branch_id: text,
      note: text,
      device_id: text,
      created_by: text,
      ...rowMeta,
    },
    { indexes: { company: ['company_id', 'transfer_date'] } },
  ),
  stock_transfer_lines: new CompanyTable(
    {
      transfer_id: text,
      line_no: integer,
      item_id: text,
      /** In the item's base unit. */
      qty: decimal,
      /**
       * The quantity in the unit that the user chose, e.g. 5 bottles of an item kept in boxes. Null if it was entered
       * in the base unit.
       */
      unit_qty: decimal,
      unit_code: text,
      org_id: text,
      company_id: text,
      hlc: stamp,
      sync_status: text,
      created_at: time,
      updated_at: time,
    },
    { indexes: { transfer: ['transfer_id'], item: ['company_id', 'item_id'] } },
  ),
  serial_movements: new CompanyTable(
    {
      item_id: text,
      serial_id: text,
      branch_id: text,
      /** 1 if the piece came in, -1 if it went out. Each serial number has a row of its own. */
      qty_delta: piece,
      source_type: text,
      source_id: text,
      source_line_id: text,
      moved_at: bookedTime,
      device_id: text,
      ...rowMeta,
    },
    { indexes: { serial: ['company_id', 'serial_id'], source: ['source_id'] } },
  ),
  stock_movements: new CompanyTable(
    {
      branch_id: text,
      item_id: text,
      qty_delta: decimal,
      source_type: text,
      source_id: text,
      moved_at: bookedTime,
      device_id: text,
      batch_id: text,
      ...rowMeta,
    },
    {
      indexes: {
        /**
         * Includes the quantity, so that the stock of ten thousand items can be added up without reading table rows.
         */
        item: ['company_id', 'item_id', 'branch_id', 'qty_delta', 'source_type'],
        batch: ['company_id', 'batch_id'],
        source: ['source_id'],
      },
    },
  ),
};
