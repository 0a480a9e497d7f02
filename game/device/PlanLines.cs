/*
 * Parses the text lines of one plan entry into typed arrays and lookups, all within the
 * constructor. Read takes each list through a small parser that returns null for a line it
 * refuses, and such lines go to Bad instead of stopping the load. The parsers share a few helpers:
 * Words cuts "id:value", and NumbersIn reads comma-separated numbers. The entry keeps the result
 * in its Lines, so a later change to its lists shows only after ReadLinesAgain.
 */
using System.Globalization;

namespace Velmora.Device;

/// <summary>
/// What a plan's short notations say, read once for each <see cref="LevelPlan.Entry"/>. A line that can't be read is skipped, as plans are
/// also downloaded; <see cref="Bad"/> names it.
/// </summary>
public sealed class PlanLines
{
    /// <summary>Of the two ways round the hinge, the part takes the one that carries it further out.</summary>
    public readonly record struct Hinge(string Part, Vector3 Axis, float Degrees, Vector3 Pivot);

    /// <summary>Two ends, and the screws that close the joint.</summary>
    public readonly record struct Joint(string A, string B, string[] Screws);

    /// <summary>In the frame of the device's inner node.</summary>
    public readonly record struct AddedHole(string Id, string Part, Vector3 At, Vector3 Way, float Head);

    public readonly (string Id, string WaitsFor)[] Unlink, Link;
    /// <summary>
    /// A missing list and an empty one both give an empty array here; only the plan's own needs
    /// tells them apart.
    /// </summary>
    public readonly (string Id, string[] WaitsFor)[] Needs;
    public readonly (string Target, string Source)[] SameMat;
    public readonly Hinge[] Swing;
    public readonly Joint[] ChainJoints;

    /// <summary>The parts of each step.</summary>
    public readonly string[][] RebuildSteps;

    /// <summary>
    /// These keep the numbers as written, whereas the axis and pivot of a Hinge go through
    /// DeviceData.ToEngine.
    /// </summary>
    public readonly (string Id, Vector3 Value)[] LayTurn, FaceUp, ScrewAt, FakeHoles;
    public readonly (string Id, float Value)[] ScrewScale, Matte, Age;
    public readonly (string Id, Colour Value)[] ScrewTint;

    public readonly AddedHole[] HoleAdd;
    public readonly IReadOnlyDictionary<string, (string? Rim, string? Core)> HoleColours;
    public readonly IReadOnlyDictionary<string, float> HoleScales;

    /// <summary>Along the surface, and above it.</summary>
    public readonly IReadOnlyDictionary<string, Vector3> HoleNudges;

    /// <summary>Balls that the paint leaves out: a centre and a radius.</summary>
    public readonly Vector4[] PaintSkip;

    /// <summary>The lines that can't be read, each after its field's name.</summary>
    public readonly List<string> Bad = [];

    /// <summary>
    /// Bad is filled as the fields are read, so it is complete only when the constructor ends. Its
    /// list exists by then because field initialisers run before this body.
    /// </summary>
    internal PlanLines(LevelPlan.Entry plan)
    {
        Unlink = Read(nameof(plan.unlink), plan.unlink, Words);
        Link = Read(nameof(plan.link), plan.link, Words);
        Needs = Read(nameof(plan.needs), plan.needs, NeedsIn);
        SameMat = Read(nameof(plan.sameMat), plan.sameMat, SameMatIn);
        Swing = Read(nameof(plan.swing), plan.swing, HingeIn);
        ChainJoints = Read(nameof(plan.chain), plan.chain, JointIn);
        // These lines bypass Read and are never reported as bad. "a|b" gives the step [a, b], and
        // a null line still gives a step, holding one empty id.
        RebuildSteps = [.. (plan.rebuild ?? []).Select(line => (line ?? "").Split('|'))];

        LayTurn = Read(nameof(plan.layTurn), plan.layTurn, Point);
        FaceUp = Read(nameof(plan.faceUp), plan.faceUp, Point);
        ScrewAt = Read(nameof(plan.screwAt), plan.screwAt, Point);
        FakeHoles = Read(nameof(plan.fakeHoles), plan.fakeHoles, Point);
        ScrewScale = Read(nameof(plan.screwScale), plan.screwScale, Number);
        Matte = Read(nameof(plan.matte), plan.matte, Number);
        Age = Read(nameof(plan.age), plan.age, Number);
        ScrewTint = Read(nameof(plan.screwTint), plan.screwTint, TintIn);

        HoleAdd = Read(nameof(plan.holeAdd), plan.holeAdd, HoleAddParse);
        HoleColours = ById(Read(nameof(plan.holeColor), plan.holeColor, HoleColourIn));
        HoleScales = ById(Read(nameof(plan.holeScale), plan.holeScale, HoleScaleIn));
        HoleNudges = ById(Read(nameof(plan.holeNudge), plan.holeNudge, NudgeIn));
        PaintSkip = Read(nameof(plan.paintSkip), plan.paintSkip, BallIn);
    }

