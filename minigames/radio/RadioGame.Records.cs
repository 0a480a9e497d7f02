namespace Velmora.MiniGames.Radio;

// The puzzle's vocabulary. Frequencies and widths are MHz, in the voltage mode too.
public sealed partial class RadioGame
{
    /// <summary>One signal on the dial.</summary>
    public sealed record Source
    {
        public float f;

        /// <summary>This far from <see cref="f"/>, the level is half the peak.</summary>
        public float w;

        /// <summary>The peak, 0 to 1. An antenna source takes its own from <see cref="ANT_AMP"/>.</summary>
        public float amp;

        /// <summary>A decoy: heard, and seen on the meter, but never caught.</summary>
        public bool whistle;

        /// <summary>Reaches the green only at the antenna's best step.</summary>
        public bool antenna;

        // The two stations of a close pair.
        public bool strong;
        public bool weakNear;

        public bool InPair => strong || weakNear;
    }

    /// <summary>One board. Nothing changes it once it is made.</summary>
    public sealed class Plan
    {
        /// <summary>0: one station. 1: two. 2: a close pair, a third and a whistle. 3: the third is weak, or needs the antenna.</summary>
        public int tier;

        public bool teach;

        /// <summary>The <see cref="n"/> stations by rising frequency, then at most one whistle.</summary>
        public List<Source> src = [];

        public int n;
        public float start;

        /// <summary>Within this distance a station pulls the pointer in.</summary>
        public float magnet;

        public int ant0 = 4;
        public int antBest = -1;

        public IEnumerable<Source> Stations => src.Take(n);

        public Source? Whistle => src.Skip(n).FirstOrDefault(source => source.whistle);
    }

    /// <summary>What the generator is given for a pinned plan, and the level and device that it was chosen for.</summary>
    public sealed record Pin(int seed, int tier, int v, bool plus, bool ant, string note);

    internal enum ActKind { Move, Antenna, Hold }

    /// <summary>One step of the demo. From and to are frequencies, or steps of the antenna.</summary>
    internal sealed class Act
    {
        public ActKind kind;
        public int st;
        public int steps;
        public float to;
        public float from;
        public float dur;
        public bool begun;
        public bool done;
    }
}
