/*
 * Saves, changes and deletes the parties of a company together with their custom values, delivery
 * addresses, opening balances and groups. Writes that touch several tables or depend on a row read
 * before run in one write transaction, so a thrown error leaves nothing half done. Reads are
 * offered as static queries with matching mappers, and the watch methods run the same pairs
 * through watchQuery and pass fresh results to a callback. An opening balance is not a column of
 * the party but is derived from journal lines, so it changes by posting entries.
 */
import { PartyOpening, PartyOpeningSource } from '@/domain/ledger/openingBalance';
import type { OpeningSide } from '@/domain/parties/partyValidation';
import { type CustomValueInput, writeCustomValue } from '../company/customValue';
import {
  mapOpeningState,
  type OpeningInput,
  type OpeningRules,
  type OpeningState,
  openingLinesQuery,
  restateOpening,
} from '../ledger/openingRestate';
import { PostingRepository } from '../ledger/postingRepository';
import type { DbTransaction, Row } from '../store/database';
import { jsonList } from '../store/jsonText';
import { assertLiveRow } from '../store/liveRow';
import { bool, minor, str, text } from '../store/rowReaders';
import { deleteRow, insertStamp, updateRow } from '../store/rowStamp';
import { type ColumnRecord, insertRows, raw, type SqlQuery, sql } from '../store/sql';
import { watchQuery } from '../store/watchQuery';
import { mapRowCount } from '../store/window';
import { type AddressListEdit, editedAddresses, type StoredAddress } from './partyAddress';
import { PARTY_BALANCE_SQL } from './partyBalance';
import {
  createPartyGroup,
  deletePartyGroup,
  mapPartyGroups,
  type PartyGroup,
  type PartyGroupInput,
  partyGroupNamed,
  partyGroupNamesQuery,
  partyGroupsQuery,
  reorderPartyGroups,
} from './partyGroups';
import {
  mapParties,
  mapParty,
  mapPartyOrNull,
  mapPartyTotals,
  mapPartyWindow,
  type Party,
  type PartyFilter,
  type PartyListRow,
  type PartyTotals,
  partiesCountQuery,
  partiesQuery,
  partyNamesQuery,
  partyQuery,
  partyTotalsQuery,
} from './partyList';

/**
 * An amount of 0 takes back an earlier opening, and a negative one is refused with
 * "opening_negative".
 */
export type PartyOpeningInput = OpeningInput<OpeningSide>;
export type PartyOpeningState = OpeningState<OpeningSide>;

export interface PartySaveInput {
  /**
   * For an existing party, orgId and companyId go to the custom values and the journal entries;
   * the party's own row is found by its id.
   */
  readonly orgId: string;
  readonly companyId: string;
  /** Null or absent for a new party. */
  readonly id?: string | null;
  /** Validated values by column name. Other columns keep their values. */
  readonly fields: ColumnRecord;
  /**
   * A change that is merged into the stored delivery addresses, so that an address added by another device meanwhile is
   * kept.
   */
  readonly shipping?: AddressListEdit | null;
  /** Values by the custom field's id. */
  readonly customFields?: Readonly<Record<string, CustomValueInput['value'] | undefined>>;
  /** Absent leaves the opening balance unchanged. */
  readonly opening?: PartyOpeningInput | null;
}

export interface PartyDuplicate {
  readonly id: string;
  readonly name: string;
  /** Which value the two parties share. */
  readonly by: 'gstin' | 'phone';
}

/**
 * An empty GSTIN skips that comparison, and a phone number that is empty or too short skips the
 * other.
 */
export interface PartyDuplicateInput {
  readonly companyId: string;
  readonly gstin?: string | null;
  readonly phone?: string | null;
  /** The id of the edited party, which is no duplicate of itself. */
  readonly exceptId?: string | null;
}

export class PartyInUseError extends Error {
  /**
   * Without this the name would be the inherited "Error", and callers could not tell the error by
   * its name.
   */
  override name = 'PartyInUseError';
  readonly reason: 'balance' | 'documents';

  constructor(reason: 'balance' | 'documents') {
    super(`party_in_use_${reason}`);
    this.reason = reason;
  }
}

/** Phone numbers with fewer digits are not compared, since they could match unrelated parties. */
const minPhoneDigits = 7;

/**
 * Used as it stands to read an opening. restateOpening replaces `posting`, because a posting needs
 * the party's id.
 */
const openings = { ...PartyOpening, source: PartyOpeningSource };

type OnError = (error: unknown) => void;

