// Runs npm scripts at the same time, prints the output of each when it ends, and fails if one has failed.
import { spawn } from 'node:child_process'

const run = name =>
  new Promise(resolve => {
    const script = spawn('npm', ['run', '--silent', name])
    let output = ''
    for (const stream of [script.stdout, script.stderr]) stream.on('data', part => (output += part))
    script.on('close', code => {
      console.log(`${name}: ${code ? 'failed' : 'passed'}\n${output}`)
      resolve(code === 0)
    })
  })

const passed = await Promise.all(process.argv.slice(2).map(run))
process.exit(passed.every(Boolean) ? 0 : 1)
