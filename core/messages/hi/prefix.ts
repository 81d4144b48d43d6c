export default {
  prefix_err_chars: 'TODO',
  prefix_err_long: 'TODO',
  prefix_err_required: 'TODO',
};
