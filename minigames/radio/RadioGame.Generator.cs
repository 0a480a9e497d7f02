/*
 * Turns a seed and a few options into a Plan: stations with frequency, width and strength, perhaps
 * a whistle, and the pointer's start. Build makes a Generator for each plan, and LayOut lets the
 * tier's method place the basic stations and the start before it adds the variant's source and the
 * plus one. Each placement is tested against what already stands, so these steps cannot trade
 * places. Random numbers all come through R, which U, Pick and Place build on.
 */
namespace Velmora.MiniGames.Radio;

// Lays out a plan from a seed. The order of the draws and the single precision decide every board: change neither.
public sealed partial class RadioGame
{
    /// <summary>How far a weak neighbour lies from its strong station.</summary>
    static readonly float[] NEAR_GAP = [0.8f, 0.9f, 1.0f];

    /// <summary>A variant v from 0 up picks the first station's third of the band, and may add a source. Plus asks for one more.</summary>
    public static Plan Build(long seed, int tier, bool teach, int v, bool plus, bool antenna) =>
        new Generator(new Seeded(seed), new Plan { tier = tier, teach = teach }).LayOut(v, plus, antenna);

    /// <summary>
    /// Good for one plan: stations and whistle gather up during LayOut, so a second call would
    /// build on the first one's sources.
    /// </summary>
    sealed class Generator(Seeded random, Plan g)
    {
        // Where a source may lie, where one with room beside it may, and where the pointer may start.
        const float SourceLo = 89.5f;
        const float SourceHi = 106.5f;
        /// <summary>
        /// The inner range lies 1.0 inside the source range, as much as the widest NEAR_GAP, so a
        /// neighbour on either side still falls within 89.5 to 106.5.
        /// </summary>
        const float InnerLo = 90.5f;
        const float InnerHi = 105.5f;
        const float StartLo = 88.4f;
        const float StartHi = 107.6f;

        const float WhistleRoom = 1.5f;
        const int Tries = 80;

        static readonly (float Lo, float Hi)[] Thirds = [(SourceLo, 95), (95.5f, 100.5f), (101, SourceHi)];

        readonly List<Source> stations = [];
        Source? whistle;

        public Plan LayOut(int v, bool plus, bool antenna)
        {
            (float lo, float hi) = v < 0 ? (InnerLo, InnerHi) : Thirds[v % Thirds.Length];
            // Only tier 1 takes its third as it is; the others trim it to the inner range. With v
            // = 3, 3 % 3 = 0 picks 89.5 to 95, which becomes 90.5 to 95. A negative v allows the
            // whole inner range.
            if (g.tier == 1)
                TwoStations(lo, hi);
            else if (g.tier >= 2)
                PairAndThird(MathF.Max(lo, InnerLo), MathF.Min(hi, InnerHi), antenna);
            else
                OneStation(MathF.Max(lo, InnerLo), MathF.Min(hi, InnerHi));

            AddVariant(v);
            // Place hands back its low end when nothing fits, so the spare is tested again and
            // dropped if it fails. Without plus, no number is drawn here.
            if (plus && Place(Free) is var spare && Free(spare))
                AddExtra(spare);

            // The stations come first, by rising frequency, and the whistle last. Since n leaves
            // it out, the indices below n are all stations.
            g.src = [.. stations.OrderBy(s => s.f)];
            g.n = stations.Count;
            if (whistle != null)
                g.src.Add(whistle);
            return g;
        }

        void OneStation(float lo, float hi)
        {
            g.magnet = 0.35f;
            if (g.teach)
            {
                // The lesson is fixed and draws no random numbers: the pointer starts 9 below the
                // only station.
                g.start = 91.5f;
                Add(100.5f, 0.62f, 1);
                return;
            }

            float f = Q(U(lo, hi));
            float distance = U(4.5f, 8);
            // Starts below the station if there is room and either none above or the coin says so.
            // With f = 92 and distance 5, 87 is too low, so it starts at 97. The coin is drawn
            // only when both sides have room, so reordering the tests would shift the later draws.
            bool below = f - distance >= StartLo && (f + distance > StartHi || R() < 0.5f);
            g.start = Q(below ? f - distance : f + distance);
            Add(f, U(0.55f, 0.65f), 1);
        }

        void TwoStations(float lo, float hi)
        {
            var a = Add(Place(lo, hi, _ => true), U(0.42f, 0.5f), 1);
            var b = Add(Place(f => Apart(f, 4)), U(0.42f, 0.5f), 1);
            // Both stations start at full strength, then one of them, by chance, drops to 0.9 to
            // 0.95.
            var weaker = R() < 0.5f ? a : b;
            weaker.amp = U(0.9f, 0.95f);
            g.start = Place(StartLo, StartHi, f => Apart(f, 2.5f));
        }

