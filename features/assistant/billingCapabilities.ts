/*
 * Declares what the assistant can do, running a report and opening a record, by tying each id to
 * the schema for its arguments. The guides are kept apart under the same ids.
 */
import type { AssistantCapability } from '@/core/assistant/capabilities';
import { Perm } from '@/domain/company/permissions';
import { recordOpenGuide } from './record/recordOpenGuide';
import { RECORD_OPEN, type RecordOpenArgs, recordOpenSchema } from './record/recordOpenSchema';
import { reportRunGuide } from './report/reportRunGuide';
import { REPORT_RUN, type ReportRunArgs, reportRunSchema } from './report/reportRunSchema';

/**
 * Spread first into each capability, so a field written after the spread would override the shared
 * one.
 */
const shownOnACard = { perm: Perm.assistantUse, confirm: 'review', maxPerTurn: 3 } as const;

export const reportRunCapability: AssistantCapability<ReportRunArgs> = {
  ...shownOnACard,
  id: REPORT_RUN,
  schema: reportRunSchema,
  describe: 'ai_cap_report_run',
};

export const recordOpenCapability: AssistantCapability<RecordOpenArgs> = {
  ...shownOnACard,
  id: RECORD_OPEN,
  schema: recordOpenSchema,
  describe: 'ai_cap_record_open',
};

/**
 * What the assistant can do. The assistant's gateway must know the same capabilities, since the app does not send them.
 */
export const billingCapabilities: readonly AssistantCapability[] = [reportRunCapability, recordOpenCapability];

/**
 * Holds the guide functions, not their texts; a new capability needs its own entry here.
 */
export const billingCapabilityGuides = { [REPORT_RUN]: reportRunGuide, [RECORD_OPEN]: recordOpenGuide } as const;
