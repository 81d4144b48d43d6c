import { isJsonObject } from '@/domain/shared/isJsonObject';

export type Payload = Readonly<Record<string, unknown>>;

/**
 * Returns an empty object if the value is not an object. For example, a log entry may have no `before`, or another
 * version of the service may have written the entry in another form.
 */
export const payloadOf = (value: unknown): Payload => (isJsonObject(value) ? value : {});

export const payloadText = (value: unknown): string => String(value ?? '');

export const firstPayloadText = (...values: unknown[]): string => values.map(payloadText).find(Boolean) ?? '';

export const payloadNumber = (value: unknown): number => (Number.isFinite(value) ? (value as number) : 0);
