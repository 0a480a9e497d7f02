using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Cleans the part on the bench by its looks alone: rubs a patch that looks dirty for as long as it does, turns the part when this side
/// looks clean, and is done when no side shows any dirt. It works the real mouse.
/// </summary>
public sealed class SightedPlayer(Level level, PartSight sight)
{
    /// <summary>A part that takes more seconds of rubbing has become a chore.</summary>
    public const float Patience = 45;

    /// <summary>Seconds after which the part should have ended, once nothing on it looks dirty and the tool is let go.</summary>
    public const float Promptly = 1;

    /// <summary>
    /// The heaviest patch that the finish may take along: a speck, faint and twenty pixels across or dark and ten. More would be missed.
    /// </summary>
    const float LastSpeck = 3000;

    /// <summary>How much of the dirt in view must be seen before the first rub, or nobody knows what to do.</summary>
    const float LeastAtFirst = 0.15f;

    const float LateFrom = 0.85f;

    /// <summary>A part that looks clean while the meter shows less sends the player hunting.</summary>
    const float HuntsBelow = 0.95f;

    /// <summary>Stage units a second.</summary>
    const float RubSpeed = 650;

    /// <summary>A patch of which more than this share is left has not got less.</summary>
    const float Headway = 0.9f;

    /// <summary>How often a patch is gone over without getting less before it is given up.</summary>
    const int Stubborn = 5;

    /// <summary>Two ways of looking that differ by fewer degrees show the same.</summary>
    const float SameView = 30;

    public static readonly Vector3[] Ways =
    [
        .. DirtySides.SideAxes,
        .. Enumerable.Range(0, 8).Select(i => new Vector3(i % 2 * 2 - 1, i / 2 % 2 * 2 - 1, i / 4 * 2 - 1).Normalised),
    ];

    readonly Fingertip hand = new(mouse: true);
    readonly ScriptedPlayer player = new(level, new Fingertip(mouse: true));

    /// <summary>The ways from which there was nothing to do since the last rubbing, in the part's own frame.</summary>
    readonly List<Vector3> done = [];

    /// <summary>Of each pixel of the side in view: how often it has been rubbed in vain, and how dirty it was before the last time.</summary>
    readonly (int InVain, float Before)[] rubbed = new (int, float)[PartView.Side * PartView.Side];

    /// <summary>The sides on which something was given up, by the way to them.</summary>
    readonly List<(Vector3 Way, PartView View)> givenUp = [];

    Vector3 seenFrom;
    float letGoAt;

    /// <summary>Hears of each look.</summary>
    public event Action<PartView>? Looked;

    public float Rubbed { get; private set; }

    /// <summary>Seconds of rubbing after the meter has passed <see cref="LateFrom"/>.</summary>
    public float Late { get; private set; }

    /// <summary>Where the meter stood when no side had more than a speck to be seen; 1 while one had until the end.</summary>
    public float SpotlessAt { get; private set; } = 1;
    public int Turns { get; private set; }
    public bool Ended { get; private set; }

    /// <summary>Seconds from letting go to the end.</summary>
    public float EndedAfter { get; private set; }

    /// <summary>What was rubbed and rubbed and still looks dirty.</summary>
    public IEnumerable<PartView> WontComeOff => givenUp.Select(side => side.View);

    /// <summary>The part as it came to the bench.</summary>
    public PartView? First { get; private set; }

    /// <summary>The last look, from where the part was seen last.</summary>
    public PartView? Last { get; private set; }

    bool On => level.Cleaning.On;
    Node Part => level.RepairBench.benchPart!.obj;
    Vector3 WayNow => Part.DirectionToLocal(level.ToCamera(Part.Position));