export class PartyRepository extends PostingRepository {
  /**
   * The statics put queries and mappers behind one class. A query must be read with its own
   * mapper, e.g. partiesQuery with mapParties or mapWindow, since a mapper expects that query's
   * columns.
   */
  static partiesQuery = partiesQuery;
  static partiesCountQuery = partiesCountQuery;
  static namesQuery = partyNamesQuery;
  static totalsQuery = partyTotalsQuery;
  static partyQuery = partyQuery;
  static groupsQuery = partyGroupsQuery;
  static groupNamesQuery = partyGroupNamesQuery;
  static mapParty = mapParty;
  static mapParties = mapParties;
  static mapWindow = mapPartyWindow;
  static mapCount = mapRowCount;
  static mapTotals = mapPartyTotals;
  static mapPartyOrNull = mapPartyOrNull;
  static mapGroups = mapPartyGroups;

  static openingLinesQuery(partyId: string): SqlQuery {
    return openingLinesQuery(PartyOpeningSource, partyId);
  }

  static mapOpening(rows: readonly Row[]): PartyOpeningState {
    return mapOpeningState(rows, openings);
  }

  async save({ orgId, companyId, id, fields, shipping, customFields = {}, opening }: PartySaveInput): Promise<string> {
    const ctx = this.context();
    // Created before the transaction because the row, its custom values and the opening entries
    // all refer to it, and the caller gets it back.
    const partyId = id ?? this.uuid();
    await this.db.writeTransaction(async (tx) => {
      if (id == null) {
        const defaults = { gst_type: 'unregistered', is_active: 1, shipping_addresses: '[]' };
        // The order of the spreads matters: given fields override the defaults, e.g. is_active 0
        // replaces 1, while the id and the stamp come last and cannot be overridden by a field.
        const row = { ...defaults, ...fields, id: partyId, ...insertStamp({ orgId, companyId }, ctx) };
        await insertRows(tx, 'parties', [row]);
      } else {
        // Comes before the writes, so a party that fails this check gets no custom values and no
        // opening entries either.
        await assertLiveRow(tx, 'parties', id);
        // The edit is applied to the addresses as they are stored now, inside the transaction, not
        // to a list the caller loaded earlier. Without an edit nothing is spread below, and the
        // column is left out of the update.
        const addresses = shipping && { shipping_addresses: await editedAddresses(tx, id, shipping) };
        await updateRow(tx, 'parties', id, { ...fields, ...addresses }, ctx);
      }
      // A key whose value is undefined is passed on as null; a field without a key is not touched.
      for (const [fieldId, value = null] of Object.entries(customFields)) {
        await writeCustomValue(tx, { orgId, companyId, fieldId, entity: 'party', entityId: partyId, value }, ctx);
      }
      // The last step: if the opening is refused, the party and custom values written above are
      // rolled back with it.
      if (opening) await this.restateOpening(tx, orgId, companyId, partyId, opening, ctx.now);
    });
    return partyId;
  }

  /** Changes the opening balance within the caller's transaction. */
  restateOpening(
    tx: DbTransaction,
    orgId: string,
    companyId: string,
    partyId: string,
    opening: PartyOpeningInput,
    now: string,
  ): Promise<void> {
    // The shared opening code knows just a side and an amount, so the party is bound here.
    const posting: OpeningRules<OpeningSide>['posting'] = (side, amount) => PartyOpening.posting(partyId, side, amount);
    // The party's id is the source of the entries, which is how openingLinesQuery finds them
    // again.
    const owner = { orgId, companyId, sourceId: partyId };
    return restateOpening(tx, owner, { ...openings, posting }, opening, this.context(now));
  }

  /** Returns false if the party was deleted or already has `maxCount` addresses. */
  addShippingAddress(partyId: string, address: StoredAddress, maxCount: number): Promise<boolean> {
    return this.db.writeTransaction(async (tx) => {
      const party = await tx.getOptional('SELECT shipping_addresses FROM parties WHERE id = ? AND deleted_at IS NULL', [
        partyId,
      ]);
      const stored = jsonList(party && str(party, 'shipping_addresses'));
      // Counted in the same transaction as the write, so no other address can slip in between.
      // With 3 stored and a limit of 4 one more fits; at 4 the answer is false.
      if (!party || stored.length >= maxCount) return false;
      const changes = { shipping_addresses: JSON.stringify([...stored, address]) };
      await updateRow(tx, 'parties', partyId, changes, this.context());
      return true;
    });
  }

  setActive(partyId: string, active: boolean): Promise<void> {
    return updateRow(this.db, 'parties', partyId, { is_active: active ? 1 : 0 }, this.context());
  }

