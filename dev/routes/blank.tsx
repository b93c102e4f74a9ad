/** For a screen to lie over the map. */
export default () => null;
