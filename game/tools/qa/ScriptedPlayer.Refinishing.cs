using System.Collections;

namespace Velmora.Tools;

// Refinishing as a person does it: to and fro over what is still worn, never resting the can.
public sealed partial class ScriptedPlayer
{
    /// <summary>Stage units a second.</summary>
    const float SpraySpeed = 170;

    string RefinishStanding => level.Refinishing is { On: true } work
        ? $"{work.refStage} {work.LiveDrips} {work.CoatOf(work.refPart)!.Coverage(Refinishing.Sanded):0.00} "
            + $"{work.CoatOf(work.refPart)!.Coverage(0.75f):0.00} {work.CoatOf(work.refPart)!.Coverage(Refinishing.Covered):0.00}"
        : "";

    IEnumerator Refinish(Part part)
    {
        var work = level.Refinishing;
        if (SkipsCleaning)
            work.AutoRefinish();
        lastTried = $"to refinish {part.Id} ({work.refStage})";
        yield return Until(() => !work.On || level.Cleaning.Pose.ToolScreen() != null, 2);
        string? stage = work.refStage;
        if (work.On && level.Cleaning.Pose.ToolScreen() is { } tool)
        {
            var way = Rows(work.RefinishScreenPoints(Scrutiny));
            if (stage == "spray")
                yield return Rub(tool, way, SpraySpeed, "spraying");
            else
                yield return Rub(tool, [.. way, .. Enumerable.Reverse(way)], RubSpeed, "sanding");
        }
        // Long enough for a stage to be called done, and for the coat to dry.
        yield return Until(() => work.refStage != stage, fruitless > 0 ? 6.5f : 0.3f);
        yield return Until(() => work.On || level.RepairBench.benchPart != part, 6);
    }
}
