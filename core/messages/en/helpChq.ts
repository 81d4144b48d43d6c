export default {
  helpChq_account:
    "Where the cheque's money went (Deposit To) or came from (Withdraw From). Cash means the cash in your shop.",
  helpChq_date: "The day the cheque cleared. The cheque's own payment date stays as it is.",
} as const;
