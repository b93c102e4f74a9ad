/**
 * Compares the types of paired modules while compiling, and leaves nothing in the running program.
 * The constraint on the second parameter does the work: the browser module's type must be
 * assignable to the phone module's. If status-bar.web lost `AppStatusBar`, or gave it an
 * incompatible type, the type check would fail at that pair; further exports of a browser module
 * pass. `typeof import(...)` reads types alone, so no module is loaded for it. A pair that isn't
 * in the list isn't compared here.
 */
type Twin<Phone, Browser extends Phone> = Browser;

/** For the compiler alone: each browser form offers all that the phone's does. */
export type Twins = [
  Twin<typeof import('./app-manifest'), typeof import('./app-manifest.web')>,
  Twin<typeof import('./app-settings'), typeof import('./app-settings.web')>,
  Twin<typeof import('./back'), typeof import('./back.web')>,
  Twin<typeof import('./file-part'), typeof import('./file-part.web')>,
  Twin<typeof import('./foreground'), typeof import('./foreground.web')>,
  Twin<typeof import('./keyboard'), typeof import('./keyboard.web')>,
  Twin<typeof import('./locales'), typeof import('./locales.web')>,
  Twin<typeof import('./mouse-drag'), typeof import('./mouse-drag.web')>,
  Twin<typeof import('./network'), typeof import('./network.web')>,
  Twin<typeof import('./notifications'), typeof import('./notifications.web')>,
  Twin<typeof import('./plain-storage'), typeof import('./plain-storage.web')>,
  Twin<typeof import('./qr-camera'), typeof import('./qr-camera.web')>,
  Twin<typeof import('./quit'), typeof import('./quit.web')>,
  Twin<typeof import('./reload-control'), typeof import('./reload-control.web')>,
  Twin<typeof import('./secret-field'), typeof import('./secret-field.web')>,
  Twin<typeof import('./secure-storage'), typeof import('./secure-storage.web')>,
  Twin<typeof import('./snapping-scroll'), typeof import('./snapping-scroll.web')>,
  Twin<typeof import('./splash'), typeof import('./splash.web')>,
  Twin<typeof import('./status-bar'), typeof import('./status-bar.web')>,
  Twin<typeof import('./web-view'), typeof import('./web-view.web')>,
  Twin<typeof import('./window-pause'), typeof import('./window-pause.web')>,
  Twin<typeof import('./wifi'), typeof import('./wifi.web')>,
  Twin<typeof import('./two-finger-origin'), typeof import('./two-finger-origin.web')>,
];
