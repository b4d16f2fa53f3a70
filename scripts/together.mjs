// Runs npm scripts at the same time, shows what each has to say as it ends, and fails if one has failed.
import { spawn } from 'node:child_process'

const run = name =>
  new Promise(resolve => {
    const script = spawn('npm', ['run', '--silent', name])
    let words = ''
    for (const stream of [script.stdout, script.stderr]) stream.on('data', part => (words += part))
    script.on('close', code => {
      console.log(`${name}: ${code ? 'failed' : 'passed'}\n${words}`)
      resolve(code === 0)
    })
  })

const passed = await Promise.all(process.argv.slice(2).map(run))
process.exit(passed.every(Boolean) ? 0 : 1)
