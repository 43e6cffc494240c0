/*
 * Lists trunk exercises and loaded carries in the same two-line text form as the conditioning
 * exercises, and passes them to `family` group by group. The groups follow what the trunk has to
 * do: resist extension, rotation or side bending, or else flex, rotate or extend. What an exercise
 * trains in that sense is set by its group alone, so the right block matters as much as the right
 * row. The work is done when the module is loaded, and the export is the finished result.
 */
import { family } from './family'

/**
 * The first six groups share type, mechanics and pattern and differ in the sub-pattern. The
 * carries at the end break this: they are Strength, Compound and Carry, yet share
 * Anti-Lateral-Flexion with the side planks, so a sub-pattern by itself does not tell the type.
 * Side Plank shows a row with a tag: Obliques before the `>`, Abductors and Abs after it, and
 * "unilateral" in the last field. That field follows the other names, so a tag needs its own `|`
 * or it would read as one more name. The text sits in backticks, which lets "Farmer's Carry" keep
 * its apostrophe unescaped.
 */
export const CORE_EXERCISES = [
  family(
    { type: 'Core', mechanics: 'Isolation', pattern: 'Core', subPatterns: ['Anti-Extension'] },
    `
Plank | Bodyweight | Abs > Obliques | front plank, forearm plank, planks, σανίδα, πλανκ, core
  Elbows under the shoulders, ribs down, squeeze the glutes and breathe behind the brace.
Dead Bug | Bodyweight | Abs > Hip Flexors 0.25 | deadbug, dead bugs, νεκρό έντομο, core
  Press the lower back into the floor and lower the opposite arm and leg while breathing out.
Ab Wheel Rollout | Ab Wheel | Abs > Lats, Obliques | ab rollout, wheel rollout, τροχός κοιλιακών
  Tuck the hips under, roll out as far as the back stays flat and pull back with the abs.
High Plank | Bodyweight | Abs > Front Delts 0.25, Obliques | straight arm plank, ψηλή σανίδα
  Hands under the shoulders, push the floor away and keep one line from head to heels.
Body Saw | Sliders | Abs > Obliques, Lats 0.25 | slider plank saw, σανίδα πριόνι
  From a forearm plank slide the body a few centimetres back and forth.
Stability Ball Rollout | Stability Ball | Abs > Lats 0.25 | swiss ball rollout, fitball rollout, κύλιση με μπάλα
  Kneel with the forearms on the ball and roll forward without letting the hips sag.
Suspension Fallout | Suspension Trainer | Abs > Lats | trx fallout, κύλιση κοιλιακών σε ιμάντες
  Lean forward with long arms and a straight body, then pull the hands down to return.
Hollow Hold | Bodyweight | Abs > Hip Flexors | hollow body hold, κράτημα μπανάνας
  Lower back on the floor, arms and legs long and low, chin tucked.
Stir the Pot | Stability Ball | Abs, Obliques | stability ball plank circles, κύκλοι σανίδας σε μπάλα
  Forearms on the ball, draw small circles with the elbows while the hips stay still.
`,
  ),
  family(
    { type: 'Core', mechanics: 'Isolation', pattern: 'Core', subPatterns: ['Anti-Rotation'] },
    `
Pallof Press | Cable | Obliques, Abs | anti rotation press, cable pallof press, πιέσεις pallof, core | unilateral
  Stand sideways to the pulley, press the handle straight out and do not let it turn you.
Band Pallof Press | Resistance Band | Obliques, Abs | banded anti rotation press, pallof με λάστιχο | unilateral
  Fix the band at chest height and press it away for slow counts.
Bird Dog | Bodyweight | Lower Back, Abs > Glutes | birddog, bird dogs, σκύλος πουλί | unilateral
  Reach the opposite arm and leg long without shifting the hips.
Plank Shoulder Tap | Bodyweight | Abs, Obliques > Front Delts 0.25 | shoulder taps, αγγίγματα ώμων σε σανίδα
  Feet wide, touch one shoulder at a time and keep the hips level.
Plank Drag | Sandbag | Abs, Obliques > Lats | sandbag drag, σύρσιμο σάκου σε σανίδα
  From a high plank pull the bag from one side to the other with the far hand.
Bear Hold | Bodyweight | Abs > Quads 0.25 | bear plank, θέση αρκούδας
  On hands and toes, hover the knees just above the floor with a flat back.
`,
  ),
  family(
    { type: 'Core', mechanics: 'Isolation', pattern: 'Core', subPatterns: ['Anti-Lateral-Flexion'] },
    `
Side Plank | Bodyweight | Obliques > Abductors, Abs | lateral plank, side planks, πλάγια σανίδα | unilateral
  Elbow under the shoulder, hips forward, and lift until the body is straight.
Side Plank Hip Lift | Bodyweight | Obliques > Abductors | side plank dips, πλάγια σανίδα με άρση λεκάνης | unilateral
  Lower the hip to just above the floor and lift it past the straight line.
Side Bend | Dumbbell | Obliques | dumbbell side bend, πλάγιες κάμψεις κορμού | unilateral
  Hold one dumbbell, bend to its side and straighten up with the other side.
Kneeling Side Plank | Bodyweight | Obliques > Abductors | short side plank, πλάγια σανίδα στα γόνατα | unilateral
  Knees bent behind you, lift the hips and keep the upper shoulder stacked.
`,
  ),
  family(
    { type: 'Core', mechanics: 'Isolation', pattern: 'Core', subPatterns: ['Core Flexion'] },
    `
Crunch | Bodyweight | Abs | crunches, abs crunch, κοιλιακοί, ροκανίσματα
  Curl the ribs towards the hips; the lower back stays on the floor.
Cable Crunch | Cable | Abs | kneeling cable crunch, rope crunch, κοιλιακοί στην τροχαλία
  Hold the rope beside the head and round the spine instead of bending at the hips.
Hanging Leg Raise | Pull Up Bar | Abs, Hip Flexors > Forearms 0.25 | leg raise, toes to bar, άρσεις ποδιών στο μονόζυγο
  Hang still, tilt the pelvis up and raise the legs without swinging.
Hanging Knee Raise | Pull Up Bar | Abs, Hip Flexors | knee raise, άρσεις γονάτων στο μονόζυγο
  Bring the knees to the chest and roll the hips up at the end.
Reverse Crunch | Bodyweight, Bench | Abs > Hip Flexors 0.25 | reverse crunches, ανάποδοι κοιλιακοί
  Hold on behind the head, curl the hips off the bench and lower them slowly.
Sit-Up | Bodyweight | Abs, Hip Flexors | sit ups, situps, κοιλιακοί με ανασήκωμα
  Roll up bone by bone and lower in the same way.
Machine Crunch | Machine | Abs | ab machine, abdominal crunch machine, μηχάνημα κοιλιακών
  Bring the ribs to the hips, not the head to the knees.
Stability Ball Crunch | Stability Ball | Abs | swiss ball crunch, fitball crunch, κοιλιακοί σε μπάλα
  Let the back arch over the ball, then curl the ribs in.
Lying Leg Raise | Bodyweight | Abs, Hip Flexors | floor leg raise, leg raises, άρσεις ποδιών στο πάτωμα
  Lower the legs only as far as the back stays on the floor.
V-Up | Bodyweight | Abs, Hip Flexors | v ups, jackknife, κοιλιακοί V
  Lift the legs and trunk together and touch the toes at the top.
L-Sit | Parallette Bars | Abs, Hip Flexors > Triceps, Quads 0.25 | l sit hold, parallette l sit, κράτημα L
  Press the shoulders down, lock the elbows and hold the legs level.
`,
  ),
  family(
    { type: 'Core', mechanics: 'Isolation', pattern: 'Core', subPatterns: ['Core Rotation'] },
    `
Russian Twist | Medicine Ball | Obliques, Abs | seated twist, russian twists, ρωσικές στροφές
  Lean back with a long spine and turn the chest, not only the arms.
Cable Woodchop | Cable | Obliques > Abs | wood chop, woodchopper, high to low chop, ξυλοκόπος | rotation
  Turn from the hips and ribs and pull the handle across the body in a line.
Low-to-High Woodchop | Cable | Obliques > Front Delts 0.25 | reverse woodchop, cable lift, ανάστροφος ξυλοκόπος | rotation
  Start beside the knee and finish above the opposite shoulder.
Bicycle Crunch | Bodyweight | Obliques, Abs > Hip Flexors 0.25 | bicycle crunches, ποδήλατο κοιλιακών, ποδηλατάκι
  Turn one shoulder towards the opposite knee while the other leg reaches long.
Landmine Rotation | Landmine | Obliques > Abs, Front Delts 0.25 | landmine twist, στροφές landmine | rotation
  Swing the end of the bar from hip to hip with long arms and turning feet.
Windshield Wiper | Bodyweight | Obliques, Abs | floor wipers, υαλοκαθαριστήρες
  Lie with the arms out and lower the legs from side to side without lifting the shoulders.
`,
  ),
  family(
    { type: 'Core', mechanics: 'Isolation', pattern: 'Core', subPatterns: ['Core Extension'] },
    `
Superman | Bodyweight | Lower Back > Glutes | superman hold, supermans, σούπερμαν
  Lie face down and lift arms and legs a little while reaching long.
Stability Ball Back Extension | Stability Ball | Lower Back > Glutes | swiss ball back extension, ραχιαίοι σε μπάλα
  Hips on the ball, feet against the wall, and lengthen up to a straight line.
Machine Back Extension | Machine | Lower Back | seated back extension, μηχάνημα ραχιαίων
  Push the pad back with a long spine and stop when upright.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Compound', pattern: 'Carry', subPatterns: ['Anti-Lateral-Flexion'] },
    `
Farmer's Carry | Dumbbell | Forearms, Traps > Abs, Obliques | farmers walk, farmer carry, loaded carry, carry, carries, βάδισμα του αγρότη
  Stand tall between the weights and walk with short, quick steps.
Suitcase Carry | Kettlebell | Obliques, Forearms > Traps | one sided carry, μεταφορά βαλίτσας | single-arm
  Carry one bell and walk as if there were one in the other hand too.
Trap Bar Carry | Trap Bar | Forearms, Traps > Abs, Glutes 0.25 | hex bar carry, μεταφορά με εξάγωνη μπάρα
  Lift the bar as in a deadlift and walk without letting it swing.
Overhead Carry | Kettlebell | Side Delts, Traps > Abs, Obliques | waiter walk, μεταφορά πάνω από το κεφάλι | single-arm
  Lock the arm beside the ear and walk with the ribs down.
Front Rack Carry | Kettlebell | Abs, Upper Back > Forearms 0.25 | rack carry, μεταφορά στο στήθος
  Rest the bells on the chest, elbows in, and walk tall.
Sandbag Carry | Sandbag | Upper Back, Abs > Biceps, Glutes 0.25 | bear hug carry, μεταφορά σάκου
  Hug the bag tightly, breathe in short breaths and keep moving.
Plate Overhead Walk | Weight Plate | Side Delts, Traps > Abs | overhead plate carry, βάδισμα με δίσκο ψηλά
  Press the plate up and push into it with every step.
`,
  ),
]
