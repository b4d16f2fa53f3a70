import { join } from 'node:path'
import { build, type BuildOptions, type ResolvedConfig } from 'vite'

/** Bundles one script of the app with all its imports into a single file. */
export const buildAlone = (
  { root, mode, resolve: { alias }, build: { target } }: ResolvedConfig,
  [source, fileName]: [source: string, fileName: string],
  define: Record<string, string>,
  options: BuildOptions,
) =>
  build({
    configFile: false,
    logLevel: 'warn',
    root,
    mode,
    publicDir: false,
    resolve: { alias },
    define,
    build: {
      target,
      emptyOutDir: false,
      ...options,
      rolldownOptions: { input: join(root, source), output: { format: 'iife', entryFileNames: fileName } },
    },
  })
