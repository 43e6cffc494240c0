import './import'
import './library'
import './overrides'
