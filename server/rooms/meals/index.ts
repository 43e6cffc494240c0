import './supplements'
