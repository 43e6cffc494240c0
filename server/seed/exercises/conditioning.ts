/*
 * Lists cardio, conditioning, explosive and skill exercises as compact text, grouped by the traits
 * they share. A group hands `family` an object with those traits and a block of text with two
 * lines per exercise. The first line holds fields divided by `|`: name, equipment, muscles, other
 * names in English and Greek, and in some rows a closing tag such as "single-arm". The indented
 * second line is the coaching cue. Traits stand nowhere in the rows, so moving an exercise to
 * another group changes its type or pattern.
 */
import { family } from './family'

/**
 * Holds one element per `family` call, not a flat list of exercises. Kettlebell Clean shows a full
 * row: one piece of equipment, Glutes and Hamstrings before the `>`, Forearms and Traps after it,
 * two other names, then "single-arm". The `>` and the tag may be absent, as in Pogo Jump, and a
 * muscle may carry a number, as in "Triceps 0.25". Commas divide the values inside a field, so
 * Muscle-Up has two kinds of equipment. Other names need not be unique: "cardio" stands on four
 * exercises. Cardio and Skill give a type alone, while the explosive groups also set mechanics,
 * pattern and sub-patterns.
 */
export const CONDITIONING_EXERCISES = [
  family(
    { type: 'Cardio' },
    `
Treadmill Run | Treadmill | Quads, Calves > Hamstrings, Glutes | running, run, jog, jogging, treadmill, τρέξιμο, διάδρομος, cardio
  Keep the steps short and quick and the shoulders loose.
Outdoor Run | Bodyweight | Quads, Calves > Hamstrings, Glutes | road run, easy run, τρέξιμο έξω
  Run at a pace at which you can speak in sentences, unless the plan says otherwise.
Incline Treadmill Walk | Treadmill | Glutes, Calves > Hamstrings | incline walk, uphill walking, περπάτημα με κλίση
  Set a steep incline and walk without holding on to the rails.
Walking | Bodyweight | Calves > Glutes | walk, brisk walk, outdoor walk, περπάτημα, βάδισμα
  Walk briskly enough to breathe deeper, with swinging arms.
Stationary Bike Ride | Stationary Bike | Quads > Glutes, Calves | cycling, bike, indoor cycling, spinning, ποδήλατο, στατικό ποδήλατο, cardio
  Set the saddle so that the knee stays slightly bent at the bottom and keep an even cadence.
Air Bike Ride | Air Bike | Quads > Glutes, Triceps 0.25, Upper Back 0.25 | assault bike, fan bike, ποδήλατο αέρα
  Push and pull the handles in time with the legs.
Rowing | Rowing Machine | Upper Back, Quads > Lats, Glutes, Hamstrings | rower, row erg, rowing machine, κωπηλασία, κωπηλατική μηχανή, cardio
  Legs, then back, then arms; return in the opposite order and slower than the stroke.
Ski Erg | Ski Erg | Lats, Abs > Triceps | skierg, ski machine, σκι εργόμετρο
  Reach high, crunch the trunk and drive the hands past the hips.
Stair Climb | Stair Climber | Glutes, Quads > Calves | stairmaster, stairs, σκάλα, σκάλες
  Step with the whole foot and stand tall without leaning on the rails.
Elliptical | Elliptical | Quads > Glutes, Calves | cross trainer, elliptical trainer, ελλειπτικό, cardio
  Keep the heels down and use the handles actively.
Jump Rope | Jump Rope | Calves > Forearms 0.25, Quads 0.25 | skipping, rope skipping, skip rope, σχοινάκι
  Turn the rope from the wrists and jump just high enough to let it pass.
Swimming | Bodyweight | Lats, Upper Back > Front Delts, Triceps | swim, pool swim, κολύμπι, κολύμβηση
  Long strokes and a calm breath; rest at the wall as planned.
`,
  ),
  family(
    { type: 'Conditioning', pattern: 'MultiPattern' },
    `
Burpee | Bodyweight | Quads, Chest > Triceps, Abs, Front Delts | burpees, μπέρπις, hiit
  Hands down, jump back, chest to the floor, jump in, stand up and jump.
Sled Push | Sled | Quads, Glutes > Calves | prowler push, sled sprint, σπρώξιμο έλκηθρου, sled
  Arms long, body leaning in, and drive the floor back with full steps.
Sled Pull | Sled | Upper Back, Hamstrings > Biceps, Quads | sled drag, backward sled drag, τράβηγμα έλκηθρου
  Lean back against the straps and walk backwards with small, strong steps.
Battle Rope Waves | Battle Ropes | Front Delts, Forearms > Abs | battle ropes, rope waves, alternating waves, σχοινιά μάχης
  Half squat, loose shoulders, and send each wave all the way to the anchor.
Battle Rope Slams | Battle Ropes | Lats, Abs > Front Delts | double rope slam, χτυπήματα με σχοινιά μάχης
  Lift both ropes overhead and throw them down with the whole body.
Thruster | Barbell | Quads, Front Delts > Glutes, Triceps | barbell thruster, thrusters, dumbbell thruster, θράστερ
  Come out of a front squat so fast that the bar floats, and press it on.
Wall Ball Shot | Wall Ball | Quads, Front Delts > Glutes, Triceps | wall balls, wall ball throw, ρίψη μπάλας στον τοίχο
  Squat, stand up fast and throw the ball to the target; catch it on the way down.
Mountain Climber | Bodyweight | Abs, Hip Flexors > Front Delts 0.25 | mountain climbers, ορειβάτης
  From a high plank run the knees towards the chest with low hips.
Slider Mountain Climber | Sliders | Abs, Hip Flexors > Front Delts 0.25 | sliding mountain climbers, ορειβάτης με δίσκους
  Keep the feet on the sliders and draw the knees in without lifting the hips.
Bear Crawl | Bodyweight | Abs, Quads > Front Delts, Triceps | bear crawls, βάδισμα αρκούδας
  Knees just off the floor, move the opposite hand and foot together.
Jumping Jack | Bodyweight | Calves, Side Delts | jumping jacks, star jumps, ανοιγοκλεισίματα
  Jump the feet apart while the arms swing overhead and land softly.
High Knees | Bodyweight | Hip Flexors, Calves | running on the spot, ψηλά γόνατα
  Lift the knees to hip height with quick, light feet.
Dumbbell Complex | Dumbbell | Quads, Upper Back > Front Delts, Hamstrings | db complex, σύνθετο με αλτήρες
  Go through the planned movements without putting the dumbbells down.
Man Maker | Dumbbell | Upper Back, Quads, Front Delts > Chest, Triceps | manmakers, μπέρπι με κωπηλατική
  Push-up, row on each side, jump in, clean and press.
`,
  ),
  family(
    { type: 'Power/Explosive', mechanics: 'Compound', pattern: 'Hinge', subPatterns: ['Hip Extension'] },
    `
Kettlebell Swing | Kettlebell | Glutes, Hamstrings > Lower Back, Front Delts 0.25 | kb swing, kettlebell swings, russian swing, αιωρήσεις kettlebell, swing
  Hike the bell back like a pass, then snap the hips; the arms only hold on.
Power Clean | Barbell | Glutes, Traps, Quads > Hamstrings, Upper Back | barbell clean, cleans, επολέ, power επολέ, clean
  Keep the bar close, finish tall, and pull yourself under with fast elbows.
Hang Clean | Barbell | Glutes, Traps > Quads, Hamstrings | hang power clean, επολέ από αιώρηση
  Start above the knees, jump with the bar and catch it on the shoulders.
Power Snatch | Barbell | Glutes, Traps, Upper Back > Quads, Side Delts | barbell snatch, snatch, αρασέ
  Wide grip, long pull, and punch the bar up as you drop under it.
Kettlebell Clean | Kettlebell | Glutes, Hamstrings > Forearms, Traps | kb clean, επολέ με kettlebell | single-arm
  Guide the bell up along the body and let it roll softly into the rack.
Kettlebell Snatch | Kettlebell | Glutes, Hamstrings > Side Delts, Traps | kb snatch, αρασέ με kettlebell | single-arm
  Swing, lift the elbow high and punch through before the bell flips.
Dumbbell Snatch | Dumbbell | Glutes, Traps > Front Delts, Hamstrings | db snatch, single arm dumbbell snatch, αρασέ με αλτήρα | single-arm
  Pull the dumbbell up along the body in one movement and catch it with a long arm.
High Pull | Barbell | Traps, Glutes > Side Delts, Upper Back | clean high pull, ψηλή έλξη
  Extend fully, then let the elbows rise above the bar.
Broad Jump | Bodyweight | Glutes, Quads > Hamstrings, Calves | standing long jump, άλμα σε μήκος
  Swing the arms, jump forward and land quietly with bent knees.
`,
  ),
  family(
    { type: 'Power/Explosive', mechanics: 'Compound', pattern: 'Squat', subPatterns: ['Knee Extension'] },
    `
Box Jump | Plyo Box | Quads, Glutes > Calves | box jumps, plyo box jump, άλματα σε κουτί
  Land softly with the whole foot on the box, stand up, and step down.
Squat Jump | Bodyweight | Quads, Glutes > Calves | jump squat, jump squats, άλματα από κάθισμα
  Dip to a half squat, jump as high as you can and absorb the landing.
Depth Jump | Plyo Box | Quads, Calves > Glutes | drop jump, άλματα βάθους
  Step off a low box and jump up again the moment you touch the floor.
Trap Bar Jump | Trap Bar | Quads, Glutes > Calves, Traps 0.25 | loaded jump, hex bar jump, άλματα με εξάγωνη μπάρα
  Use a light bar, jump straight up and reset between the jumps.
Jumping Lunge | Bodyweight | Quads, Glutes > Calves, Hamstrings | split jump, jump lunges, προβολές με άλμα
  Switch the legs in the air and land in a long split stance.
Lateral Bound | Bodyweight | Glutes, Abductors > Quads, Calves | skater jump, skaters, πλάγια άλματα | single-leg
  Jump from one leg to the other and hold each landing for a moment.
Pogo Jump | Bodyweight | Calves | ankle hops, αναπηδήσεις
  Bounce from stiff ankles with nearly straight knees.
`,
  ),
  family(
    {
      type: 'Power/Explosive',
      mechanics: 'Compound',
      pattern: 'Push',
      subPatterns: ['Vertical Push', 'Horizontal Push'],
    },
    `
Push Press | Barbell | Front Delts, Quads > Triceps, Glutes | barbell push press, push press με μπάρα, ωθήσεις ώμων με φόρα
  Dip a little with an upright trunk and let the legs throw the bar off the shoulders.
Push Jerk | Barbell | Front Delts, Quads > Triceps, Glutes | jerk, split jerk, ζετέ
  Drive the bar up and drop under it with straight arms.
Medicine Ball Chest Pass | Medicine Ball | Chest, Triceps > Front Delts | med ball chest throw, πάσα στήθους με ιατρική μπάλα
  Throw the ball into the wall from the chest with the whole body behind it.
Plyometric Push-Up | Bodyweight | Chest, Triceps > Front Delts | clap push up, explosive push ups, εκρηκτικές κάμψεις
  Push so hard that the hands leave the floor and land with soft elbows.
`,
  ),
  family(
    { type: 'Power/Explosive', mechanics: 'Compound', pattern: 'Core', subPatterns: ['Core Rotation', 'Core Flexion'] },
    `
Medicine Ball Slam | Slam Ball | Lats, Abs > Front Delts 0.25 | ball slam, slam ball slam, slams, χτύπημα μπάλας στο πάτωμα
  Reach tall with the ball and throw it into the floor in front of the feet.
Rotational Ball Throw | Medicine Ball | Obliques, Abs > Glutes | med ball side throw, rotational throw, στροφική ρίψη μπάλας | rotation
  Load the back hip, turn it first and let the ball follow.
Overhead Ball Throw | Medicine Ball | Abs, Lats > Triceps | overhead med ball throw, ρίψη μπάλας πάνω από το κεφάλι
  Take the ball behind the head and throw it forward with a crunch.
`,
  ),
  family(
    { type: 'Skill' },
    `
Muscle-Up | Rings, Pull Up Bar | Lats, Chest, Triceps > Biceps, Upper Back | ring muscle up, bar muscle up, μασλ απ
  Pull high and fast with a false grip, turn the chest over and press out.
Handstand Hold | Bodyweight | Front Delts, Traps > Triceps, Abs | handstand, wall handstand, κατακόρυφος
  Face the wall, stack hips over shoulders over hands and push the floor away.
Turkish Get-Up | Kettlebell | Abs, Front Delts > Glutes, Obliques, Triceps 0.25 | get up, tgu, τούρκικη έγερση | single-arm
  Keep the eyes on the bell and go through each position without hurry, up and down.
Front Lever Tuck | Rings | Lats, Abs > Rear Delts | tuck front lever, μπροστινός μοχλός
  Hang with straight arms, tuck the knees and hold the back level.
Kip Swing | Pull Up Bar | Lats, Abs > Forearms | kipping swing, αιώρηση στο μονόζυγο
  Move between a hollow and an arched body with tight legs; the shoulders lead.
Double Under | Jump Rope | Calves > Forearms | double unders, du, διπλό σχοινάκι
  Jump a little higher, keep the elbows in and spin the rope twice from the wrists.
`,
  ),
]
