/**
 * There is one scene and many screens, and a page may hear that it was left only after the next one
 * has set the scene up. So whoever sets it up takes a claim, and does all that comes later under it:
 *
 *   const claim = claimScene();
 *   sceneManager.disposeScene();
 *   loadZones().then((zones) => claim.run(() => sceneManager.setGraphics(zones)));
 *   return () => claim.run(() => sceneManager.disposeScene());
 */
export interface SceneClaim {
  isHeld(): boolean;
  /** Does nothing once the scene has been claimed anew. */
  run(action: () => void): void;
}

let newest = 0;

const claimOf = (number: number): SceneClaim => ({
  isHeld: () => number === newest,
  run: (action) => {
    if (number === newest) action();
  },
});

export const claimScene = (): SceneClaim => claimOf(++newest);

/** The claim in force, for what works inside a screen's scene without setting it up. */
export const currentSceneClaim = (): SceneClaim => claimOf(newest);
