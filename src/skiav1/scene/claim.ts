/**
 * There is one scene and many screens, and a page may hear that it was left only after the next one
 * has set the scene up. So whoever sets it up takes a claim, does all that comes later under it, and
 * hands its newest one to the map view:
 *
 *   const claim = useRef<SceneClaim>(null);
 *   useEffect(() => {
 *     const own = claimScene();
 *     claim.current = own;
 *     sceneManager.disposeScene();
 *     loadZones().then((zones) => own.run(() => sceneManager.setGraphics(zones)));
 *     return () => own.run(() => sceneManager.disposeScene());
 *   }, []);
 *   return <MapScene claim={claim} … />;
 */
export interface SceneClaim {
  isHeld(): boolean;
  /** Does nothing once the scene has been claimed anew. */
  run(action: () => void): void;
}

let newest = 0;

export function claimScene(): SceneClaim {
  newest += 1;
  const number = newest;
  const isHeld = () => number === newest;
  return {
    isHeld,
    run: (action) => {
      if (isHeld()) action();
    },
  };
}
