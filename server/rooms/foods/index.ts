import './branded'
import './import'
import './library'
import './overrides'
