import './cycleSettings'
