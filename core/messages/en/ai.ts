export default {
  ai_cap_record_open:
    'Find and open one item, party, loyalty points, dues, bill, order, payment, expense, cash & bank or screen, with its numbers right now',
  ai_cap_report_run:
    'Open a report or answer a question from it: which report, period, party, godown, user, status and which total',
} as const;
