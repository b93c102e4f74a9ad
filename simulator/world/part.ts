/** All that the simulated servers know. Each part of the world adds its own fields. */
export interface World {
  /** Whether time passes: robots drive on and report. A test that counts frames turns it off. */
  live: boolean;
}

/** What each file of this folder brings: fields of the world, and what becomes of them. */
export interface Part<Fields> {
  /** The fields as they are at the start. */
  begin(): Fields;
  /** What a scene changes in the world, by the scene's name. */
  scenes?: Record<string, (world: World) => void>;
  /** What happens by itself in so many seconds. */
  pass?(world: World, seconds: number): void;
}
