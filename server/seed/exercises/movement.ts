/*
 * Holds the balance, stability and mobility exercises as text tables and turns them into seed
 * records through `family` when the module is first imported. None of these families sets
 * mechanics or a main movement pattern, so both columns are null; some mobility tables give
 * secondary patterns instead. Ids come from the names with apostrophes dropped and other
 * punctuation turned into hyphens: "Child's Pose" is "childs-pose" and "90/90 Hip Switch" is
 * "90-90-hip-switch". Names ending in "-Up" also gain a plural alias, so Scapular Push-Up can be
 * found as "scapular push ups".
 */
import { family } from './family'

/**
 * One array per family, as with the legs. Swaps stay within a table and need a shared primary
 * muscle, so a list can be shorter than three or empty: Heel-to-Toe Walk gets only
 * bosu-single-leg-hold, and Neck Stretch gets none. The last table has the same settings as the
 * Cat-Cow one but is kept apart, so Calf Stretch suggests ankle-rocker and not the foam roller.
 * Secondary muscles don't count for swaps. Commas separate list entries in the first line of a
 * row, but are plain text in the instructions.
 */
export const MOVEMENT_EXERCISES = [
  family(
    { type: 'Balance' },
    `
Single-Leg Balance | Bodyweight | Abductors > Calves | one leg stand, single leg stand, ισορροπία στο ένα πόδι | single-leg
  Stand on one foot with a soft knee; close the eyes when it gets easy.
Balance Reach | Bodyweight | Glutes, Quads > Abductors | y balance reach, star excursion, ισορροπία με τέντωμα | single-leg
  Stand on one leg and touch the floor as far away as you can in three directions.
Bosu Balance Squat | Bosu Ball | Quads, Glutes > Abductors | bosu squat, κάθισμα σε bosu
  Stand on the dome with feet apart and squat slowly to a depth you control.
Bosu Single-Leg Hold | Bosu Ball | Abductors, Calves | bosu balance, ισορροπία σε bosu | single-leg
  Stand in the middle of the dome on one foot and keep the hips level.
Heel-to-Toe Walk | Bodyweight | Calves > Abductors | tandem walk, βάδισμα σε γραμμή
  Walk on a line, each heel touching the toes of the other foot.
`,
  ),
  family(
    { type: 'Stability' },
    `
Scapular Push-Up | Bodyweight | Upper Back > Chest 0.25 | scap push up, ωμοπλατιαίες κάμψεις
  In a high plank with straight arms let the shoulder blades meet, then push them apart.
Scapular Pull-Up | Pull Up Bar | Traps, Lats | scap pull up, scapular hang, ωμοπλατιαίες έλξεις
  From a hang draw the shoulders away from the ears without bending the elbows.
Wall Slide | Bodyweight | Upper Back, Traps | wall angels, wall slides, ολίσθηση στον τοίχο
  Keep ribs, elbows and wrists on the wall while the arms slide up.
Band External Rotation | Resistance Band | Rear Delts | banded shoulder external rotation, έξω στροφή ώμου με λάστιχο | single-arm
  Elbow at the side on a rolled towel, turn the forearm out slowly.
Bottoms-Up Kettlebell Hold | Kettlebell | Forearms, Front Delts > Rear Delts | bottoms up press, ανάποδο κράτημα kettlebell | single-arm
  Hold the bell upside down in front of the shoulder and keep it from tipping.
Ball Wall Circles | Medicine Ball | Rear Delts, Front Delts | scapular ball circles, κύκλοι μπάλας στον τοίχο | single-arm
  Press the ball into the wall at shoulder height and draw small circles.
`,
  ),
  family(
    { type: 'Mobility', subPatterns: ['Hip Flexion', 'Hip Extension'] },
    `
Half-Kneeling Hip Flexor Stretch | Bodyweight | Hip Flexors > Quads 0.25 | hip flexor stretch, couch stretch, διάταση καμπτήρων ισχίου | unilateral
  Tuck the pelvis under first, then shift forward until the front of the hip stretches.
Hamstring Stretch with Strap | Yoga Strap | Hamstrings > Calves 0.25 | hamstring stretch, lying hamstring stretch, διάταση οπίσθιων μηριαίων | unilateral
  Lie on your back, strap around the foot, and bring the straight leg up until it pulls gently.
World's Greatest Stretch | Bodyweight | Hip Flexors, Hamstrings > Upper Back | lunge with rotation, σύνθετη διάταση προβολής, warm up, mobility, stretching, ζέσταμα, διατάσεις | unilateral
  Long lunge, elbow towards the inner foot, then turn the chest and reach up.
Leg Swing | Bodyweight | Hip Flexors, Hamstrings | leg swings, dynamic leg swing, αιωρήσεις ποδιού, warm up, ζέσταμα | single-leg
  Hold on to something and swing one leg forward and back, a little higher each time.
Inchworm | Bodyweight | Hamstrings, Abs > Front Delts 0.25 | inchworms, walkout, κάμπια
  Bend down, walk the hands out to a plank and walk the feet in again.
Quad Stretch with Strap | Yoga Strap | Quads > Hip Flexors | lying quad stretch, διάταση τετρακεφάλων | unilateral
  Lie face down and draw the heel towards the seat with the strap.
`,
  ),
  family(
    { type: 'Mobility', subPatterns: ['Hip External Rotation', 'Hip Internal Rotation', 'Hip Adduction'] },
    `
90/90 Hip Switch | Bodyweight | Glutes, Abductors > Adductors | 90 90 stretch, hip switches, στροφές ισχίου 90/90
  Sit with both knees at right angles and roll them from side to side without using the hands.
Pigeon Stretch | Bodyweight | Glutes | pigeon pose, figure four stretch, διάταση γλουτών, περιστέρι | unilateral
  Front shin across, hips level, and lean forward with a long spine.
Adductor Rock-Back | Bodyweight | Adductors | adductor stretch, rock backs, διάταση προσαγωγών | unilateral
  On all fours, one leg straight out to the side, sit back towards the heel.
Deep Squat Hold | Bodyweight | Adductors, Quads > Calves | squat hold, βαθύ κάθισμα με κράτημα
  Sit in a deep squat, elbows inside the knees, and breathe.
Butterfly Stretch | Bodyweight | Adductors | seated groin stretch, πεταλούδα διάταση
  Soles together, sit tall and let the knees sink.
`,
  ),
  family(
    { type: 'Mobility' },
    `
Cat-Cow | Bodyweight | Lower Back, Abs | cat camel, cat cow stretch, γάτα αγελάδα, warm up, mobility, ζέσταμα
  Round and arch the spine slowly, one segment after the other.
Thoracic Rotation | Bodyweight | Upper Back > Obliques | open book, t spine rotation, στροφή θωρακικής μοίρας | rotation
  Lie on the side with stacked knees and open the upper arm, following it with the eyes.
Child's Pose | Bodyweight | Lats, Lower Back | childs pose, lat stretch, στάση παιδιού
  Sit back on the heels, reach long and breathe into the back.
Cobra Stretch | Bodyweight | Abs | prone press up, κόμπρα
  Lie face down and press the chest up while the hips stay heavy.
Foam Roll Upper Back | Foam Roller | Upper Back | thoracic foam rolling, foam roller back, foam roller πλάτης
  Roller across the shoulder blades, support the head and roll slowly between neck and ribs.
Foam Roll Quads | Foam Roller | Quads | quad foam rolling, foam roller τετρακεφάλων
  Lie on the roller and move from the hip to above the knee; stay on tender spots for a few breaths.
Foam Roll Calves | Foam Roller | Calves | calf foam rolling, foam roller γάμπας
  One leg over the other, roll from the ankle to below the knee.
Massage Ball Glutes | Massage Ball | Glutes | lacrosse ball glutes, glute release, μάλαξη γλουτών με μπάλα
  Sit on the ball, lean into the tender side and breathe until it eases.
Massage Ball Chest | Massage Ball | Chest | pec release, lacrosse ball chest, μάλαξη στήθους με μπάλα
  Press the ball between chest and wall near the shoulder and move the arm slowly.
Massage Ball Foot | Massage Ball | Calves | plantar release, μάλαξη πέλματος με μπάλα
  Roll the ball under the sole from heel to toes.
`,
  ),
  family(
    { type: 'Mobility', subPatterns: ['Shoulder Flexion'] },
    `
Band Shoulder Dislocate | Resistance Band | Chest, Front Delts | band pass through, shoulder dislocates, περιφορά ώμων με λάστιχο
  Hold the band wide and take it from the front over the head to the back with straight arms.
Doorway Chest Stretch | Bodyweight | Chest > Front Delts | pec stretch, chest stretch, διάταση στήθους
  Forearm on the door frame, step through and turn the chest away.
Shoulder Stretch with Strap | Yoga Strap | Triceps, Rear Delts | strap shoulder stretch, διάταση ώμων με ιμάντα | unilateral
  One hand behind the head, one behind the back, and draw them together along the strap.
Cross-Body Shoulder Stretch | Bodyweight | Rear Delts | posterior shoulder stretch, διάταση οπίσθιου δελτοειδή | unilateral
  Draw the arm across the chest without lifting the shoulder.
Neck Stretch | Bodyweight | Neck, Traps | upper trap stretch, διάταση αυχένα | unilateral
  Sit tall, tilt the ear towards the shoulder and let the other arm hang heavy.
`,
  ),
  family(
    { type: 'Mobility' },
    `
Calf Stretch | Slant Board | Calves | slant board calf stretch, gastrocnemius stretch, διάταση γάμπας | unilateral
  Stand on the board with straight knees until the calves stretch; then bend the knees a little.
Ankle Rocker | Bodyweight | Calves | knee to wall, ankle mobility, κινητικότητα αστραγάλου | unilateral
  Foot a hand's width from the wall, drive the knee over the toes to touch it, heel down.
Wrist Rock | Bodyweight | Forearms | wrist stretch, wrist mobility, διάταση καρπών
  On all fours with the fingers pointing back, rock slowly over the wrists.
`,
  ),
]