    const StringSplitOptions Trim = StringSplitOptions.TrimEntries;

    /// <summary>"part:s1,s2".</summary>
    public static (string Id, string[] WaitsFor)? NeedsIn(string line) =>
        line.Split(':', Trim) is [var id, var rest] ? (id, rest.Split(',', Trim | StringSplitOptions.RemoveEmptyEntries)) : null;

    /// <summary>"part:x,y,z".</summary>
    public static (string Id, Vector3 Value)? Point(string line) =>
        Words(line) is var (id, text) && NumbersIn(text) is [var x, var y, var z] ? (id, new Vector3(x, y, z)) : null;

    /// <summary>
    /// Keeps the order of the lines and any duplicates. A null list gives an empty array, while a
    /// null line within a list counts as unreadable.
    /// </summary>
    T[] Read<T>(string field, List<string>? lines, Func<string, T?> read) where T : struct
    {
        List<T> found = [];
        foreach (string? line in lines ?? [])
        {
            if (line != null && read(line) is { } value)
                found.Add(value);
            else
                Bad.Add($"{field}: \"{line}\"");
        }
        return [.. found];
    }

    /// <summary>Of two lines for one id, the later counts.</summary>
    static Dictionary<string, T> ById<T>((string Id, T Value)[] lines)
    {
        var found = new Dictionary<string, T>();
        foreach (var (id, value) in lines)
            found[id] = value;
        return found;
    }

    /// <summary>
    /// Needs exactly one colon: "lid:2" is read, but "lid" and "lid:2:3" are refused. Nothing is
    /// trimmed, so spaces stay part of the id.
    /// </summary>
    static (string Id, string Value)? Words(string line) => line.Split(':') is [var id, var value] ? (id, value) : null;

    /// <summary>
    /// Exactly one number: "lid:0.5" gives 0.5, and "lid:1,2" is refused.
    /// </summary>
    static (string Id, float Value)? Number(string line) =>
        Words(line) is var (id, text) && NumbersIn(text) is [var number] ? (id, number) : null;

    static (string Id, Colour Value)? TintIn(string line) =>
        Words(line) is var (id, text) && Colour.TryParse(text, out var tint) ? (id, tint) : null;

    /// <summary>"target>source".</summary>
    static (string Target, string Source)? SameMatIn(string line) =>
        line.Split('>', Trim) is [var target, var source] ? (target, source) : null;

    /// <summary>"part:axis:degrees:pivot".</summary>
    static Hinge? HingeIn(string line)
    {
        // All four pieces must be there, as in "lid:0,1,0:-90:0,2,0": three numbers for the axis,
        // one for the angle and three for the pivot.
        if (line.Split(':') is not [var part, var along, var angle, var at] || NumbersIn(angle) is not [var degrees]
            || NumbersIn(along) is not { Length: 3 } axis || NumbersIn(at) is not { Length: 3 } pivot)
            return null;
        var way = DeviceData.ToEngine(axis).Normalised;
        // An axis without direction or a turn of less than one degree either way is refused, so a
        // Hinge always has a real turn. The sign of the angle is kept: -90 passes and -0.5
        // doesn't.
        return way != Vector3.Zero && MathF.Abs(degrees) >= 1 ? new Hinge(part, way, degrees, DeviceData.ToEngine(pivot)) : null;
    }

