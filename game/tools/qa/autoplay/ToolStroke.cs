namespace Velmora.Tools;

/// <summary>How the automatic player moves a tool from one point of its work to the next.</summary>
/// <param name="Speed">Stage units a second, within the limits of a stroke's seconds.</param>
public sealed record ToolStroke(float Speed, float Shortest, float Longest)
{
    const float RowHeight = 30;

    static readonly ToolStroke Held = new(700, 0.08f, 0.4f), Wiped = new(1800, 0.03f, 0.14f);
    static readonly ToolStroke Scrubbed = Wiped with { Wiggle = (26, 0.04f, 0.05f, 0.03f), Wiggles = 1, WiggleEvery = 2 };
    static readonly ToolStroke Sprayed = new(500, 0.05f, 0.4f) { Wiggle = (26, 0.12f, 0.2f, 0.1f), Wiggles = 1 };
    static readonly ToolStroke Sanded = new(900, 0.05f, 0.4f) { Wiggle = (24, 0.06f, 0.08f, 0.05f), Wiggles = 3 };

    /// <summary>So far to either side of a point, in these seconds.</summary>
    (float reach, float outward, float across, float back) Wiggle { get; init; }
    int Wiggles { get; init; }
    int WiggleEvery { get; init; } = 1;

    public static ToolStroke ForCleaning(string tool) => tool switch
    {
        "air" or "spray" or "vacuum" => Held,
        "sponge" => Scrubbed,
        _ => Wiped,
    };

    public static ToolStroke ForRefinishing(string? stage) => stage == "spray" ? Sprayed : Sanded;

    /// <summary>Row by row, to and fro.</summary>
    public static IEnumerable<Vector2> Serpentine(IEnumerable<Vector2> points) =>
        points.OrderBy(RowOf).ThenBy(point => RowOf(point) % 2 == 0 ? point.X : -point.X);

    static int RowOf(Vector2 point) => (int)MathF.Round(point.Y / RowHeight);

    /// <summary>The straight moves that reach a pass's point of this index, and work there.</summary>
    public IEnumerable<(Vector2 to, float seconds)> Legs(Vector2 from, Vector2 point, int index)
    {
        yield return (point, Math.Clamp(Vector2.Distance(from, point) / Speed, Shortest, Longest));
        var aside = new Vector2(Wiggle.reach, 0);
        for (int i = 0; i < Wiggles && index % WiggleEvery == 0; i++)
        {
            yield return (point + aside, Wiggle.outward);
            yield return (point - aside, Wiggle.across);
            yield return (point, Wiggle.back);
        }
    }
}
