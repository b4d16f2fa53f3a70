/** Charging accounts that were linked on this phone, by resident id. */
export const ACCOUNTS = 'e_user_account'

/** Data about the phone and the installed app. */
const ofPhone = ['jk_local_path', 'jk_agent', 'jk_uuid', 'old_wgtVer', 'older_shell_version', 'checkUpdate']

/** Store keys that `forgetUser` keeps at sign-out. Each area lists its own in a file of this name. */
export default [ACCOUNTS, ...ofPhone]
