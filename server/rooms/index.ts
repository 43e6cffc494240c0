// Every room that answers endpoints. Importing a room registers its routes.
import './core/organizations'
import './core/session'
