export default {
  firstSync_applying: 'Putting the books in order…',
  firstSync_body: 'Downloading items, stock and settings…',
  firstSync_full: 'This device has no room left for your books. Free some of its storage: it continues on its own.',
  firstSync_once: 'Only the first time — after this it works offline.',
  firstSync_percent: '{percent}%',
  firstSync_title: 'Setting up {company} on this device',
  firstSync_waiting: 'Waiting for internet to finish setting up. It continues on its own.',
} as const;
