import { inject, onScopeDispose, getCurrentScope } from 'vue'
import { findView } from './navigation/findView'
import { copy } from './settings'
import { viewKey, type ShownView, type View } from './navigation/stack'

/** The details of each event, by its name. Each area declares its own events. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface AppEvents {}

interface Listener {
  event: string
  view?: ShownView
  handler(detail: never): void
}

const listeners = new Set<Listener>()

function tell(event: string, detail: unknown, isMeant: (listener: Listener) => boolean) {
  const data = copy(detail)
  queueMicrotask(() => {
    for (const listener of [...listeners])
      if (listener.event === event && isMeant(listener) && listeners.has(listener)) listener.handler(data as never)
  })
}

/** Sends an event to the whole app. */
export function announce<E extends keyof AppEvents>(event: E, detail?: AppEvents[E]) {
  tell(event, detail, () => true)
}

/** Sends an event to one web view. If that isn't open, the event is dropped. */
export const fire = <E extends keyof AppEvents>(view: string | View, event: E, detail?: AppEvents[E]) =>
  fireAt(view, event, detail)

/** Like `fire`, for events whose names come from a page of the main server. */
export function fireAt(view: string | View, event: string, detail?: unknown) {
  const target = typeof view === 'string' ? findView(view) : (view as ShownView)
  if (!target) return
  // For a page of the main server, which stands in an iframe.
  target.frame?.fire(event, copy(detail))
  // The caller may hold a proxy of the view, which equals no other object. Its signal is the same.
  tell(event, detail, listener => listener.view?.signal === target.signal)
}

/**
 * Listens to an event that is sent to the whole app, or to the web view that the caller is in. Ends when the component unmounts,
 * or when the returned function is called.
 */
export function onEvent<E extends keyof AppEvents>(event: E, handler: (detail: AppEvents[E]) => void) {
  const listener: Listener = { event, handler, view: getCurrentScope() && inject(viewKey, undefined) }
  listeners.add(listener)
  const end = () => void listeners.delete(listener)
  if (getCurrentScope()) onScopeDispose(end)
  return end
}