    public IEnumerator Clean()
    {
        letGoAt = level.time;
        while (On && Rubbed < Patience)
        {
            if (Look() != null)
            {
                yield return Rub();
                yield return RealTime.Until(() => !On, Promptly);
                continue;
            }
            var way = WayNow;
            if (SpotlessAt == 1 && Meter > 0.5f && sight.LookRound(Ways).WorstBlot <= LastSpeck)
                SpotlessAt = Meter;
            givenUp.RemoveAll(side => IsSame(side.Way, way));
            if (Last!.Patches.Count > 0)
                givenUp.Add((way, Last));
            done.Add(way);
            if (NextSide() is not { } other)
                break;
            Turns++;
            yield return player.Show(other, Part);
        }
        Ended = !On;
        EndedAfter = level.time - letGoAt;
    }

    /// <summary>What was wrong with the cleaning, if anything.</summary>
    /// <param name="left">How dirty the part looked when its finish began.</param>
    public string? FaultOf(PartView left) => this switch
    {
        { First.ShareNoticed: < LeastAtFirst } => "hardly looks dirty when it comes to the bench",
        { Ended: true, EndedAfter: > Promptly + 0.2f } => $"ended only {EndedAfter:0.0} s after letting go",
        { Ended: true } when left.WorstBlot > LastSpeck => $"ended while {left.Area} pixels still looked dirty",
        { Rubbed: >= Patience } => "takes too long",
        { SpotlessAt: < HuntsBelow } => $"looks clean, but the meter shows {SpotlessAt:0%}",
        { Ended: true } => null,
        _ when givenUp.Count > 0 => "what looks dirty doesn't come off",
        _ => "looks clean, but doesn't end",
    };

    /// <summary>Everybody first turns a part over, and then to what is least like the sides that he has seen.</summary>
    Vector3? NextSide() => Ways.Where(next => !done.Exists(seen => IsSame(seen, next))).Cast<Vector3?>()
        .MinBy(next => done.Max(seen => Vector3.Dot(seen, next!.Value)));

    /// <summary>The patch to rub next; none when nothing looks dirty that might come off.</summary>
    PartView.Patch? Look()
    {
        var way = WayNow;
        // The game may turn the part as well.
        if (Vector3.Dot(way, seenFrom) < 0.999f)
            Array.Clear(rubbed);
        seenFrom = way;
        Last = sight.Look();
        First ??= Last;
        Looked?.Invoke(Last);
        for (int pixel = 0; pixel < rubbed.Length; pixel++)
        {
            // What the tool hides is judged later.
            if (rubbed[pixel] is (var inVain, > 0 and var before) && Last.Off(pixel) is > 0 and var off)
                rubbed[pixel] = (off < Headway * before ? 0 : inVain + 1, 0);
        }
        int hope = givenUp.Exists(side => IsSame(side.Way, way)) ? 1 : Stubborn;
        return Last.Patches.Find(patch => patch.Pixels.Average(pixel => rubbed[pixel].InVain) < hope);
    }

    /// <summary>Holds the tool for as long as something looks dirty, and the meter isn't full.</summary>
    IEnumerator Rub()
    {
        if (level.Cleaning.Pose.ToolScreen() is not { } tool)
            yield break;
        done.Clear();
        float began = level.time;
        yield return hand.Press(level.world.ToScreen(tool));
        while (On && !ScriptedPlayer.MeterFull && Rubbed + level.time - began < Patience && Look() is { } patch)
        {
            var (from, isLate) = (level.time, Meter >= LateFrom);
            foreach (int pixel in patch.Pixels)
                rubbed[pixel].Before = Last!.Off(pixel);
            foreach (var tip in player.Rows(patch.Spots()))
            {
                var goal = level.world.ToScreen(tip - BenchHands.ToolTipOffset);
                yield return hand.Slide(goal, 0.04f + Vector2.Distance(hand.At, goal) / level.world.pxPerStage / RubSpeed);
                if (ScriptedPlayer.MeterFull)
                    break;
            }
            Late += isLate ? level.time - from : 0;
        }
        yield return hand.Lift();
        Rubbed += level.time - began;
        letGoAt = level.time;
    }

    static float Meter => Dock.ui?.ShownMeter ?? 0;

    static bool IsSame(Vector3 way, Vector3 other) => Vector3.Dot(way, other) > MathF.Cos(SameView * Maths.DegToRad);
}
