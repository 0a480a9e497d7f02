namespace Velmora.MiniGames.PullCord;

/// <summary>One obstacle. Each kind sets only its own fields.</summary>
public sealed class Ob(Ob.Kind kind, double s)
{
    /// <summary>A spark runs to and fro; a rack is a bar whose gap does; a live area must not be entered.</summary>
    public enum Kind { Part, Round, Live, Spark, Rack, Fan }

    /// <summary>A part's height, a live area's half height, a rack's thickness, and a fan's half length.</summary>
    public const double Ht = 40, Rs = 24, Th = 14, Len = 74;

    /// <summary>The middle of every motion to and fro.</summary>
    public const double Cx = Level.TCX;

    public readonly Kind K = kind;
    public readonly double S = s;

    /// <summary>Its middle, a part's width, a round thing's radius, a live area's half width, and a rack's gap.</summary>
    public double X, Wd, R, Rx, Gw;

    /// <summary>Its motion: how far, radians a second, and the phase.</summary>
    public double Amp, Spd, Ph;

    /// <summary>Which part it looks like, and the name printed beside it.</summary>
    public int V;
    public string Ref = "";

    public bool Moves => K >= Kind.Spark;

    internal double[] Numbers => K switch
    {
        Kind.Part => [X, S, Wd, Ht, V],
        Kind.Round => [X, S, R, V],
        Kind.Live => [X, S, Rx, Rs],
        Kind.Spark => [S, Cx, Amp, Spd, Ph, R],
        Kind.Rack => [S, Cx, Gw, Amp, Spd, Ph, Th],
        _ => [X, S, Len, Spd, Ph],
    };

    /// <summary>As the web game's engine computes it, to the last digit.</summary>
    public static double Hypot(double a, double b)
    {
        double most = Math.Max(Math.Abs(a), Math.Abs(b));
        return most == 0 ? 0 : most * Math.Sqrt(a / most * (a / most) + b / most * (b / most));
    }

    /// <summary>Where a spark is, or a rack's gap.</summary>
    public double SwungX(double t) => Cx + Amp * Math.Sin(Spd * t + Ph);

    public double FanAng(double t) => Ph + Spd * t;

    /// <summary>Whether a disc of radius r touches it. In a live area only the disc's centre counts.</summary>
    /// <param name="room">Kept beside a live area by who plans ahead.</param>
    public bool Hits(double x, double s, double t, double r, double room = 0)
    {
        double dx = x - X, ds = s - S;
        switch (K)
        {
            case Kind.Part:
                return Touches(X, Wd, Ht);
            case Kind.Round or Kind.Spark:
                return Hypot(K == Kind.Spark ? x - SwungX(t) : dx, ds) < R + r;
            case Kind.Live:
                return Math.Pow(dx / (Rx - 3 + room), 2) + Math.Pow(ds / (Rs - 3 + room), 2) < 1;
            case Kind.Rack:
                double left = SwungX(t) - Gw / 2 - Level.TL, right = Level.TR - SwungX(t) - Gw / 2;
                return (left > 0 && Touches(Level.TL + left / 2, left, Th)) || (right > 0 && Touches(Level.TR - right / 2, right, Th));
            default:
                (double sin, double cos) = Math.SinCos(FanAng(t));
                double along = Math.Clamp(dx * cos + ds * sin, -Len, Len);
                return Hypot(dx, ds) < r + 11 || Hypot(dx - along * cos, ds - along * sin) < r + 6;
        }

        bool Touches(double middle, double width, double height) =>
            Math.Pow(Math.Max(Math.Abs(x - middle) - width / 2, 0), 2) + Math.Pow(Math.Max(Math.Abs(ds) - height / 2, 0), 2) < r * r;
    }

    /// <summary>How far along the board it can touch a disc of radius r.</summary>
    public double Reach(double r) => K switch
    {
        Kind.Part => Ht / 2 + r + 1,
        Kind.Round or Kind.Spark => R + r + 1,
        Kind.Live => Rs + 1,
        Kind.Rack => Th / 2 + r + 1,
        _ => Len + r + 12,
    };
}
