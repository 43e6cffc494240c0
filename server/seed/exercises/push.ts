/*
 * Builds the chest, shoulder and triceps share of the exercise list. Groups are split by the
 * traits passed to family: compound or isolation, and the sub-pattern, so pressing, flyes, raises
 * and elbow extensions each sit under their own settings. A row states only what differs from its
 * group, namely name, equipment, muscles, aliases and instruction. The groups stay nested here and
 * become one flat list in platform.ts, where this list comes first.
 */
import { family } from './family'

/**
 * Some aliases carry search results that the tests pin down: "press", "chest" and "πιέσεις" sit on
 * Bench Press, "fly" on Dumbbell Fly, "dips" on Chest Dip and "ohp" on Overhead Press. Names
 * matter too: anything ending in "Push-Up" must be found by "push ups", including Pike Push-Up in
 * the vertical group, and anything containing "Single-" must count as one-sided. In Push-Up,
 * "Chest > Triceps, Front Delts, Abs 0.25" reads as one primary muscle and three secondary ones;
 * any shares must keep that order, with Chest at 1 and the others between 0 and 1.
 */
export const PUSH_EXERCISES = [
  family(
    { type: 'Strength', mechanics: 'Compound', pattern: 'Push', subPatterns: ['Horizontal Push'] },
    `
Bench Press | Barbell, Bench | Chest > Triceps, Front Delts | bench, flat bench, barbell bench press, chest press, πιέσεις πάγκου, πιέσεις στήθους, πάγκος, στήθος, chest, πιέσεις, press
  Pull the shoulder blades together and keep the feet planted. Lower the bar to the lower chest, press it back over the shoulders.
Dumbbell Bench Press | Dumbbell, Bench | Chest > Triceps, Front Delts | dumbbell press, flat dumbbell press, dumbbell chest press, πιέσεις στήθους με αλτήρες, πιέσεις με αλτήρες, στήθος με αλτήρες
  Start with the dumbbells over the shoulders, lower them beside the chest with the forearms upright, press up without clapping them together.
Incline Bench Press | Barbell, Bench | Chest, Front Delts > Triceps | incline press, incline barbell press, επικλινείς πιέσεις, πιέσεις σε επικλινή πάγκο
  Set the bench to about 30 degrees. Lower the bar to the upper chest and press it up and slightly back.
Incline Dumbbell Press | Dumbbell, Bench | Chest, Front Delts > Triceps | incline dumbbell bench press, επικλινείς πιέσεις με αλτήρες, incline db
  On a bench at about 30 degrees, lower the dumbbells to the sides of the upper chest, then press them up over the collarbones.
Machine Chest Press | Machine | Chest > Triceps, Front Delts | seated chest press, chest press machine, μηχάνημα για στήθος, πιέσεις στήθους σε μηχάνημα
  Set the seat so that the handles are level with the mid-chest. Press forward without letting the shoulders roll in.
Incline Machine Press | Machine | Chest, Front Delts > Triceps | incline chest press machine, επικλινής πρέσα στήθους
  Sit tall against the pad, press up along the machine's path and return until the chest is stretched.
Smith Machine Bench Press | Smith Machine, Bench | Chest > Triceps, Front Delts | smith bench, πιέσεις στήθους στο smith
  Place the bench so that the bar meets the lower chest. Lower with control and press to straight arms.
Smith Machine Incline Press | Smith Machine, Bench | Chest, Front Delts > Triceps | smith incline bench press, επικλινείς πιέσεις στο smith
  With the bench at 30 degrees, let the bar touch the upper chest and press it up without shrugging.
Decline Bench Press | Barbell, Bench | Chest > Triceps, Front Delts 0.25 | decline press, κατακλινείς πιέσεις
  Secure the legs, lower the bar to the bottom of the chest and press it straight up.
Close-Grip Bench Press | Barbell, Bench | Triceps, Chest > Front Delts | close grip bench, narrow bench press, πιέσεις με κλειστή λαβή
  Hold the bar at shoulder width. Keep the elbows close to the ribs on the way down and lock them out at the top.
Paused Bench Press | Barbell, Bench | Chest > Triceps, Front Delts | pause bench, competition bench press, πιέσεις πάγκου με παύση
  Hold the bar still on the chest for a full second without relaxing, then press on.
Floor Press | Barbell | Chest, Triceps > Front Delts | barbell floor press, πιέσεις στο πάτωμα
  Lie on the floor under the bar. Lower it until the upper arms rest on the floor, pause, press.
Dumbbell Floor Press | Dumbbell | Chest, Triceps > Front Delts | db floor press, πιέσεις στο πάτωμα με αλτήρες
  Let the upper arms touch the floor softly at about 45 degrees from the body, then press up.
Kettlebell Floor Press | Kettlebell | Chest, Triceps > Front Delts | kb floor press, πιέσεις πατώματος με kettlebell
  Rest the kettlebell on the back of the forearm, keep the wrist straight and press from the floor.
Single-Arm Dumbbell Bench Press | Dumbbell, Bench | Chest > Triceps, Front Delts, Obliques 0.25 | one arm dumbbell press, πιέσεις με έναν αλτήρα | single-arm
  Press one dumbbell while the trunk keeps both shoulder blades on the bench.
Cable Chest Press | Cable | Chest > Triceps, Front Delts | standing cable press, πιέσεις στήθους στην τροχαλία
  Stand in a split stance between the pulleys and press forward until the hands meet in front of the chest.
Push-Up | Bodyweight | Chest > Triceps, Front Delts, Abs 0.25 | push ups, press up, press ups, κάμψεις, κάμψεις στήθους
  Hands under the shoulders, body in one line. Lower the chest to a fist above the floor and push the floor away.
Incline Push-Up | Bodyweight, Bench | Chest > Triceps, Front Delts | elevated push up, hands elevated push ups, κάμψεις σε πάγκο
  Place the hands on a bench or bar. The higher the hands, the easier it gets.
Decline Push-Up | Bodyweight, Bench | Chest, Front Delts > Triceps | feet elevated push up, κάμψεις με πόδια ψηλά
  Put the feet on a bench and keep the hips in line with the shoulders.
Diamond Push-Up | Bodyweight | Triceps, Chest > Front Delts | close grip push up, triangle push ups, κάμψεις διαμάντι
  Let thumbs and index fingers touch under the chest and keep the elbows close.
Weighted Push-Up | Bodyweight, Weight Plate | Chest > Triceps, Front Delts | plate push up, κάμψεις με βάρος
  Have a plate laid between the shoulder blades and move as in a strict push-up.
Banded Push-Up | Bodyweight, Resistance Band | Chest > Triceps, Front Delts | band push up, κάμψεις με λάστιχο
  Run the band across the upper back and hold its ends under the palms: the top gets hardest.
Suspension Push-Up | Suspension Trainer | Chest > Triceps, Front Delts, Abs 0.25 | trx push up, κάμψεις σε ιμάντες
  Hold the handles under the shoulders and keep the straps off the arms all the way down.
Ring Push-Up | Rings | Chest > Triceps, Front Delts, Abs 0.25 | rings push ups, κάμψεις σε κρίκους
  Start with the rings turned out, lower until the hands reach the chest, finish with steady arms.
Deficit Push-Up | Parallette Bars | Chest > Triceps, Front Delts | parallette push up, deep push ups, βαθιές κάμψεις
  The bars let the chest sink below the hands. Go only as deep as the shoulders stay comfortable.
Chest Dip | Parallette Bars, Bodyweight | Chest, Triceps > Front Delts | dips, dip, parallel bar dips, βυθίσεις, βυθίσεις στήθους
  Lean forward a little, lower until the upper arms are level with the floor and press up.
Triceps Bench Dip | Bodyweight, Bench | Triceps > Front Delts, Chest | bench dip, bench dips, βυθίσεις σε πάγκο
  Keep the back close to the bench and go down only until the upper arms are level with the floor.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', pattern: 'Push', subPatterns: ['Horizontal Push'] },
    `
Dumbbell Fly | Dumbbell, Bench | Chest > Front Delts 0.25 | fly, chest fly, flyes, ανοίγματα, ανοίγματα με αλτήρες, flies, chest flies
  With softly bent elbows open the arms in a wide arc until the chest stretches, then hug a barrel on the way up.
Cable Fly | Cable | Chest > Front Delts 0.25 | cable crossover, cable flyes, ανοίγματα στην τροχαλία, σταυρωτή τροχαλία, cable flies
  Step forward between the pulleys and bring the hands together in front of the chest without bending the elbows further.
Pec Deck | Machine | Chest > Front Delts 0.25 | machine fly, butterfly machine, πεταλούδα, μηχάνημα ανοιγμάτων, pec fly
  Keep the back on the pad, bring the arms together, pause, return slowly until the chest opens.
Incline Dumbbell Fly | Dumbbell, Bench | Chest > Front Delts | incline flyes, επικλινή ανοίγματα
  On a low incline open the arms to shoulder height and close them over the upper chest.
Low-to-High Cable Fly | Cable | Chest, Front Delts | low cable fly, upper chest cable fly, ανοίγματα από χαμηλή τροχαλία
  Start with the pulleys low and lift the hands in an arc to chin height.
High-to-Low Cable Fly | Cable | Chest | high cable fly, lower chest cable fly, ανοίγματα από ψηλή τροχαλία
  Start with the pulleys high and draw the hands down and together in front of the hips.
Band Chest Fly | Resistance Band | Chest > Front Delts 0.25 | banded fly, ανοίγματα με λάστιχο
  Fix the band behind you at chest height and bring straight arms together slowly.
Ring Fly | Rings | Chest > Front Delts, Abs 0.25 | rings fly, ανοίγματα σε κρίκους
  From a push-up hold let the rings drift apart, then draw them together. Start with the rings high.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Compound', pattern: 'Push', subPatterns: ['Vertical Push'] },
    `
Overhead Press | Barbell | Front Delts > Triceps, Side Delts, Abs 0.25 | ohp, shoulder press, military press, strict press, barbell shoulder press, πιέσεις ώμων, στρατιωτικές πιέσεις, ώμοι, shoulder
  Squeeze the glutes, press the bar close past the face and push the head through once it has passed.
Seated Dumbbell Shoulder Press | Dumbbell, Bench | Front Delts > Triceps, Side Delts | dumbbell shoulder press, seated dumbbell press, πιέσεις ώμων με αλτήρες
  Back on the pad, forearms upright. Press up and slightly in without arching the lower back.
Standing Dumbbell Press | Dumbbell | Front Delts > Triceps, Side Delts, Abs 0.25 | standing dumbbell shoulder press, όρθιες πιέσεις ώμων με αλτήρες
  Stand tall with the ribs down and press both dumbbells until the arms frame the ears.
Machine Shoulder Press | Machine | Front Delts > Triceps, Side Delts | shoulder press machine, πρέσα ώμων
  Set the seat so that the handles start at ear height and press without shrugging.
Smith Machine Shoulder Press | Smith Machine, Bench | Front Delts > Triceps, Side Delts | smith overhead press, πιέσεις ώμων στο smith
  Sit with the bar just in front of the face, lower it to the chin and press.
Arnold Press | Dumbbell, Bench | Front Delts, Side Delts > Triceps | rotating dumbbell press, πιέσεις άρνολντ
  Start with the palms towards you and turn them forward while pressing up.
Landmine Press | Landmine | Front Delts, Chest > Triceps, Obliques 0.25 | single arm landmine press, half kneeling landmine press, πιέσεις landmine | single-arm
  Kneel or stand in a split stance and press the end of the bar up and forward, reaching at the top.
Kettlebell Press | Kettlebell | Front Delts > Triceps, Side Delts, Obliques 0.25 | single arm kettlebell press, kb shoulder press, πιέσεις ώμων με kettlebell | single-arm
  From the rack position press the bell up in a slight arc and keep the wrist straight.
Half-Kneeling Dumbbell Press | Dumbbell | Front Delts > Triceps, Obliques | half kneeling shoulder press, πιέσεις ώμων σε ημιγονάτιση | single-arm
  Squeeze the glute of the kneeling leg and press on the same side without leaning.
Seated Floor Press | Barbell | Front Delts > Triceps, Abs | z press, πιέσεις ώμων καθιστός στο πάτωμα
  Sit on the floor with straight legs and no back rest, and press the bar overhead without leaning back.
Pike Push-Up | Bodyweight | Front Delts > Triceps, Side Delts | pike push ups, κάμψεις πάικ
  Lift the hips high, lower the head between and slightly in front of the hands, push back up.
Handstand Push-Up | Bodyweight | Front Delts, Triceps > Side Delts, Traps | hspu, wall handstand push ups, κάμψεις σε κατακόρυφο
  With the heels on the wall lower the head to the floor in front of the hands and press to straight arms.
Band Overhead Press | Resistance Band | Front Delts > Triceps, Side Delts | banded shoulder press, πιέσεις ώμων με λάστιχο
  Stand on the band, start with the fists at the shoulders and press until the arms are straight.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', pattern: 'Push', subPatterns: ['Shoulder Abduction'] },
    `
Lateral Raise | Dumbbell | Side Delts | side raise, dumbbell lateral raise, lat raise, πλάγιες άρσεις, πλάγιες εκτάσεις, πλαϊνές άρσεις
  Lead with the elbows and lift out to shoulder height; lower slower than you lift.
Cable Lateral Raise | Cable | Side Delts | single arm cable lateral raise, πλάγιες άρσεις στην τροχαλία | single-arm
  Let the cable run behind or in front of the body at hand height and raise the arm out to the side.
Machine Lateral Raise | Machine | Side Delts | lateral raise machine, πλάγιες άρσεις σε μηχάνημα
  Press the pads out with the upper arms, not with the hands.
Band Lateral Raise | Resistance Band | Side Delts | banded side raise, πλάγιες άρσεις με λάστιχο
  Stand on the band and raise the arms until the hands are level with the shoulders.
Leaning Lateral Raise | Dumbbell | Side Delts | leaning dumbbell raise, πλάγιες άρσεις με κλίση | single-arm
  Hold on to a post, lean away and raise the outer arm through the longer range.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', pattern: 'Push', subPatterns: ['Shoulder Flexion'] },
    `
Front Raise | Dumbbell | Front Delts > Side Delts 0.25 | dumbbell front raise, μπροστινές άρσεις, πρόσθιες άρσεις
  Raise the dumbbells to eye level with soft elbows and without swinging the trunk.
Plate Front Raise | Weight Plate | Front Delts > Chest 0.25 | plate raise, μπροστινές άρσεις με δίσκο
  Hold the plate at three and nine o'clock and lift it to eye level.
Cable Front Raise | Cable | Front Delts | rope front raise, μπροστινές άρσεις στην τροχαλία
  Stand with the low pulley behind you and raise the handle between the legs to shoulder height.
Barbell Front Raise | Barbell | Front Delts | bar front raise, μπροστινές άρσεις με μπάρα
  Keep the ribs down and lift the bar with straight arms to shoulder height.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', pattern: 'Push', subPatterns: ['Elbow Extension'] },
    `
Triceps Pushdown | Cable | Triceps | tricep pushdown, cable pushdown, pushdowns, πιέσεις τρικεφάλων, τρικέφαλα, τρικέφαλα στην τροχαλία, tricep, τρικέφαλοι
  Pin the elbows to the ribs and press the bar down until the arms are straight.
Rope Pushdown | Cable | Triceps | triceps rope pushdown, τρικέφαλα με σχοινί
  Spread the rope at the bottom and let it rise only as far as the elbows stay still.
Overhead Cable Extension | Cable | Triceps | overhead triceps extension, cable overhead extension, εκτάσεις τρικεφάλων πάνω από το κεφάλι
  Face away from the pulley, elbows beside the head, and straighten the arms up and forward.
Overhead Dumbbell Extension | Dumbbell | Triceps | dumbbell overhead triceps extension, γαλλικές πιέσεις με αλτήρα
  Hold one dumbbell with both hands behind the head and straighten the elbows without letting them flare.
Skull Crusher | EZ Bar, Bench | Triceps | lying triceps extension, skullcrushers, γαλλικές πιέσεις, εκτάσεις τρικεφάλων
  Lower the bar behind the crown of the head with still upper arms, then straighten the elbows.
Dumbbell Skull Crusher | Dumbbell, Bench | Triceps | lying dumbbell triceps extension, εκτάσεις τρικεφάλων με αλτήρες
  Palms facing each other, lower the dumbbells beside the ears and press them back up.
Triceps Kickback | Dumbbell | Triceps | dumbbell kickback, cable kickback triceps, εκτάσεις τρικεφάλων προς τα πίσω | single-arm
  Lean forward with the upper arm along the body and straighten the elbow fully.
Machine Triceps Extension | Machine | Triceps | triceps machine, μηχάνημα τρικεφάλων
  Rest the upper arms on the pad and straighten the elbows without lifting the shoulders.
Band Pushdown | Resistance Band | Triceps | banded triceps pushdown, τρικέφαλα με λάστιχο
  Hang the band over a bar and press it down beside the thighs.
`,
  ),
]
