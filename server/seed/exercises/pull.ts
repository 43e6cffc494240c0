/*
 * Builds the back, rear shoulder, biceps, forearm and neck share of the exercise list from tables
 * of text. Each call to family pairs the traits that its rows have in common, such as mechanics
 * and sub-patterns, with a template string holding one exercise after another. The result is a
 * list of groups, which platform.ts flattens by two levels together with the other lists, so the
 * grouping is gone in PLATFORM_EXERCISES. Rows are plain text to the compiler; a misspelt muscle
 * or piece of equipment surfaces in platform.test.ts, not in type checking.
 */
import { family } from './family'

/**
 * An exercise takes two lines: name, equipment, muscles and aliases between bars, then an indented
 * instruction that must end in a full stop. Primary muscles stand before ">", secondary ones after
 * it, none twice; the tests want secondary shares strictly between 0 and 1, as with "Lower Back
 * 0.25" in Barbell Row. Each exercise needs a Greek alias. One-sided work ends with "single-arm",
 * even where the name is silent, as in Dumbbell Row. Move a row only to a group whose traits fit
 * it; the wrist and neck groups set no pattern. Notes inside a template would become row text.
 */
export const PULL_EXERCISES = [
  family(
    { type: 'Strength', mechanics: 'Compound', pattern: 'Pull', subPatterns: ['Vertical Pull'] },
    `
Pull-Up | Pull Up Bar, Bodyweight | Lats > Biceps, Upper Back | pull ups, pullups, overhand pull up, έλξεις, έλξεις στο μονόζυγο, μονόζυγο
  Start from a full hang, pull the elbows to the ribs until the chin is over the bar, lower all the way.
Lat Pulldown | Cable | Lats > Biceps, Upper Back | pulldown, lat pull down, wide grip pulldown, έλξεις τροχαλίας, τροχαλία πλάτης, πλάτη
  Lean back slightly, pull the bar to the collarbones with the elbows and let it rise until the lats stretch.
Chin-Up | Pull Up Bar, Bodyweight | Lats, Biceps > Upper Back | chin ups, underhand pull up, έλξεις με ανάποδη λαβή
  Palms towards you at shoulder width. Pull the chest to the bar without kicking.
Neutral-Grip Pull-Up | Pull Up Bar, Bodyweight | Lats > Biceps, Upper Back | hammer grip pull ups, έλξεις με ουδέτερη λαβή
  Palms facing each other, pull until the chin passes the hands.
Assisted Pull-Up | Machine | Lats > Biceps, Upper Back | assisted pull up machine, assisted chin up, υποβοηθούμενες έλξεις
  Kneel on the pad, choose the smallest help that still allows clean repetitions, and use the full range.
Band-Assisted Pull-Up | Pull Up Bar, Resistance Band | Lats > Biceps, Upper Back | banded pull up, έλξεις με λάστιχο
  Loop the band over the bar, place a knee or foot in it and pull as in a strict pull-up.
Weighted Pull-Up | Pull Up Bar, Weight Plate | Lats > Biceps, Upper Back | weighted chin up, έλξεις με βάρος
  Hang the plate from a belt, stay still at the bottom and pull without swinging.
Close-Grip Pulldown | Cable | Lats > Biceps, Upper Back | v bar pulldown, neutral grip pulldown, κλειστή λαβή στην τροχαλία πλάτης
  Pull the handle to the upper chest and keep the chest tall.
Single-Arm Pulldown | Cable | Lats > Biceps | one arm lat pulldown, μονόχειρες έλξεις τροχαλίας | single-arm
  Reach up on the working side, then drive the elbow down to the hip.
Machine Pulldown | Machine | Lats > Biceps, Upper Back | plate loaded pulldown, έλξεις σε μηχάνημα
  Brace the thighs under the pad and pull the handles down beside the shoulders.
Band Pulldown | Resistance Band | Lats > Biceps, Upper Back | banded lat pulldown, έλξεις με λάστιχο από ψηλά
  Fix the band overhead, kneel and pull the hands to the shoulders.
Rope Climb | Climbing Rope | Lats, Biceps, Forearms > Upper Back, Abs | climbing rope, αναρρίχηση σε σχοινί
  Reach high, clamp the rope with the feet, stand up on it and reach again. Come down hand under hand.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', pattern: 'Pull', subPatterns: ['Vertical Pull'] },
    `
Straight-Arm Pulldown | Cable | Lats > Triceps 0.25 | straight arm lat pulldown, rope pullover, πουλόβερ στην τροχαλία
  Hinge slightly forward and sweep the bar from eye level to the thighs with nearly straight arms.
Dumbbell Pullover | Dumbbell, Bench | Lats, Chest > Triceps 0.25 | pullover, pull over, πουλόβερ με αλτήρα
  Lower the dumbbell behind the head until the ribs want to lift, then draw it back over the chest.
Machine Pullover | Machine | Lats > Chest 0.25 | pullover machine, πουλόβερ σε μηχάνημα
  Press the elbows into the pads and bring them down in front of the body.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Compound', pattern: 'Pull', subPatterns: ['Horizontal Pull'] },
    `
Barbell Row | Barbell | Upper Back, Lats > Biceps, Rear Delts, Lower Back 0.25 | row, rows, bent over row, bb row, κωπηλατική, κωπηλατική με μπάρα
  Hinge until the trunk is near level, pull the bar to the lower ribs and lower it without standing up.
Dumbbell Row | Dumbbell, Bench | Lats, Upper Back > Biceps, Rear Delts | single arm dumbbell row, one arm row, κωπηλατική με αλτήρα | single-arm
  Support one hand on the bench and pull the dumbbell towards the hip, not to the armpit.
Seated Cable Row | Cable | Upper Back, Lats > Biceps, Rear Delts | cable row, seated row, low row, κωπηλατική στην τροχαλία, καθιστή κωπηλατική, upper back
  Sit tall, pull the handle to the navel, squeeze the shoulder blades and reach forward again.
Chest-Supported Row | Dumbbell, Bench | Upper Back, Lats > Rear Delts, Biceps | incline dumbbell row, chest supported dumbbell row, κωπηλατική σε επικλινή πάγκο
  Lie with the chest on an incline bench and row without lifting it from the pad.
Machine Row | Machine | Upper Back, Lats > Biceps, Rear Delts | seated machine row, row machine, κωπηλατική σε μηχάνημα
  Keep the chest on the pad, pull the elbows back and pause for a moment.
T-Bar Row | Landmine | Upper Back, Lats > Biceps, Rear Delts, Lower Back 0.25 | tbar row, landmine row, κωπηλατική με μπάρα Τ
  Straddle the bar, hinge with a flat back and pull the handle to the lower chest.
Single-Arm Landmine Row | Landmine | Lats, Upper Back > Rear Delts, Biceps | one arm landmine row, μονόχειρη κωπηλατική landmine | single-arm
  Stand beside the end of the bar, grip it overhand and row with the elbow out.
Dead-Stop Barbell Row | Barbell | Upper Back, Lats > Biceps, Rear Delts | pendlay row, κωπηλατική από το πάτωμα
  Pull each repetition from the floor with a level back and let the bar come to rest.
Seal Row | Barbell, Bench | Upper Back, Lats > Rear Delts, Biceps | prone bench row, κωπηλατική μπρούμυτα σε πάγκο
  Lie face down on a raised bench and pull the bar to it without using the legs.
Inverted Row | Smith Machine, Bodyweight | Upper Back, Lats > Biceps, Rear Delts | bodyweight row, australian pull up, ανάστροφη κωπηλατική
  Hang under a fixed bar with a straight body and pull the chest to it. Walk the feet forward to make it harder.
Suspension Row | Suspension Trainer | Upper Back, Lats > Biceps, Rear Delts | trx row, κωπηλατική σε ιμάντες
  Lean back with a straight body, pull the handles to the ribs and lower with control.
Ring Row | Rings | Upper Back, Lats > Biceps, Rear Delts | rings row, κωπηλατική σε κρίκους
  Turn the palms from facing down to facing in while pulling the rings to the ribs.
Kettlebell Row | Kettlebell | Lats, Upper Back > Biceps, Rear Delts | kb row, κωπηλατική με kettlebell | single-arm
  Hinge in a split stance and pull the bell to the hip.
Alternating Kettlebell Row | Kettlebell | Upper Back, Lats > Biceps, Obliques | gorilla row, εναλλάξ κωπηλατική με kettlebell | single-arm
  Stand over two bells, push one into the floor while the other arm rows.
Band Row | Resistance Band | Upper Back, Lats > Biceps, Rear Delts | resistance band row, κωπηλατική με λάστιχο
  Fix the band at chest height and pull the elbows back beside the ribs.
Smith Machine Row | Smith Machine | Upper Back, Lats > Biceps, Rear Delts | smith bent over row, κωπηλατική στο smith
  Hinge forward and pull the guided bar to the lower ribs.
Renegade Row | Dumbbell | Lats, Abs > Biceps, Obliques, Triceps 0.25 | plank row, κωπηλατική σε σανίδα | single-arm
  Hold a plank on two dumbbells, feet wide, and row one at a time without turning the hips.
`,
  ),
  family(
    {
      type: 'Strength',
      mechanics: 'Isolation',
      pattern: 'Pull',
      subPatterns: ['Horizontal Pull', 'Shoulder External Rotation'],
    },
    `
Face Pull | Cable | Rear Delts, Upper Back > Traps 0.25 | rope face pull, face pulls, έλξεις προσώπου, τροχαλία στο πρόσωπο
  Pull the rope towards the forehead and finish with the thumbs pointing back.
Rear Delt Fly | Dumbbell | Rear Delts > Upper Back | reverse fly, bent over lateral raise, rear delt raise, οπίσθιες άρσεις, ανάστροφα ανοίγματα, οπίσθιοι ώμοι
  Hinge forward and open the arms to the sides without drawing the shoulder blades together hard.
Reverse Pec Deck | Machine | Rear Delts > Upper Back | rear delt machine, machine reverse fly, ανάστροφη πεταλούδα
  Face the pad, arms level with the shoulders, and sweep the handles back in a wide arc.
Cable Rear Delt Fly | Cable | Rear Delts > Upper Back | cable reverse fly, οπίσθιοι δελτοειδείς στην τροχαλία
  Cross the cables, hold them without handles and open the arms level with the shoulders.
Band Pull-Apart | Resistance Band | Rear Delts, Upper Back | band pull aparts, ανοίγματα πλάτης με λάστιχο
  Hold the band at shoulder height with straight arms and pull it apart until it touches the chest.
Band Face Pull | Resistance Band | Rear Delts, Upper Back | banded face pull, έλξεις προσώπου με λάστιχο
  Fix the band at head height, pull to the forehead and turn the fists back.
Incline Y Raise | Dumbbell, Bench | Traps, Rear Delts > Upper Back | y raise, prone y raise, άρσεις Υ
  Lie with the chest on an incline bench and raise light dumbbells in line with the ears, thumbs up.
Cable External Rotation | Cable | Rear Delts | shoulder external rotation, rotator cuff cable, έξω στροφή ώμου στην τροχαλία | single-arm
  Keep the elbow at the side, bent at a right angle, and turn the forearm out.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Compound', pattern: 'Pull', subPatterns: ['Shoulder Abduction'] },
    `
Upright Row | Barbell | Side Delts, Traps > Biceps 0.25 | barbell upright row, wide grip upright row, όρθια κωπηλατική
  Hold the bar wider than the shoulders and lift the elbows no higher than the shoulders.
Cable Upright Row | Cable | Side Delts, Traps > Biceps 0.25 | rope upright row, όρθια κωπηλατική στην τροχαλία
  Draw the rope up along the body, elbows leading, and stop at chest height.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', pattern: 'Pull' },
    `
Barbell Shrug | Barbell | Traps > Forearms 0.25 | shrug, shrugs, ανασηκώσεις ώμων, τραπεζοειδείς με μπάρα, traps
  Lift the shoulders straight up towards the ears, pause, lower fully.
Dumbbell Shrug | Dumbbell | Traps > Forearms 0.25 | db shrugs, ανασηκώσεις ώμων με αλτήρες
  Let the dumbbells hang at the sides and shrug without rolling the shoulders.
Trap Bar Shrug | Trap Bar | Traps > Forearms 0.25 | hex bar shrug, ανασηκώσεις ώμων με εξάγωνη μπάρα
  Stand in the middle of the bar and shrug with straight arms.
Cable Shrug | Cable | Traps | low pulley shrug, ανασηκώσεις ώμων στην τροχαλία
  Face the low pulley and lift the shoulders up and slightly back.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', pattern: 'Pull', subPatterns: ['Elbow Flexion'] },
    `
Dumbbell Curl | Dumbbell | Biceps > Forearms 0.25 | curl, curls, biceps curl, bicep curl, dumbbell biceps curl, κάμψεις δικεφάλων, δικέφαλα, δικέφαλα με αλτήρες, δικέφαλοι
  Turn the palms up while curling and keep the elbows beside the ribs.
Barbell Curl | Barbell | Biceps > Forearms 0.25 | bb curl, standing barbell curl, δικέφαλα με μπάρα
  Curl the bar without leaning back and lower it until the arms are straight.
EZ-Bar Curl | EZ Bar | Biceps > Forearms 0.25 | ez curl, curl bar curl, δικέφαλα με στραβόμπαρα
  Hold the angled part of the bar and curl with still upper arms.
Hammer Curl | Dumbbell | Biceps, Forearms | hammer curls, neutral grip curl, σφυριά, κάμψεις σφυρί
  Keep the thumbs up through the whole movement.
Incline Dumbbell Curl | Dumbbell, Bench | Biceps | incline curl, επικλινή δικέφαλα
  Lie back on an incline bench, let the arms hang behind the body and curl without moving the elbows forward.
Preacher Curl | EZ Bar, Bench | Biceps | scott curl, preacher bench curl, δικέφαλα στον πάγκο scott
  Rest the upper arms on the pad, lower until the elbows are nearly straight, curl up without lifting them.
Machine Preacher Curl | Machine | Biceps | biceps machine, machine curl, μηχάνημα δικεφάλων
  Set the seat so that the elbows line up with the machine's hinge.
Cable Curl | Cable | Biceps > Forearms 0.25 | cable biceps curl, rope curl, δικέφαλα στην τροχαλία
  Step back until the cable pulls also at the bottom and curl to the shoulders.
Concentration Curl | Dumbbell, Bench | Biceps | seated concentration curl, δικέφαλα συγκέντρωσης | single-arm
  Sit, brace the elbow against the inner thigh and curl slowly.
Spider Curl | Dumbbell, Bench | Biceps | prone incline curl, δικέφαλα μπρούμυτα σε πάγκο
  Lie with the chest on an incline bench and curl with the arms hanging straight down.
Band Curl | Resistance Band | Biceps | banded biceps curl, δικέφαλα με λάστιχο
  Stand on the band and curl against the growing pull.
Reverse Curl | EZ Bar | Forearms, Biceps | overhand curl, ανάστροφες κάμψεις δικεφάλων
  Hold the bar with the palms down and curl without bending the wrists.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation' },
    `
Wrist Curl | Barbell, Bench | Forearms | barbell wrist curl, κάμψεις καρπών, forearms
  Rest the forearms on the bench, let the bar roll to the fingers and curl the wrists.
Reverse Wrist Curl | Dumbbell, Bench | Forearms | wrist extension, εκτάσεις καρπών
  Palms down, lift the backs of the hands towards you.
Plate Pinch | Weight Plate | Forearms | pinch grip hold, κράτημα δίσκου
  Hold two plates together, smooth sides out, between thumb and fingers.
Dead Hang | Pull Up Bar | Forearms > Lats 0.25 | bar hang, passive hang, κρέμασμα στο μονόζυγο
  Hang with straight arms, relax the neck and breathe.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation' },
    `
Neck Flexion | Weight Plate, Bench | Neck | lying neck curl, plate neck curl, κάμψεις αυχένα
  Lie on your back with the head over the edge and a light plate on a towel on the forehead. Nod the chin to the chest.
Neck Extension | Weight Plate, Bench | Neck > Traps 0.25 | plate neck extension, εκτάσεις αυχένα
  Lie face down with a light plate on the back of the head and raise it until the neck is long.
Band Neck Flexion | Resistance Band | Neck | banded neck work, κάμψεις αυχένα με λάστιχο
  Loop a light band around the forehead and resist it through a small, slow range.
`,
  ),
]
