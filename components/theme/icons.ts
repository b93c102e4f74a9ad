import Ionicons from '@expo/vector-icons/Ionicons';

// An icon is a character, which a screen reader would read out with the words beside it.
Object.assign(Ionicons.defaultProps, { 'aria-hidden': true });
