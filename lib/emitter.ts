type Handler = (...args: never[]) => void;

/** Named events with any number of handlers, called in the order in which they were added. */
export class EventEmitter {
  private readonly handlers = new Map<string, readonly Handler[]>();

  /** Returns its own undo. */
  on(event: string, handler: Handler): () => void {
    this.handlers.set(event, [...(this.handlers.get(event) ?? []), handler]);
    return () => this.off(event, handler);
  }

  /** Without a handler: removes all handlers of the event. */
  off(event: string, handler?: Handler) {
    const left = handler ? this.handlers.get(event)?.filter((held) => held !== handler) : [];
    if (left?.length) this.handlers.set(event, left);
    else this.handlers.delete(event);
  }

  /** A handler that throws keeps none of the others from being called. */
  emit(event: string, ...args: unknown[]) {
    for (const handler of this.handlers.get(event) ?? []) {
      try {
        handler(...(args as never[]));
      } catch (error) {
        console.error(`A handler of "${event}" failed`, error);
      }
    }
  }
}
