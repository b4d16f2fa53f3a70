/*
 * Starts the sandbox on PORT, or on 8080 if that is unset or empty, and prints its address and the
 * accounts for signing in.
 */
import { startSandbox } from './server'
import { keepSessions } from './sessions'

const port = Number(process.env.PORT || 8080)
const dev = process.argv.includes('--dev')

try {
  const { address, city } = await startSandbox({ port, dev })
  if (dev) keepSessions(city)
  console.log(`
Morvane runs at ${address}

  13800000001  resident, with wallet, orders, messages and favourites
  13800000002  resident, new
  13800000003  care worker: a visit to the elder 86018119441208002X is planned, none to 860181194606180248
  20260004     resident, new, without a phone number

  Password city2026, SMS code 202612, payment password 135790. Any other number can register.
`)
} catch (error) {
  // A taken port gets a short hint with the next number; other failures are thrown on with their
  // stack.
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is taken. Choose another: PORT=${port + 1} npm start`)
  process.exit(1)
}
