namespace Velmora.Look;

public static partial class WorldFx
{
    /// <summary>
    /// One sprite. It behaves as the first of these that is set says: <see cref="suck"/>, <see cref="note"/>, <see cref="halo"/>,
    /// <see cref="ring"/>, <see cref="hasRay"/>, <see cref="bubble"/>, <see cref="opacity"/> (a puff), <see cref="grow"/> (smoke);
    /// with none of them it twinkles. Angles are radians.
    /// </summary>
    public sealed class Spark
    {
        public Texture? tex;

        /// <summary>Linear; <see cref="opacityNow"/> is drawn in place of its alpha.</summary>
        public Colour color = Colour.White;
        public float opacityNow = 1;
        public float rotation;
        public Vector3 pos, v;
        public Vector2 scale;

        /// <summary>The seconds that are left, and those that it began with.</summary>
        public float life, max;
        public float? bubble, ring, grow, gravity, opacity, size;

        /// <summary>For a foam bubble a rate a second; for a twinkle the share of its speed that it keeps each 1/60 s.</summary>
        public float? drag;

        /// <summary>The height at which it lands.</summary>
        public float? floor;

        /// <summary>The life that will be left when it glances off a surface with the normal <see cref="hitN"/>; -1 for never.</summary>
        public float hitT = -1;
        public Vector3 hitN;

        /// <summary>It shines from behind all that is over the desk.</summary>
        public bool behind;
        public float spin;

        public bool hasRay;
        public Vector3 rayFrom, rayDir;
        public float r0, r1, len, w;

        /// <summary>A foam bubble, which rises, wobbles and pops.</summary>
        public bool rich;
        public float rise, wobAmp, wobPh;

        public bool halo;
        public float peak, haloRise, haloSize, haloGrow;

        public bool note;
        public float swayAmp, swayHz, swayPh, rock, rot0;

        /// <summary>Above 0 it makes a halo a wisp.</summary>
        public float stretch;
        public Vector3 swirlAxis;

        public bool suck;
        public Vector3 target;
        public float suckSpeed, suckR, suckEnd, swirl;

        /// <summary>What suction and <see cref="shrinkOut"/> shrink it from.</summary>
        public Vector2 scale0;
        public bool shrinkOut;

        /// <summary>It is drawn long by the suction, and counts in <see cref="Gulps"/>.</summary>
        public bool streak;
        public float depth;

        public float Age => max - life;

        /// <summary>The share of its life that is left.</summary>
        public float Left => life / max;

        public float Progress => 1 - Left;

        /// <summary>Makes it as new again.</summary>
        internal void Reset()
        {
            (tex, color, opacityNow, hitT) = (null, Colour.White, 1, -1);
            pos = v = hitN = rayFrom = rayDir = swirlAxis = target = Vector3.Zero;
            scale = scale0 = Vector2.Zero;
            bubble = ring = grow = gravity = opacity = size = drag = floor = null;
            hasRay = rich = halo = note = suck = shrinkOut = streak = behind = false;
            rotation = life = max = spin = r0 = r1 = len = w = rise = wobAmp = wobPh = peak = haloRise = haloSize = haloGrow = 0;
            swayAmp = swayHz = swayPh = rock = rot0 = stretch = suckSpeed = suckR = suckEnd = swirl = depth = 0;
        }
    }
}
