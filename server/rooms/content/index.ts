import './assignments'
import './library'
