export default {
  drop_title: 'बिना सेव किए सब बंद करें?',
};
