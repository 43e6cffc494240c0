// Every room that answers endpoints. Importing a room registers its routes.
import './core/branding'
import './core/files'
import './core/organizations'
import './core/session'
import './media'
import './client'
import './content'
import './tags'
