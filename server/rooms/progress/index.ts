import './cycleSettings'
import './mediaEntries'
