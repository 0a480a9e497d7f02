/*
 * Brings a dirty part to the bench, turns it so that its finished side faces the camera, and
 * leaves it alone to see whether the pointing hand shows up. Flip runs the whole check. It borrows
 * TakeOut and TapAt from the shared half of the class, and calls BringDirtyPart only when taking
 * the device apart put nothing on the bench.
 */
using System.Collections;

namespace Velmora.Tools;

// Whether the turn lesson shows once cleaning stalls because the dirt left is on the part's other side.
public sealed partial class ReviewProbe
{
    const string TurnTaught = "mendry.turnTaught";

    /// <summary>
    /// The half turn stands on the left of the product, so it goes about the camera's up axis and
    /// not the node's own.
    /// </summary>
    static void TurnRound(Node node, Camera camera) =>
        node.Rotation = Quaternion.CreateFromAxisAngle(camera.Node.Up, MathF.PI) * node.Rotation;

    IEnumerator Flip()
    {
        yield return BenchReady();
        var level = Level;
        // Only names the report and the shot and silences the verdict below; the log reads the
        // lesson's real state from the save.
        bool taught = Switches.Has("-turntaught");
        string tag = JobTag;
        reportName = $"flipcheck_{tag}_{(taught ? "before" : "after")}.txt";
        Log($"{tag}: cleaning stalled, the turn lesson learnt before: {Save.Tip(TurnTaught)}");
        yield return TakeOut(level, most: 80);
        if (level.RepairBench.benchPart == null)
            yield return BringDirtyPart(level);
        yield return Until(() => level.Cleaning.On && !level.Busy, 5);
        yield return Wait(1.2f);

        Log($"on the bench: {NameOf(level.RepairBench.benchPart)}, cleaning {level.Cleaning.On}");
        if (level.RepairBench.benchPart == null || !level.Cleaning.On)
        {
            Fail("FAIL: no part came to the bench to be cleaned");
            yield break;
        }
        TurnRound(level.Queries.BenchTransform, flow.World.cam);
        yield return Frames(3);
        // Read before the wait, so the verdict rests on the side shown right after the turn.
        bool frontDone = level.Cleaning.InView.FrontSideDone;
        Log($"turned to its clean side: front done {frontDone}");
        yield return Wait(2.5f);
        Log($"left alone 2.5 s: the hand {Pointer.Pointing} ({Pointer.Gesture}); the lesson learnt now {Save.Tip(TurnTaught)}");
        // Later jobs leave the turning to the player.
        if (level.index <= View.FlipLessonAt && frontDone && !taught && !Pointer.Pointing)
            Fail("FAIL: nobody shows that the part can be turned");
        yield return Shot($"flip_{tag}_{(taught ? "before_taught" : "after_fresh")}", fine: true);
    }

    IEnumerator BringDirtyPart(Level level)
    {
        yield return Until(() => level.Order.tearDone, 5);
        yield return Frames(30);
        // The choice needs an issue as well as dirt, while the logged list goes by dirt alone and
        // can name more parts.
        var dirty = level.parts.FindAll(part => level.Queries.PartHasIssue(part) && part.HasDirt);
        var found = level.parts.Where(part => part.HasDirt).Select(part => part.inDevice ? part + "(in)" : part.Id);
        Log($"taken apart; dirty [{string.Join(',', found)}]");
        // An unbroken part comes first, then whichever dirty one there is. With none the method
        // just ends, and Flip reports the empty bench.
        if ((dirty.Find(part => !part.broken) ?? dirty.FirstOrDefault()) is not { } part)
            yield break;
        TapAt(level, level.Badges.BadgeOf(part) ?? flow.World.Project(level.PartCentre(part)));
        yield return Until(() => level.RepairBench.benchPart != null, 2);
    }
}
