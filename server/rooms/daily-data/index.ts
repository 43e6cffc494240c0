import './coachLibrary'
import './dailyLog'
import './habits'
import './orgMetrics'
