import { isJsonObject } from '@/domain/shared/isJsonObject';

export type Payload = Readonly<Record<string, unknown>>;

/** Reads anything but an object as an empty one, because other versions of the service write entries too. */
export const payloadOf = (value: unknown): Payload => (isJsonObject(value) ? value : {});

export const payloadText = (value: unknown): string => String(value ?? '');

export const firstPayloadText = (...values: unknown[]): string => values.map(payloadText).find(Boolean) ?? '';

export const payloadNumber = (value: unknown): number => (Number.isFinite(value) ? (value as number) : 0);