        void PairAndThird(float lo, float hi, bool antenna)
        {
            var strong = Add(Place(lo, hi, _ => true), U(0.38f, 0.42f), 1);
            strong.strong = true;
            float gap = NEAR_GAP[Pick(NEAR_GAP.Length)];
            if (R() < 0.5f)
                gap = -gap;
            if (strong.f + gap is < 89.3f or > 106.7f)
                gap = -gap;
            AddWeak(Q(strong.f + gap)).weakNear = true;

            // The third station keeps 3 away from both of the pair, the whistle 2.2 from all
            // three, and the start is placed last because it must avoid them all.
            float third = Place(f => Apart(f, 3));
            if (g.tier == 2)
                Add(third, U(0.38f, 0.42f), U(0.94f, 1));
            else if (antenna)
                AddAntennaStation(third);
            else
                AddWeak(third);

            SetWhistle(Place(f => Apart(f, 2.2f)));
            g.start = Place(StartLo, StartHi, f => Apart(f, 2) && OffWhistle(f));
        }

        void AddAntennaStation(float f)
        {
            Add(f, U(0.34f, 0.38f), 0).antenna = true;
            g.ant0 = Pick(ANT_STEPS);
            // The best step lies 3 to 5 from the starting one: from 4 that allows 0, 1, 7, 8 and
            // 9, as far as they exist. ANT_STEPS must be at least 6, or a middle start leaves this
            // list empty and the pick below fails.
            int[] steps = [.. Enumerable.Range(0, ANT_STEPS).Where(step => Math.Abs(step - g.ant0) is >= 3 and <= 5)];
            g.antBest = steps[Pick(steps.Length)];
        }

        void AddVariant(int v)
        {
            // Runs after the tier's method because Clear and the whistle's test measure from
            // g.start. A v that matches no case adds nothing and has only chosen the third.
            switch (g.tier, v)
            {
                case (0, > 0) when v % 3 == 0:
                    Add(Place(f => Clear(f, 5)), U(0.8f, 0.95f), 1);
                    break;
                case (1, 4 or 8):
                    Add(Place(f => Clear(f, 3.5f)), U(0.42f, 0.5f), 1);
                    break;
                case (1, 2 or 6 or 9):
                    SetWhistle(Place(f => Apart(f, 2.2f) && MathF.Abs(f - g.start) >= WhistleRoom));
                    break;
                case (2 or 3, 3 or 7):
                    AddExtra(Place(f => Clear(f, 2.6f)));
                    break;
            }
        }

        Source Add(float f, float w, float amp)
        {
            stations.Add(new Source { f = f, w = w, amp = amp });
            // Returns the listed object itself, so callers can still set strong, antenna or
            // another amp on it.
            return stations[^1];
        }

        Source AddWeak(float f) => Add(f, U(0.3f, 0.34f), U(0.86f, 0.9f));

        void AddExtra(float f) => Add(f, U(0.36f, 0.4f), U(0.92f, 1));

        void SetWhistle(float f) => whistle = new Source { f = f, w = U(0.28f, 0.34f), amp = U(0.55f, 0.62f), whistle = true };

        float R() => (float)random.Next();

        float U(float a, float b) => (b - a) * R() + a;

        /// <summary>
        /// The cast in R can round a number just below 1 up to 1, which would give options itself;
        /// Min keeps the index in range.
        /// </summary>
        int Pick(int options) => Math.Min((int)(R() * options), options - 1);

        float Place(Func<float, bool> ok) => Place(SourceLo, SourceHi, ok);

        /// <summary>A frequency that ok accepts: by chance, else the lowest. When there is none, lo all the same.</summary>
        float Place(float lo, float hi, Func<float, bool> ok)
        {
            for (int attempt = 0; attempt < Tries; attempt++)
            {
                float f = Q(U(lo, hi));
                if (ok(f))
                    return f;
            }
            // Counts in whole tenths, 895 to 1065 for the full range, so that no rounding error
            // builds up from step to step.
            for (float tenths = MathF.Round(lo * 10); tenths <= MathF.Round(hi * 10); tenths++)
            {
                if (ok(tenths / 10))
                    return tenths / 10;
            }
            return Q(lo);
        }

        /// <summary>
        /// The 0.001 lets a gap pass that single precision makes a hair too small. With no stations
        /// yet, every frequency passes.
        /// </summary>
        bool Apart(float f, float gap) => stations.TrueForAll(s => MathF.Abs(s.f - f) >= gap - 0.001f);

        bool OffWhistle(float f) => whistle == null || MathF.Abs(f - whistle.f) >= WhistleRoom;

        bool Clear(float f, float gap) => Apart(f, gap) && MathF.Abs(f - g.start) >= 2 && OffWhistle(f);

        /// <summary>
        /// From the fourth station on, a spare needs only 2.2 of room instead of 2.6.
        /// </summary>
        bool Free(float f) => Clear(f, stations.Count < 4 ? 2.6f : 2.2f);
    }
}
