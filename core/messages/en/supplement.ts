// Texts that came later: the strip of open forms, a firm's kind of business, a refused opening balance, the question
// before quitting.
export default {
  editorTabs_close: 'Close {name}',
  editorTabs_dock: 'Dock to the side',
  editorTabs_fullscreen: 'Full screen',
  editorTabs_label: 'Open forms',
  editorTabs_limit: 'You can have {limit} forms open at a time. Close one first.',
  editorTabs_minimize: 'Minimise',
  editorTabs_needsAttention: 'Needs attention',
  editorTabs_new: 'New form',
  editorTabs_newParty: 'New party {n}',
  editorTabs_newProduct: 'New product {n}',
  editorTabs_newService: 'New service {n}',
  editorTabs_resize:
    'Drag to resize, or use the left and right arrow keys. Hold Shift for bigger steps. Double-click or press Home to reset.',
  editorTabs_restore: 'Restore',
  editorTabs_unsaved: 'Not saved yet',
  editorTabs_view: 'View',
  firm_type_distributor: 'Distributor',
  firm_type_manufacturing: 'Manufacturing',
  firm_type_others: 'Others',
  firm_type_retail: 'Retail',
  firm_type_service: 'Service',
  firm_type_wholesale: 'Wholesale',
  platform_electron: 'Desktop app',
  rej_fix_party_opening: 'The opening balance was undone on this device. Open the party and enter it again.',
  settings_askBeforeQuit: 'Ask before quitting',
} as const;
