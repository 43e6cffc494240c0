/*
 * Holds the lower-body strength exercises as text tables and turns them into seed records through
 * `family`. Each call runs when the module is first imported, so a row without a name or
 * instructions throws at that moment and not during seeding. What is passed as the first argument
 * applies to every row of its table, while the optional last cell is added to the secondary
 * patterns of one row: Bulgarian Split Squat ends up with Knee Extension, Hip Extension and
 * single-leg. A muscle's share is given only where it differs from the usual one.
 */
import { family } from './family'

/**
 * One array per family, not a flat list, so a reader has to flatten it to reach the exercises. Row
 * order matters: swaps are the first three others in the same table that share a primary muscle,
 * so Front Squat gets back-squat, goblet-squat and leg-press. That is also why hip thrusts stand
 * apart from deadlifts although both tables have the same settings; merged, Hip Thrust would
 * suggest deadlifts. One share fills in the whole allocation: Back Squat yields Quads 1, Glutes 1,
 * Adductors 0.5 and Lower Back 0.25, while Hack Squat, without a number, yields null.
 */
export const LEG_EXERCISES = [
  family(
    { type: 'Strength', mechanics: 'Compound', pattern: 'Squat', subPatterns: ['Knee Extension', 'Hip Extension'] },
    `
Back Squat | Barbell | Quads, Glutes > Adductors, Lower Back 0.25 | squat, squats, barbell squat, bb squat, high bar squat, κάθισμα, καθίσματα, καθίσματα με μπάρα, βαθύ κάθισμα, βαθιά καθίσματα
  Brace, sit down between the hips with the whole foot on the floor and drive up with the chest and hips together.
Goblet Squat | Dumbbell | Quads, Glutes > Adductors, Abs 0.25 | dumbbell goblet squat, dumbbell squat, κάθισμα goblet, καθίσματα με αλτήρα
  Hold the dumbbell against the chest, elbows inside the knees at the bottom.
Front Squat | Barbell | Quads > Glutes, Upper Back 0.25, Abs 0.25 | barbell front squat, μπροστινό κάθισμα, μπροστινά καθίσματα
  Rest the bar on the front of the shoulders, elbows high, and stay upright all the way down.
Leg Press | Machine | Quads, Glutes > Adductors, Hamstrings 0.25 | 45 degree leg press, machine leg press, πρέσα ποδιών, πρέσα, πόδια
  Lower the sled until the hips want to roll off the pad, then press without locking the knees hard.
Hack Squat | Machine | Quads > Glutes | hack squat machine, hack κάθισμα
  Back flat on the pad, feet in the middle of the plate, and sink until the thighs pass level.
Smith Machine Squat | Smith Machine | Quads, Glutes > Adductors | smith squat, καθίσματα στο smith
  Place the feet slightly in front of the bar and keep the back upright.
Box Squat | Barbell, Plyo Box | Glutes, Quads > Hamstrings, Lower Back 0.25 | barbell box squat, κάθισμα σε κουτί
  Sit back onto the box without dropping, stay braced and stand up without rocking.
Paused Squat | Barbell | Quads, Glutes > Adductors, Lower Back 0.25 | pause squat, κάθισμα με παύση
  Hold the bottom position for two seconds without relaxing.
Heel-Elevated Squat | Dumbbell, Slant Board | Quads > Glutes | slant board squat, cyclist squat, κάθισμα με ανυψωμένες φτέρνες
  With the heels high let the knees travel forward and keep the trunk tall.
Bodyweight Squat | Bodyweight | Quads, Glutes | air squat, air squats, καθίσματα χωρίς βάρος
  Reach the arms forward as you sit down and stand up tall.
Kettlebell Front Squat | Kettlebell | Quads, Glutes > Abs, Upper Back 0.25 | double kettlebell squat, καθίσματα με kettlebell
  Rack one or two bells at the chest and squat without letting the elbows drop.
Overhead Squat | Barbell | Quads, Glutes > Upper Back, Side Delts, Abs | barbell overhead squat, κάθισμα με μπάρα πάνω από το κεφάλι
  Keep the bar over the middle of the foot and press it up actively all the time.
Landmine Squat | Landmine | Quads, Glutes > Abs 0.25 | landmine goblet squat, κάθισμα landmine
  Hold the end of the bar at the chest and lean into it slightly while squatting.
Sandbag Squat | Sandbag | Quads, Glutes > Upper Back, Abs | bear hug squat, κάθισμα με σάκο
  Hug the bag high on the chest and squat to a comfortable depth.
Belt Squat | Machine | Quads, Glutes > Adductors | hip belt squat, κάθισμα με ζώνη
  Let the belt carry the weight and squat with an upright trunk.
Wall Sit | Bodyweight | Quads | wall squat hold, κάθισμα στον τοίχο
  Back against the wall, thighs level, and hold while breathing evenly.
Stability Ball Wall Squat | Stability Ball, Dumbbell | Quads, Glutes | swiss ball squat, fitball squat, κάθισμα με μπάλα στον τοίχο
  Hold the ball between lower back and wall and roll it as you squat.
Single-Leg Squat | Bodyweight | Quads, Glutes > Adductors, Hip Flexors 0.25 | pistol squat, one leg squat, μονοποδικό κάθισμα | single-leg
  Sit down on one leg with the other held in front; use a box while learning it.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Compound', pattern: 'Lunge', subPatterns: ['Knee Extension', 'Hip Extension'] },
    `
Bulgarian Split Squat | Dumbbell, Bench | Quads, Glutes > Adductors, Hamstrings 0.25 | bss, rear foot elevated split squat, rfess, βουλγαρικό κάθισμα, βουλγαρικά καθίσματα, βουλγάρικες προβολές | single-leg
  Rear foot on the bench, drop straight down and push up through the whole front foot.
Walking Lunge | Dumbbell | Quads, Glutes > Hamstrings, Adductors | lunge, lunges, dumbbell walking lunges, προβολές, περπατητές προβολές | single-leg
  Step long enough that the front shin stays nearly upright and bring the rear leg straight through.
Reverse Lunge | Dumbbell | Glutes, Quads > Hamstrings | dumbbell reverse lunge, step back lunge, προβολές προς τα πίσω | single-leg
  Step back softly, lower the rear knee under the hip and return by pushing through the front heel.
Forward Lunge | Dumbbell | Quads, Glutes > Hamstrings | dumbbell lunge, front lunge, προβολές μπροστά | single-leg
  Step forward, lower until both knees are bent at right angles and push back to the start.
Split Squat | Dumbbell | Quads, Glutes > Adductors | static lunge, stationary lunge, στατικές προβολές | single-leg
  Stay in a long split stance and move straight up and down.
Barbell Reverse Lunge | Barbell | Glutes, Quads > Hamstrings, Lower Back 0.25 | bb reverse lunge, προβολές πίσω με μπάρα | single-leg
  Brace before each step and keep the bar level.
Barbell Split Squat | Barbell | Quads, Glutes > Adductors | bb split squat, στατικές προβολές με μπάρα | single-leg
  Take the stance first, then lower the rear knee towards the floor.
Smith Machine Split Squat | Smith Machine | Quads, Glutes > Adductors | smith lunge, προβολές στο smith | single-leg
  Let the bar guide the path and put most of the weight on the front foot.
Step-Up | Dumbbell, Plyo Box | Quads, Glutes > Hamstrings | step ups, dumbbell step up, box step up, ανεβάσματα σε κουτί, ανεβάσματα | single-leg
  Put the whole foot on the box and stand up without pushing off from the floor.
Lateral Step-Up | Bodyweight, Plyo Box | Quads, Glutes > Abductors | side step up, πλάγια ανεβάσματα | single-leg
  Stand beside the box, step up sideways and lower the free foot slowly.
Front-Foot-Elevated Split Squat | Dumbbell, Weight Plate | Quads, Glutes > Adductors | ffe split squat, deficit split squat, προβολές με μπροστινό πόδι ψηλά | single-leg
  The raised front foot lets the hip sink deeper; keep the heel down.
Lateral Lunge | Kettlebell | Quads, Glutes > Adductors | side lunge, πλάγιες προβολές | single-leg
  Step out, sit back over one leg and keep the other one straight.
Cossack Squat | Bodyweight | Adductors, Quads > Glutes | cossack lunge, κοζάκικο κάθισμα | single-leg
  Shift from side to side in a wide stance and let the toes of the straight leg point up.
Curtsy Lunge | Dumbbell | Glutes > Quads, Abductors | curtsy lunges, προβολές υπόκλισης | single-leg
  Step back and across behind the standing leg with the hips facing forward.
Slider Reverse Lunge | Sliders | Glutes, Quads > Hamstrings | sliding lunge, προβολές με δίσκους ολίσθησης | single-leg
  Slide the rear foot back and draw it in again without putting weight on it.
Suspension Lunge | Suspension Trainer | Quads, Glutes > Adductors | trx lunge, προβολές σε ιμάντες | single-leg
  Hang the rear foot in the strap and lower the knee towards the floor.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Compound', pattern: 'Hinge', subPatterns: ['Hip Extension'] },
    `
Deadlift | Barbell | Glutes, Hamstrings, Lower Back > Quads, Upper Back 0.25, Traps 0.25, Forearms 0.25 | deadlifts, conventional deadlift, barbell deadlift, άρσεις θανάτου, άρση θανάτου, νεκρή άρση
  Bar over the middle of the foot, lats tight. Push the floor away and finish by standing tall, not by leaning back.
Romanian Deadlift | Barbell | Hamstrings, Glutes > Lower Back | rdl, barbell rdl, ρουμανικές άρσεις θανάτου, ρουμάνικη άρση
  Push the hips back with soft knees, keep the bar on the thighs and stop when the hamstrings are fully stretched.
Dumbbell Romanian Deadlift | Dumbbell | Hamstrings, Glutes > Lower Back | dumbbell rdl, db deadlift, ρουμανικές άρσεις με αλτήρες
  Let the dumbbells slide down the front of the legs while the hips travel back.
Trap Bar Deadlift | Trap Bar | Quads, Glutes > Hamstrings, Lower Back, Traps 0.25 | hex bar deadlift, άρσεις θανάτου με εξάγωνη μπάρα, trap bar, hex bar
  Stand in the middle, sit a little lower than in a deadlift and push through the floor.
Sumo Deadlift | Barbell | Glutes, Adductors > Hamstrings, Quads, Lower Back | wide stance deadlift, άρσεις θανάτου σούμο
  Wide stance, knees over the toes, arms inside the legs, chest tall.
Stiff-Leg Deadlift | Barbell | Hamstrings > Glutes, Lower Back | straight leg deadlift, sldl, άρσεις με τεντωμένα πόδια
  Start each repetition from the floor with nearly straight knees and a flat back.
Single-Leg Romanian Deadlift | Dumbbell | Hamstrings, Glutes > Abductors | single leg rdl, one leg deadlift, μονοποδικές άρσεις θανάτου, sl rdl | single-leg
  Reach the free heel back and keep both hip bones facing the floor.
B-Stance Romanian Deadlift | Dumbbell | Hamstrings, Glutes > Lower Back 0.25 | b stance rdl, kickstand rdl, ρουμανικές άρσεις με στήριξη | single-leg
  The rear toes only steady you; the front leg does the work.
Kettlebell Deadlift | Kettlebell | Glutes, Hamstrings > Lower Back, Quads | kb deadlift, άρσεις θανάτου με kettlebell
  Bell between the heels, hips back, and stand up by squeezing the glutes.
Deficit Deadlift | Barbell, Weight Plate | Glutes, Hamstrings, Lower Back > Quads | deadlift from deficit, άρσεις θανάτου από ύψος
  Stand on a low plate and keep the back as flat as in a normal deadlift.
Rack Pull | Barbell | Lower Back, Glutes > Traps, Upper Back, Hamstrings | block pull, partial deadlift, μερικές άρσεις θανάτου
  Pull from knee height and lock the hips without leaning back.
Good Morning | Barbell | Hamstrings, Lower Back > Glutes | good mornings, barbell good morning, καλημέρες
  Bar on the upper back, push the hips back until the trunk is nearly level.
Back Extension | Machine, Bodyweight | Lower Back, Glutes > Hamstrings | hyperextension, 45 degree back extension, ραχιαίοι, εκτάσεις ραχιαίων, lower back
  Set the pad below the hips, lower with a long back and rise until the body is one line.
Cable Pull-Through | Cable | Glutes, Hamstrings > Lower Back 0.25 | pull through, έλξη τροχαλίας ανάμεσα στα πόδια
  Face away from the low pulley, hinge and let the rope travel back between the legs, then stand tall.
Band Good Morning | Resistance Band | Hamstrings, Glutes > Lower Back | banded good morning, καλημέρες με λάστιχο
  Stand on the band, loop it over the upper back and hinge.
Sandbag Deadlift | Sandbag | Glutes, Hamstrings, Lower Back > Upper Back, Forearms | sandbag pick up, άρσεις θανάτου με σάκο
  Get the hands under the bag, keep it close and stand up.
Landmine Romanian Deadlift | Landmine | Hamstrings, Glutes > Lower Back | landmine rdl, ρουμανικές άρσεις landmine
  Hold the end of the bar in both hands and hinge away from it.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Compound', pattern: 'Hinge', subPatterns: ['Hip Extension'] },
    `
Hip Thrust | Barbell, Bench | Glutes > Hamstrings | barbell hip thrust, hip thrusts, bb hip thrust, ωθήσεις λεκάνης, hip thrust με μπάρα, γλουτοί
  Shoulder blades on the bench, chin tucked. Drive the hips up until the thighs and trunk are level, pause.
Glute Bridge | Bodyweight | Glutes > Hamstrings | bridge, glute bridges, γέφυρα, γέφυρα γλουτών
  Heels close to the hips, press them down and lift without arching the back.
Machine Hip Thrust | Machine | Glutes > Hamstrings | hip thrust machine, glute drive, μηχάνημα γλουτών
  Fasten the belt low on the hips and push up through the heels.
Dumbbell Hip Thrust | Dumbbell, Bench | Glutes > Hamstrings | db hip thrust, ωθήσεις λεκάνης με αλτήρα
  Rest the dumbbell across the hips and hold it there with both hands.
Single-Leg Hip Thrust | Bodyweight, Bench | Glutes > Hamstrings | one leg hip thrust, μονοποδικές ωθήσεις λεκάνης | single-leg
  Keep the free knee bent above the hip and the hips level.
Miniband Glute Bridge | Miniband | Glutes, Abductors | banded glute bridge, γέφυρα με μίνι λάστιχο
  Press the knees out against the band during the whole set.
Frog Pump | Bodyweight | Glutes > Adductors 0.25 | frog pumps, γέφυρα βατράχου
  Soles together, knees wide, and lift the hips in short, quick repetitions.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', pattern: 'Hinge', subPatterns: ['Hip Extension'] },
    `
Cable Kickback | Cable | Glutes > Hamstrings | glute kickback, cable glute kickback, κλωτσιές γλουτών στην τροχαλία | single-leg
  Hold on, hinge slightly and press the heel back without turning the hips.
Machine Glute Kickback | Machine | Glutes > Hamstrings | kickback machine, κλωτσιές γλουτών σε μηχάνημα | single-leg
  Push the plate back until the hip is straight, return slowly.
Donkey Kick | Bodyweight, Miniband | Glutes | quadruped hip extension, κλωτσιές γλουτών | single-leg
  On hands and knees press one sole towards the ceiling with a still back.
Kneeling Hip Extension | Resistance Band | Glutes | banded kneeling hip thrust, εκτάσεις ισχίου γονατιστός
  Kneel with the band across the hips and push them forward until the body is tall.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', subPatterns: ['Knee Extension'] },
    `
Leg Extension | Machine | Quads | leg extensions, knee extension, εκτάσεις τετρακεφάλων, εκτάσεις ποδιών, quad, τετρακέφαλοι, τετρακέφαλα
  Line the knees up with the hinge, straighten fully, pause and lower slowly.
Single-Leg Extension | Machine | Quads | one leg extension, μονοποδικές εκτάσεις τετρακεφάλων | single-leg
  Work one leg at a time through the same range.
Reverse Nordic | Bodyweight | Quads > Hip Flexors | reverse nordic curl, ανάστροφο nordic
  Kneel tall and lean back from the knees in one line, then pull yourself up.
Terminal Knee Extension | Resistance Band | Quads | tke, banded knee extension, τελική έκταση γόνατος | single-leg
  Loop the band behind the knee and straighten it against the pull.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', subPatterns: ['Knee Flexion'] },
    `
Lying Leg Curl | Machine | Hamstrings > Calves 0.25 | leg curl, hamstring curl, prone leg curl, κάμψεις μηριαίων, δικέφαλοι μηριαίοι, hamstring, ham curl, οπίσθιοι μηριαίοι
  Press the hips into the pad and bring the heels to the seat.
Seated Leg Curl | Machine | Hamstrings > Calves 0.25 | seated hamstring curl, καθιστές κάμψεις μηριαίων
  Fix the thighs under the pad, lean slightly forward and pull the heels under the seat.
Nordic Hamstring Curl | Bodyweight | Hamstrings > Glutes 0.25 | nordic curl, nordics, nordic μηριαίων, nordic
  Anchor the heels and lower the straight body as slowly as you can; push back up with the hands.
Stability Ball Leg Curl | Stability Ball | Hamstrings, Glutes | swiss ball hamstring curl, fitball leg curl, κάμψεις μηριαίων με μπάλα
  Heels on the ball, hips high, and draw the ball in without letting the hips drop.
Slider Leg Curl | Sliders | Hamstrings, Glutes | sliding hamstring curl, κάμψεις μηριαίων με δίσκους
  From a bridge slide the heels out slowly and pull them back in.
Cable Leg Curl | Cable | Hamstrings | standing cable leg curl, κάμψεις μηριαίων στην τροχαλία | single-leg
  Strap the ankle to the low pulley and bring the heel to the seat with a still thigh.
Suspension Leg Curl | Suspension Trainer | Hamstrings, Glutes | trx hamstring curl, κάμψεις μηριαίων σε ιμάντες
  Heels in the straps, hips up, and pull the heels towards the hips.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', subPatterns: ['Hip Abduction', 'Hip External Rotation'] },
    `
Hip Abduction Machine | Machine | Abductors, Glutes | abductor machine, seated hip abduction, μηχάνημα απαγωγών, απαγωγοί
  Press the knees apart, pause, and let them come together slowly.
Cable Hip Abduction | Cable | Abductors > Glutes | standing hip abduction, απαγωγές ισχίου στην τροχαλία | single-leg
  Stand tall and lift the outer leg to the side without leaning.
Lateral Band Walk | Miniband | Abductors, Glutes | monster walk, band side steps, πλάγια βήματα με λάστιχο
  Stay low and step sideways without letting the band go slack.
Clamshell | Miniband | Abductors, Glutes | clamshells, clams, αχιβάδα | single-leg
  Lie on the side with bent knees, feet together, and open the upper knee without rolling back.
Side-Lying Leg Raise | Bodyweight | Abductors | side lying hip abduction, πλάγιες άρσεις ποδιού | single-leg
  Keep the heel of the upper leg slightly higher than the toes.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', subPatterns: ['Hip Adduction', 'Hip Internal Rotation'] },
    `
Hip Adduction Machine | Machine | Adductors | adductor machine, seated hip adduction, μηχάνημα προσαγωγών, προσαγωγοί
  Squeeze the knees together and open them as far as is comfortable.
Cable Hip Adduction | Cable | Adductors | standing hip adduction, προσαγωγές ισχίου στην τροχαλία | single-leg
  Draw the leg nearest to the pulley across in front of the other.
Copenhagen Plank | Bench, Bodyweight | Adductors, Obliques | copenhagen side plank, πλάγια σανίδα προσαγωγών | unilateral
  Upper leg on the bench, lift the hips and hold a straight side plank.
Ball Squeeze | Medicine Ball | Adductors | adductor squeeze, σύσφιξη μπάλας
  Lie with bent knees and press the ball between them for five seconds at a time.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation' },
    `
Standing Calf Raise | Machine | Calves | calf raise, calf raises, calves, γάμπες, άρσεις γάμπας, γάμπες όρθιος, calf
  Let the heels sink below the step, pause, and rise onto the big toes.
Seated Calf Raise | Machine | Calves | seated calves, γάμπες καθιστός
  Pad above the knees, full stretch at the bottom, full lift at the top.
Leg Press Calf Raise | Machine | Calves | calf press, γάμπες στην πρέσα
  Balls of the feet on the edge of the plate, knees nearly straight, press with the ankles.
Single-Leg Calf Raise | Dumbbell, Weight Plate | Calves | one leg calf raise, dumbbell calf raise, μονοποδικές γάμπες | single-leg
  Stand with one foot on the plate's edge and use the other hand only for balance.
Smith Machine Calf Raise | Smith Machine, Weight Plate | Calves | smith calves, γάμπες στο smith
  Stand on plates under the bar and rise without bending the knees.
Tibialis Raise | Bodyweight | Calves | tib raise, shin raise, άρσεις κνήμης
  Lean the back against a wall, feet forward, and lift the toes towards the shins.
`,
  ),
  family(
    { type: 'Strength', mechanics: 'Isolation', subPatterns: ['Hip Flexion'] },
    `
Cable Knee Raise | Cable | Hip Flexors > Abs 0.25 | standing hip flexion, άρσεις γόνατος στην τροχαλία | single-leg
  Strap the foot to the low pulley, stand tall and drive the knee above the hip.
Band Psoas March | Miniband | Hip Flexors > Abs | miniband march, psoas march, βάδισμα με λάστιχο στα πόδια
  Lie on your back with the band around the feet and pull one knee in while the other leg presses away.
Seated Leg Lift | Bodyweight | Hip Flexors > Quads 0.25 | seated straight leg raise, άρσεις ποδιού καθιστός | single-leg
  Sit tall with one leg straight and lift it over a small object without leaning back.
`,
  ),
]
