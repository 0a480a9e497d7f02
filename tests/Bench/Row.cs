/*
 * Judges one measurement against its limit and lays it out as a table line; the heading goes
 * through the same Line, so the columns match.
 */
namespace Bench;

/// <summary>A line of the table. Without a limit it only informs.</summary>
sealed record Row(string What, double? Limit, double Measured, string Unit = "ms", long? Bytes = null, bool MustNotAllocate = false)
{
    public static string Heading => Line("what", "budget", "measured", "bytes", "");

    /// <summary>
    /// A null limit compares as false and so passes, as does a value equal to the limit. Under
    /// MustNotAllocate unknown bytes fail, since null != 0 is true.
    /// </summary>
    public bool Holds => !(Measured > Limit) && !(MustNotAllocate && Bytes != 0);

    public override string ToString()
    {
        string budget = (Limit == null ? "-" : $"{Limit} {Unit}") + (MustNotAllocate ? ", 0 B" : "");
        string verdict = !Holds ? "over" : Limit != null || MustNotAllocate ? "ok" : "";
        return Line(What, budget, $"{Measured:0.###} {Unit}", Bytes?.ToString() ?? "-", verdict);
    }

    static string Line(string what, string budget, string measured, string bytes, string verdict) =>
        $"{what,-66} {budget,12} {measured,12} {bytes,9}  {verdict}";
}
