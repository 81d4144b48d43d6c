export default {
  newCompany_gstinHelp: 'TODO',
  newCompany_nameHelp: 'TODO',
  newCompany_regHelp: 'TODO',
  newCompany_stateHelp: 'TODO',
  newCompany_subtitle: 'TODO',
};
