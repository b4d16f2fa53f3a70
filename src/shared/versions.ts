/** True when the server's version is newer than the installed one. */
export function compareVersion(installed?: string | null, server?: string | null): boolean {
  if (!installed || !server) return false
  const mine = installed.split('.').slice(0, 4)
  const theirs = server.split('.').slice(0, 4)
  for (let i = 0; i < Math.min(mine.length, theirs.length); i++) {
    const [old, offered] = [parseInt(mine[i], 10), parseInt(theirs[i], 10)]
    // A part with more digits than the installed one counts as newer, whatever its value: 1.05 replaces 1.6.
    if (offered > old || theirs[i].length > mine[i].length) return true
    if (offered < old) return false
  }
  return theirs.length > mine.length && server.startsWith(installed)
}
