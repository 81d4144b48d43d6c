export default {
  drop_title: 'बिना सेव किए सारे फ़ॉर्म बंद करें?',
};
