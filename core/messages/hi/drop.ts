export default {
  drop_title: 'बिना सेव किए बंद करें?',
};
