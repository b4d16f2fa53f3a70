/** Everybody who has linked a charging account on this phone, by their id in the city. */
export const ACCOUNTS = 'e_user_account'

/** What is true of the phone and of the app on it, whoever uses it. */
const ofPhone = ['jk_local_path', 'jk_agent', 'jk_uuid', 'old_wgtVer', 'older_shell_version', 'checkUpdate']

/** Keys of the store that outlive a session: `forgetUser` leaves what files of this name list so. */
export default [ACCOUNTS, ...ofPhone]
