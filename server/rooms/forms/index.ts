import './assignments'
import './poses'
import './submissions'
import './templates'
