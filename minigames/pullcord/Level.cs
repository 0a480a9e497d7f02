namespace Velmora.MiniGames.PullCord;

/// <summary>
/// One long board. x runs across it and s up along it, ten units to a millimetre; the plug starts in the middle at s = 0. It is built
/// once and shared, and play never changes it.
/// </summary>
public sealed partial class Level
{
    /// <summary>The copper between the rails, and its middle.</summary>
    public const double TL = 52, TR = 308, TCX = 180;

    /// <summary>How far to each side the plug can be steered.</summary>
    public const double Leftmost = 66, Rightmost = 294;

    /// <summary>Where the device sits, and where the frame ends below it.</summary>
    public const double DEV_S = -74, START_S = -130;

    public const double MM = 10;
    public const double Acceleration = 700;

    public static readonly double[] PORTS = [92, 136, 180, 224, 268];

    public readonly List<Ob> Obs = [];

    /// <summary>Ornaments, each as x, s pairs.</summary>
    public readonly List<double[]> Traces = [];

    /// <summary>1 to 10: the higher, the longer, faster and fuller.</summary>
    public int N;

    public Device Part;

    /// <summary>Chooses the other ports' labels.</summary>
    public int Seed;

    public long Attempt;

    /// <summary>The s of the ports, and the x of the free one.</summary>
    public double Len, PortX;

    public RouteResult? Route;

    /// <summary>The cord's length in millimetres.</summary>
    public int Wire;

    /// <summary>What the cord powers.</summary>
    public enum Device { Motor, Speaker, Lamp }

    /// <summary>The shortest way: its length, and its x at every <see cref="Step"/> of s.</summary>
    public sealed record RouteResult(double Units, float[] Path)
    {
        public const double Step = 6;
    }

    public double MinMm => Route!.Units / MM;

    /// <summary>Where the plug meets the ports.</summary>
    public double Goal => Len - 16;

    public double TopSpeed => 6 * N + 210;

    /// <summary>The current's speed back down the cord, and the seconds that it takes.</summary>
    public double FlowSpeed => Math.Max(1500, (Len + 74) / 1.7);

    public double FlowTime => (Len - 8 + 50) / FlowSpeed;

    public string Label => Part switch
    {
        Device.Motor => L.Tr("MÔ TƠ", "MOTOR"),
        Device.Speaker => L.Tr("LOA", "SPEAKER"),
        _ => L.Tr("ĐÈN", "LAMP"),
    };

    public string Done => Part switch
    {
        Device.Motor => L.Tr("Mô tơ quay rồi!", "The motor runs!"),
        Device.Speaker => L.Tr("Loa kêu rồi!", "The speaker plays!"),
        _ => L.Tr("Đèn sáng rồi!", "The lamp is on!"),
    };

    /// <summary>The seconds from rest to s.</summary>
    public double ArriveTime(double s)
    {
        double runUp = TopSpeed * TopSpeed / (2 * Acceleration);
        return s < runUp ? Math.Sqrt(2 * Math.Max(s, 0) / Acceleration) : TopSpeed / Acceleration + (s - runUp) / TopSpeed;
    }

    /// <summary>The first obstacle that a disc of radius r touches at the run's time t.</summary>
    public Ob? HitAt(double x, double s, double t, double r) => FirstHit(Obs, x, s, t, r);

    public List<Ob> NearAt(double s, double r, double room = 0) => Obs.FindAll(o => Math.Abs(o.S - s) < o.Reach(r) + room);

    public static Ob? FirstHit(List<Ob> obstacles, double x, double s, double t, double r, double room = 0)
    {
        foreach (var o in obstacles)
        {
            if (Math.Abs(o.S - s) <= 110 && o.Hits(x, s, t, r, room))
                return o;
        }
        return null;
    }

    /// <summary>Sums that tell whether another program has made the same level.</summary>
    public (double Sum, double PathSum, int Count) Fingerprint()
    {
        double[] values = [Len, PortX, Seed, .. Obs.SelectMany(o => o.Numbers), .. Traces.SelectMany(trace => trace)];
        return (values.Select((value, i) => value * (i % 7 + 1)).Sum(), Route?.Path.Select((x, i) => (i % 5 + 1) * (double)x)
            .Sum() ?? 0, values.Length);
    }
}
