export interface Permission {
  granted: boolean;
  /** False once the user refused for good: only the system settings can change it then. */
  canAskAgain: boolean;
}
