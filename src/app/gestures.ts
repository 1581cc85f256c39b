// On phones, it has to be imported before any navigator is made.
import 'react-native-gesture-handler'
