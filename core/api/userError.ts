import { textOf } from '../app/describeError';
import { refusalMessage } from '../messages/refusals';
import type { PlainMessageId } from '../messages/useT';
import { ApiError, NetworkError, NoPermissionError, SessionExpiredError } from './errors';

/** An error as it is shown: a message for the user, and details for support. */
export interface UserError {
  readonly message: PlainMessageId;
  readonly detail: string | null;
}

export interface RefusedAction {
  readonly ok: false;
  readonly error: UserError;
}

/** The result of an action that was refused before anything was written or sent. */
export const refusedAction = (message: PlainMessageId): RefusedAction => ({
  ok: false,
  error: { message, detail: null },
});

const messageOfCode = new Map(
  Object.entries<PlainMessageId>({
    INVALID_CREDENTIALS: 'err_invalidCredentials',
    USER_NOT_FOUND: 'err_invalidCredentials',
    EMAIL_TAKEN: 'err_emailTaken',
    ACCOUNT_LOCKED: 'err_accountLocked',
    TOO_MANY_ATTEMPTS: 'err_tooManyAttempts',
    RESET_CODE_INVALID: 'err_resetCodeInvalid',
    SIGNUP_CLOSED: 'auth_signupClosed',
    UPDATE_REQUIRED: 'err_updateRequired',
    VALIDATION_FAILED: 'err_checkFields',
    PERMISSION_DENIED: 'rejectionReason_permission_denied',
    NOT_A_MEMBER: 'rejectionReason_permission_denied',
    COMPANY_NOT_EMPTY: 'import_err_notEmpty',
    IMPORT_RUNNING: 'import_err_running',
    FILE_TOO_LARGE: 'import_err_tooLarge',
    IMPORT_HAS_PROBLEMS: 'import_block_problems',
    NOT_CHECKED: 'import_block_notChecked',
    ALREADY_MEMBER: 'err_alreadyMember',
    ROLE_IN_USE: 'err_roleInUse',
    ROLE_NAME_TAKEN: 'roles_nameTaken',
    OWNER_IS_FIXED: 'err_ownerFixed',
    CANNOT_CHANGE_OWN_ROLE: 'err_ownRole',
    CANNOT_REMOVE_SELF: 'err_ownRole',
    INVITATION_EMAIL_MISMATCH: 'err_inviteEmailMismatch',
    INVITATION_EXPIRED: 'err_inviteExpired',
    INVITATION_NOT_FOUND: 'invite_notFound',
    SESSION_REVOKED: 'err_sessionExpired',
    REFRESH_TOKEN_EXPIRED: 'err_sessionExpired',
  }),
);

const messageOfStatus: Readonly<Record<number, PlainMessageId>> = {
  400: 'err_checkFields',
  401: 'err_invalidCredentials',
  403: 'rejectionReason_permission_denied',
  409: 'err_conflict',
  422: 'err_checkFields',
};

function messageOf({ code, status }: ApiError): PlainMessageId {
  return messageOfCode.get(code ?? '') ?? messageOfStatus[status] ?? (status >= 500 ? 'err_server' : 'err_unknown');
}

function detailOf(error: ApiError): string {
  const fields = error.errors.map(({ field, message }) => `${field}: ${message}`).join(', ');
  const parts = [error.code || error.type, error.detail, fields].filter(Boolean);
  return parts.join(' · ') || `HTTP ${error.status}`;
}

export function toUserError(error: unknown): UserError {
  const refused = refusalMessage(error);
  if (refused) return { message: refused, detail: null };
  if (error instanceof NetworkError) return { message: 'err_network', detail: null };
  if (error instanceof SessionExpiredError) return { message: 'err_sessionExpired', detail: null };
  if (error instanceof NoPermissionError) return { message: 'err_noPermission', detail: null };
  if (error instanceof ApiError) return { message: messageOf(error), detail: detailOf(error) };
  return { message: 'err_unknown', detail: error instanceof Error ? error.message : textOf(error) };
}
