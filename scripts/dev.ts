// Runs anew after each change in art/ or the sandbox.
import './draw.ts'
import '../sandbox/main.ts'