  /** Deletes a party. Refuses a party with an open balance or with documents. */
  async delete(partyId: string): Promise<void> {
    await this.db.writeTransaction(async (tx) => {
      // The invoices are not filtered by status, so a cancelled one counts as a document too.
      const usage = await tx.getOptional(
        `SELECT ${PARTY_BALANCE_SQL} AS balance, EXISTS (SELECT 1 FROM invoices i WHERE i.party_id = p.id) AS documents
          FROM parties p WHERE p.id = ?`,
        [partyId],
      );
      // A balance of either sign blocks the deletion. It is tested before the documents, so a
      // party with both is refused for its balance.
      if (usage && minor(usage, 'balance') !== 0n) throw new PartyInUseError('balance');
      if (usage && bool(usage, 'documents')) throw new PartyInUseError('documents');
      await deleteRow(tx, 'parties', partyId, this.context());
    });
  }

  /** Finds another live party with the same GSTIN or, if there is none, with the same phone number. */
  async findDuplicate(input: PartyDuplicateInput): Promise<PartyDuplicate | null> {
    const find = async (condition: SqlQuery, by: PartyDuplicate['by']): Promise<PartyDuplicate | null> => {
      // There is no ORDER BY, so with several matches it is not defined which one is returned.
      const query = sql`SELECT id, name FROM parties WHERE company_id = ${input.companyId} AND deleted_at IS NULL
        AND id <> ${input.exceptId ?? ''} AND ${condition} LIMIT 1`;
      const row = await this.db.getOptional(query.sql, query.params);
      return row && { id: text(row, 'id'), name: text(row, 'name'), by };
    };
    const gstin = input.gstin?.trim().toUpperCase();
    const sameGstin = gstin ? await find(sql`UPPER(gstin) = ${gstin}`, 'gstin') : null;
    if (sameGstin) return sameGstin;
    // Keeps the last ten digits, which drops a country code or a leading zero: '+91 98200-12345'
    // becomes 9820012345.
    const digits = (input.phone ?? '').replace(/\D/g, '').slice(-10);
    if (digits.length < minPhoneDigits) return null;
    // Wraps the column in one REPLACE per sign, starting with REPLACE(phone, ' ', ''), so the
    // database compares stored numbers without these five signs.
    const stored = [' ', '-', '+', '(', ')'].reduce((phone, sign) => `REPLACE(${phone}, '${sign}', '')`, 'phone');
    // Compares the end of the stored number, so one saved with a country code matches as well.
    // `digits` holds digits alone and therefore no LIKE wildcards.
    return find(sql`${raw(stored)} LIKE ${`%${digits}`}`, 'phone');
  }

  groupNamed(companyId: string, name: string, exceptId?: string | null): Promise<string | null> {
    return partyGroupNamed(this.db, companyId, name, exceptId);
  }

  createGroup(input: PartyGroupInput): Promise<string> {
    return createPartyGroup(this.db, input, this.context());
  }

  renameGroup(groupId: string, name: string): Promise<void> {
    return updateRow(this.db, 'party_groups', groupId, { name: name.trim() }, this.context());
  }

  /**
   * Numbers the groups from 1 in the given order. Repeating the present order writes nothing.
   */
  reorderGroups(groupIds: readonly string[]): Promise<void> {
    return reorderPartyGroups(this.db, groupIds, this.context());
  }

  /**
   * The parties of the group are kept and then count as having no group.
   */
  deleteGroup(groupId: string): Promise<void> {
    return deletePartyGroup(this.db, groupId, this.context());
  }

  /**
   * Returns a function that ends the watch, as the other watch methods do.
   */
  watchParties(filter: PartyFilter, onData: (parties: PartyListRow[]) => void, onError?: OnError) {
    return watchQuery(this.db, partiesQuery(filter), mapParties, onData, onError);
  }

  watchCount(filter: PartyFilter, onData: (count: number) => void, onError?: OnError) {
    return watchQuery(this.db, partiesCountQuery(filter), mapRowCount, onData, onError);
  }

  watchTotals(companyId: string, onData: (totals: PartyTotals) => void, onError?: OnError) {
    return watchQuery(this.db, partyTotalsQuery(companyId), mapPartyTotals, onData, onError);
  }

  /**
   * onData receives null when the query finds no party.
   */
  watchParty(partyId: string, onData: (party: Party | null) => void, onError?: OnError) {
    return watchQuery(this.db, partyQuery(partyId), mapPartyOrNull, onData, onError);
  }

  watchOpening(partyId: string, onData: (opening: PartyOpeningState) => void, onError?: OnError) {
    const query = PartyRepository.openingLinesQuery(partyId);
    return watchQuery(this.db, query, PartyRepository.mapOpening, onData, onError);
  }

  watchGroups(companyId: string, onData: (groups: PartyGroup[]) => void, onError?: OnError) {
    return watchQuery(this.db, partyGroupsQuery(companyId), mapPartyGroups, onData, onError);
  }
}
