export default {
  firstSync_applying: 'Preparing your data…',
  firstSync_body: 'Downloading items, stock and settings…',
  firstSync_full: "This device's storage is full. Free up some space, and the app will continue by itself.",
  firstSync_once: 'Only the first time — after this it works offline.',
  firstSync_percent: '{percent}%',
  firstSync_title: 'Setting up {company} on this device',
  firstSync_waiting: 'Waiting for internet to finish setting up. It continues on its own.',
} as const;
