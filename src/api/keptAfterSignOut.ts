/** Store key of the charging accounts that were linked on this phone, by resident id. */
export const ACCOUNTS = 'e_user_account'

/** Store keys of data about the phone and the installed app. */
const phoneKeys = ['jk_local_path', 'jk_agent', 'jk_uuid', 'old_wgtVer', 'older_shell_version', 'checkUpdate']

/** Store keys that aren't deleted at sign-out. An area lists further ones in its own file `keptAfterSignOut.ts`. */
export default [ACCOUNTS, ...phoneKeys]
