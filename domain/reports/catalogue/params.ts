/*
 * Holds the request parameters that several reports share, so that an id keeps one type across
 * them. A change here reaches each report that lists the constant.
 */
import type { ReportParamDef } from '../reportDef';

export const fromParam: ReportParamDef = { id: 'from', type: 'date', required: true };
export const toParam: ReportParamDef = { id: 'to', type: 'date', required: true };
/**
 * Takes the place of from and to in reports for a single day.
 */
export const asOnParam: ReportParamDef = { id: 'date', type: 'date', required: true, label: 'report_asOn' };
export const firmParam: ReportParamDef = { id: 'firm_id', type: 'firm' };
/**
 * Requests use the key branch_id, although the type is "godown".
 */
export const godownParam: ReportParamDef = { id: 'branch_id', type: 'godown' };
export const partyParam: ReportParamDef = { id: 'party_id', type: 'party' };
export const itemParam: ReportParamDef = { id: 'item_id', type: 'item' };
export const userParam: ReportParamDef = { id: 'user_id', type: 'user' };
export const categoryParam: ReportParamDef = { id: 'category_id', type: 'category' };
export const partyGroupParam: ReportParamDef = { id: 'group_id', type: 'party_group' };
