import type { GenericSchema } from 'valibot';
import type { PlainMessageId } from '../messages/useT';

/** Something that the assistant can do, e.g. run a report. The gateway proposes it as an intent. */
export interface AssistantCapability<Args = unknown> {
  readonly id: string;
  /** The screens that offer this capability. Absent means all screens. */
  readonly screens?: readonly string[];
  readonly perm: string;
  /** Validates the arguments of an intent. */
  readonly schema: GenericSchema<unknown, Args>;
  /** The user sees the result on a card and decides what to do with it. */
  readonly confirm: 'review';
  readonly describe: PlainMessageId;
  readonly maxPerTurn?: number;
}

interface CapabilityRegistry {
  readonly all: readonly AssistantCapability[];
  get(id: string): AssistantCapability | null;
  offered(screen: string, can: (permission: string) => boolean): AssistantCapability[];
}

/** Combines the capabilities of all modules, which are passed as one list for each module. */
export function createCapabilityRegistry(lists: readonly (readonly AssistantCapability[])[]): CapabilityRegistry {
  const all = lists.flat();
  const byId = new Map<string, AssistantCapability>();
  for (const capability of all) {
    if (byId.has(capability.id)) throw new Error(`capability "${capability.id}" registered twice`);
    byId.set(capability.id, capability);
  }
  return {
    all,
    get: (id) => byId.get(id) ?? null,
    offered: (screen, can) => all.filter(({ screens, perm }) => (!screens || screens.includes(screen)) && can(perm)),
  };
}

export const capabilityMaxPerTurn = ({ maxPerTurn = 1 }: Pick<AssistantCapability, 'maxPerTurn'>): number =>
  Math.max(1, Math.floor(maxPerTurn));
