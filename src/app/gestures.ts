// Phones need it in place before any navigator is made.
import 'react-native-gesture-handler'
