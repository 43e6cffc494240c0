import './import'
