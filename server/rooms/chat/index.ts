import './conversations'
import './messages'
