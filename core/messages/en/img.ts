export default {
  img_add: 'Add photo',
  img_camera: 'Take a photo',
  img_errCompress: 'This photo is too large to save. Try another one.',
  img_errForbidden:
    'This photo was not uploaded, because you were not allowed to add photos at that time. Remove it and add it again.',
  img_errInvalid: 'This photo cannot be uploaded. Remove it and add another one.',
  img_errQuota:
    "The app's photo storage is full. Remove photos you don't need from the app, then add this photo again.",
  img_errRead: 'This photo could not be opened. Try another one.',
  img_errTooBig: 'This photo is larger than 10 MB. Choose a smaller one.',
  img_errType: 'This file cannot be used. Choose a photo, like JPG or PNG.',
  img_full: 'An item can have up to {max} photos. Remove a photo first.',
  img_gallery: 'Choose from gallery',
  img_help: 'Up to {max} photos. The main photo shows in your item list.',
  img_main: 'Main',
  img_makeMain: 'Make this the main photo',
  img_notSaved: 'This photo is not saved yet. Save the item to keep it.',
  img_of: 'Photo {n} of {total}',
  img_offlineFull: 'Full photo could not be loaded',
  img_remove: 'Remove photo',
  img_title: 'Photos',
  img_waiting: 'This photo is not uploaded yet. It will upload when there is internet.',
} as const;
