export interface SettingGroup {
  readonly key: string;
  readonly label: string;
  readonly icon: string;
  /** Screens list the groups by this number. */
  readonly order: number;
}

export const settingGroups: readonly SettingGroup[] = [
  { key: 'general', label: 'General', icon: 'settings', order: 1 },
  { key: 'appearance', label: 'Appearance', icon: 'palette', order: 5 },
  { key: 'item', label: 'Item settings', icon: 'inventory_2', order: 10 },
  { key: 'item_fields', label: 'Additional item fields', icon: 'playlist_add', order: 20 },
  { key: 'tax', label: 'GST settings', icon: 'receipt_long', order: 30 },
  { key: 'party', label: 'Party settings', icon: 'groups', order: 40 },
  { key: 'loyalty', label: 'Loyalty points', icon: 'loyalty', order: 50 },
  { key: 'txn', label: 'More transactions', icon: 'receipt_long', order: 55 },
  { key: 'godown', label: 'Stock Transfer Between Godowns', icon: 'warehouse', order: 56 },
  { key: 'sale', label: 'Sale invoice', icon: 'receipt', order: 60 },
  { key: 'purchase', label: 'Purchase bill', icon: 'shopping_cart', order: 65 },
  { key: 'print', label: 'Print settings', icon: 'print', order: 70 },
  { key: 'thermal', label: 'Thermal printer', icon: 'receipt', order: 71 },
  { key: 'barcode', label: 'Barcode settings', icon: 'qr_code', order: 72 },
  { key: 'tally', label: 'Tally', icon: 'sync', order: 90 },
];