    /// <summary>"a-b:s1,s2", or "a-b" for a joint without screws.</summary>
    static Joint? JointIn(string line)
    {
        // The hyphen separates the two ends, so an id with a hyphen of its own makes the line
        // unreadable. "a-b" and "a-b:" both give a joint with no screws.
        string[] pieces = line.Split(':');
        return pieces[0].Split('-', Trim) is [var a, var b]
            ? new Joint(a, b, pieces.Length > 1 ? pieces[1].Split(',', StringSplitOptions.RemoveEmptyEntries) : [])
            : null;
    }

    /// <summary>"id|part|x,y,z|x,y,z|head".</summary>
    static AddedHole? HoleAddParse(string line)
    {
        // Anything after the fifth piece is ignored, but a missing or unreadable number refuses
        // the whole line.
        if (line.Split('|') is not [var id, var part, var place, var direction, var width, ..] || NumbersIn(width) is not [var head]
            || NumbersIn(place) is not { Length: 3 } at || NumbersIn(direction) is not { Length: 3 } way)
            return null;
        // A direction shorter than 0.0001 (squared, 1e-8) can't be normalised reliably, so the
        // hole then faces up. Other directions are brought to length 1.
        return new(id, part, new Vector3(at), new Vector3(way).LengthSquared() > 1e-8f ? new Vector3(way).Normalised : Vector3.Up, head);
    }

    /// <summary>"id:#rim,#core"; either may be left out.</summary>
    static (string, (string? Rim, string? Core))? HoleColourIn(string line)
    {
        // Only the first colon splits, and an empty id is refused.
        if (line.Split(':', 2) is not [{ Length: > 0 } id, var rest])
            return null;
        string[] texts = rest.Split(',', Trim);
        // Splitting yields at least one text, so the first index is always valid. "h1:,#222222"
        // gives no rim and a core; a text without the leading # also becomes null, and the line
        // still counts as read.
        return (id, (Hex(texts[0]), Hex(texts.ElementAtOrDefault(1))));

        static string? Hex(string? text) => text is ['#', ..] ? text : null;
    }

    /// <summary>
    /// Zero and negative scales are refused and so end up in Bad.
    /// </summary>
    static (string Id, float Value)? HoleScaleIn(string line) => Number(line) is { Value: > 0 } scale ? scale : null;

    /// <summary>"id:x,y" along the surface, and perhaps a third number above it.</summary>
    static (string, Vector3)? NudgeIn(string line) =>
        Words(line) is var (id, text) && NumbersIn(text) is [var x, var y, .. var rest]
            ? (id, new Vector3(x, y, rest.FirstOrDefault()))
            : null;

    /// <summary>"x,y,z,radius".</summary>
    static Vector4? BallIn(string line) =>
        NumbersIn(string.Join(',', line.Split(',').Take(4))) is [var x, var y, var z, > 0 and var radius]
            ? new Vector4(x, y, z, radius)
            : null;

    /// <summary>Numbers between commas; null when one can't be read.</summary>
    static float[]? NumbersIn(string text)
    {
        // The invariant culture keeps the point as the decimal sign on every device, which the
        // comma between numbers relies on. A piece that can't be read becomes NaN, to be caught
        // below.
        float[] numbers = Array.ConvertAll(text.Split(','),
            piece => float.TryParse(piece, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) ? number : float.NaN);
        // One bad piece spoils the whole text: "1,,2" gives null. The test also refuses a written
        // "NaN" or "Infinity" and numbers too large for a float. An empty text is one unreadable
        // piece, so the result is never an empty array.
        return numbers.All(float.IsFinite) ? numbers : null;
    }
}
