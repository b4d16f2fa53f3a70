// `npm run dev` restarts this script after each change in `art` or `sandbox`.
import './draw.ts'
import '../sandbox/main.ts'
