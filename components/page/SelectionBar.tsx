import { SelectSeveralButton } from '@/components/widgets/SelectSeveralButton';
import { NavBar } from './NavBar';
import type { Selection } from './use-selection';

/** The bar of a list whose rows can be chosen together: meanwhile its way back ends the choice. */
export const SelectionBar = ({ title, selection }: { title: string; selection: Selection }) => (
  <NavBar
    title={title}
    backIcon={selection.isOn ? 'close' : 'chevron-back'}
    onBack={selection.isOn ? selection.end : undefined}
    headerRight={
      <SelectSeveralButton
        isSelecting={selection.isOn}
        isLit={selection.isAllLit}
        onPress={selection.press}
      />
    }
  />
);
