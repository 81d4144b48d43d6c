/*
 * Ties each capability to the component that draws its answer; `AnswerCards` looks intents up here
 * and shows a message for a capability without an entry.
 */
import type { AssistantAnswers } from '@/core/assistant/answerProps';
import { RECORD_OPEN } from '@/features/assistant/record/recordOpenSchema';
import { REPORT_RUN } from '@/features/assistant/report/reportRunSchema';
import { RecordOpenAnswer } from './RecordOpenAnswer';
import { ReportRunAnswer } from './ReportRunAnswer';

export const billingAssistantAnswers: AssistantAnswers = {
  [REPORT_RUN]: ReportRunAnswer,
  [RECORD_OPEN]: RecordOpenAnswer,
};
