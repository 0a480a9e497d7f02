/*
 * Waits for a player to be cleaning with a tool not yet filmed, holds that player back, and moves
 * the tool itself through fixed strokes. CleanFeel picks the sequence; ScrubSeq and SweepSeq both
 * run BeginSeq, TakeTo, a row of Stroke calls and EndSeq. Stroke advances by calling Grab, which
 * lets a frame pass and adds cut-out pictures to grabs. SaveSeq, called from EndSeq, writes them
 * out and empties the list for the next tool. Paths are given for the tool's tip, and tipOff turns
 * them into finger positions.
 */
using System.Collections;

namespace Velmora.Tools;

// How cleaning feels: takes two tools over from whoever plays, and films each in the same few strokes.
public sealed partial class ReviewProbe
{
    const int ToolsToTry = 2, LargestCrop = 300, SheetCells = 16, SheetColumns = 4;
    const double LongestWatch = 900;

    readonly List<Texture> grabs = [];
    /// <summary>
    /// The middle of the cut-out, set once by BeginSeq, so that the pictures of a sequence show the
    /// same place even when the dirtiest spot moves.
    /// </summary>
    Vector2 cropAt;
    int frameNo;

    /// <summary>From a tool's tip to the finger that holds it.</summary>
    static Vector2 tipOff => -BenchHands.ToolTipOffset;

    IEnumerator CleanFeel()
    {
        var seen = new HashSet<string>();
        for (double end = Clock.Real + LongestWatch; seen.Count < ToolsToTry && Clock.Real < end;)
        {
            // The tool's name is added last in this chain, so a tool counts as seen only while
            // cleaning is on and it has a place on the screen.
            if (flow.Level is not { Cleaning.On: true } level || level.Cleaning.Pose.ToolScreen() == null
                || !seen.Add(level.Cleaning.cleanTool))
            {
                yield return null;
                continue;
            }
            string tool = level.Cleaning.cleanTool;
            Autoplay.HoldClean = BenchGame.ProbeTouch = true;
            // Gives the one who holds the tool up to 240 frames to let go before the probe takes
            // it.
            for (int frame = 0; frame < 240 && level.Hands.toolHeld; frame++)
                yield return null;
            yield return Frames(30);
            // Asked again, since cleaning may have ended during the waits, and TakeTo needs a tool
            // with a place on the screen.
            if (level.Cleaning.On && level.Cleaning.Pose.ToolScreen() != null)
            {
                string tag = $"{tool}_{(Cleaning.OldCleanFeel ? "before" : "after")}";
                Log($"job {level.index + 1} {level.data.key} {level.RepairBench.benchPart}: {tag}");
                yield return tool == "sponge" ? ScrubSeq(level, tag) : SweepSeq(level, tag);
            }
            // Hands the tool back to whoever plays.
            Autoplay.HoldClean = BenchGame.ProbeTouch = false;
        }
    }

    IEnumerator ScrubSeq(Level level, string tag)
    {
        // With the spot at (300, 400) the straight drag runs from (230, 464) to (370, 464), so it
        // passes 64 beside the spot and not over it.
        Vector2 mid = BeginSeq(level).spot, a = mid + new Vector2(-70, 64), b = a + new Vector2(140, 0);
        yield return TakeTo(level, a);
        Log($"  straight from {Point(a)}: {LeftNow(level)}");
        yield return Stroke(level, k => Vector2.Lerp(a, b, k), 0.6f, "straight");
        Log("  after the straight drag: " + LeftNow(level));
        yield return Stroke(level, k => Vector2.Lerp(b, mid, k), 0.2f, "to the spot");
        // Five full swings, 24 to either side, with a smaller one of 4 across them; both sines are
        // 0 at the end, so the tip stops on the spot.
        yield return Stroke(level, k => mid + new Vector2(24 * MathF.Sin(10 * MathF.PI * k), 4 * MathF.Sin(5 * MathF.PI * k)), 1.6f, "rub");
        Log("  after the rub: " + LeftNow(level));
        // Two rounds with a radius of 18.
        yield return Stroke(level, k => mid + 18 * new Vector2(MathF.Cos(4 * MathF.PI * k), MathF.Sin(4 * MathF.PI * k)), 1, "circles");
        Log("  after the circles: " + LeftNow(level));
        yield return EndSeq(level, mid, tag);
    }

    IEnumerator SweepSeq(Level level, string tag)
    {
        var (spot, box) = BeginSeq(level);
        // Half the dirt's width and 20 more, kept within 70 and 120: a box 60 wide gives 70, one
        // of 160 gives 100, one of 400 gives 120.
        float half = Math.Clamp(box.Width / 2 + 20, 70, 120), w = 2 * half;
        // The three sweeps lie 24 apart, at -24, 0 and +24 from the spot, and the turns join their
        // ends into one unbroken path.
        var a = spot - new Vector2(half, 24);
        yield return TakeTo(level, a);
        Log($"  sweeps from {Point(a)}: {LeftNow(level)}");
        yield return Stroke(level, k => a + new Vector2(w * k, 0), 0.24f, "sweep 1");
        yield return Stroke(level, k => a + new Vector2(w, 24 * k), 0.15f, "turn");
        yield return Stroke(level, k => a + new Vector2(w * (1 - k), 24), 0.24f, "sweep 2");
        yield return Stroke(level, k => a + new Vector2(0, 24 + 24 * k), 0.15f, "turn");
        yield return Stroke(level, k => a + new Vector2(w * k, 48), 0.24f, "sweep 3");
        Log("  after the sweeps: " + LeftNow(level));
        yield return Frames(16);

        // Looked up again because the sweeps have changed the dirt; the way there begins where
        // sweep 3 ended.
        Vector2 dab = DirtSpot(level).spot, from = a + new Vector2(w, 48);
        yield return Stroke(level, k => Vector2.Lerp(from, dab, k), 0.3f, "to a spot");
        Log($"  slow dab at {Point(dab)}: {LeftNow(level)}");
        yield return Stroke(level, k => dab + new Vector2(10 * MathF.Sin(3 * MathF.PI * k), 0), 1.2f, "slow dab");
        Log("  after the dab: " + LeftNow(level));
        yield return EndSeq(level, dab, tag);
    }

    (Vector2 spot, Rect box) BeginSeq(Level level)
    {
        var (spot, box) = DirtSpot(level);
        (cropAt, frameNo) = (spot, 0);
        Log($"  spot {Point(spot)}, dirty box (x:{box.X:0.00}, y:{box.Y:0.00}, width:{box.Width:0.00}, height:{box.Height:0.00}), " +
            $"left {level.Cleaning.CleanLeft:0.000}");
        return (spot, box);
    }

    IEnumerator EndSeq(Level level, Vector2 at, string tag)
    {
        yield return Frames(24);
        yield return Grab(level, "rest");
        // The finger goes up where the tip's offset puts it, not at the tip itself.
        var finger = at + tipOff;
        level.Hands.Up(ToolId, finger.X, finger.Y, Level.Now);
        yield return Frames(50);
        // Back to an even count, so that the next Grab is sure to take its picture.
        frameNo = 0;
        yield return Grab(level, "trail");
        SaveSeq(tag);
    }

    /// <summary>Where most dirt lies close together, and the box round all of it.</summary>
    static (Vector2 spot, Rect box) DirtSpot(Level level)
    {
        var audit = level.Cleaning.Audit;
        // The call with 25 is made only when the one with 15 finds no point.
        var dirt = audit.DirtyScreenPoints(15) is [_, ..] found ? found : audit.DirtyScreenPoints(25);
        // Without dirt, the spot is the middle of the part on the bench and the box is empty.
        // Otherwise it is the point with the most points less than 40 away, itself included.
        return dirt is []
            ? (audit.BenchPartScreen()?.centre ?? default, default)
            : (dirt.MaxBy(point => dirt.Count(other => Vector2.DistanceSquared(point, other) < 40 * 40)),
                Rect.FromCorners(dirt.Aggregate(Vector2.Min), dirt.Aggregate(Vector2.Max)));
    }

    static string LeftNow(Level level)
    {
        string feel = level.Cleaning.Feel.FeelNow;
        // Relies on the word "left" being in the text: without it IndexOf gives -1 and the slice
        // throws.
        return feel[feel.IndexOf("left", StringComparison.Ordinal)..];
    }

    IEnumerator TakeTo(Level level, Vector2 tip)
    {
        Vector2 from = level.Cleaning.Pose.ToolScreen()!.Value, to = tip + tipOff;
        level.Hands.Down(ToolId, from.X, from.Y, Level.Now);
        yield return null;
        for (float began = level.time; level.time - began < 0.35f;)
        {
            var at = Vector2.Lerp(from, to, Maths.Clamp01((level.time - began) / 0.35f));
            level.Hands.Move(ToolId, at.X, at.Y);
            yield return null;
        }
        // The loop ends at the first frame past 0.35, maybe short of the goal, so the last move
        // sets the exact place. Stroke does the same with MoveTip(1).
        level.Hands.Move(ToolId, to.X, to.Y);
        yield return Frames(6);
    }

    /// <param name="path">The tip's stage point, by how much of the stroke is done.</param>
    IEnumerator Stroke(Level level, Func<float, Vector2> path, float seconds, string what)
    {
        // Breaks off when cleaning ends, so a stroke can be shorter than its seconds.
        for (float began = level.time; level.time - began < seconds && level.Cleaning.On;)
        {
            MoveTip(Maths.Clamp01((level.time - began) / seconds));
            yield return Grab(level, what);
        }
        MoveTip(1);

        void MoveTip(float k)
        {
            var finger = path(k) + tipOff;
            level.Hands.Move(ToolId, finger.X, finger.Y);
        }
    }

    /// <summary>Every second call takes a picture.</summary>
    IEnumerator Grab(Level level, string what)
    {
        yield return Engine.Wait.EndOfFrame;
        if (frameNo++ % 2 == 0)
        {
            var screen = Display.Capture();
            // A square no larger than the screen's shorter side, so the clamps below always have a
            // valid range. On a screen 720 wide with a side of 300, x stays within 0 and 420.
            int side = Math.Min(Math.Min(screen.Width, screen.Height), LargestCrop);
            var corner = flow.World.ToScreen(cropAt) - new Vector2(side / 2f);
            int x = Math.Clamp(Maths.RoundEven(corner.X), 0, screen.Width - side);
            int y = Math.Clamp(Maths.RoundEven(corner.Y), 0, screen.Height - side);
            grabs.Add(Pictures.Cut(screen, new RectInt(x, y, side, side)));
            screen.Destroy();
            Log($"  f{grabs.Count - 1:00} {what}: {level.Cleaning.Feel.FeelNow}");
        }
        yield return null;
    }

    void SaveSeq(string tag)
    {
        if (grabs.Count == 0)
            return;
        Directory.CreateDirectory(Path.Join(dir, "cleanfeel_" + tag));
        foreach (var (i, grab) in grabs.Index())
            SavePicture(grab, $"cleanfeel_{tag}/f{i:00}");

        // Rows are rounded up: 10 pictures in 4 columns need 3 rows.
        int side = grabs[0].Width, count = Math.Min(grabs.Count, SheetCells), rows = (count + SheetColumns - 1) / SheetColumns;
        var sheet = new Texture(SheetColumns * side, rows * side, grabs[0].Format);
        for (int i = 0; i < count; i++)
        {
            // Spreads the cells evenly from the first picture to the last: of 31 pictures, 16
            // cells show 0, 2, 4 and so on to 30. Taking count as at least 2 avoids dividing by
            // zero for a single picture.
            var grab = grabs[Maths.RoundEven(i * (grabs.Count - 1f) / (Math.Max(count, 2) - 1))];
            // The first row gets the largest y: with 4 rows, cell 5 goes to x = 1 side and y = 2
            // sides.
            Pictures.Lay(grab, sheet, side * (i % SheetColumns), side * (rows - i / SheetColumns - 1));
        }
        SavePicture(sheet, $"cleanfeel_{tag}_sheet");
        Log($"  {grabs.Count} frames saved, sheet of {count}");
        sheet.Destroy();
        // The list owns its pictures, so they are destroyed before it is emptied.
        grabs.ForEach(grab => grab.Destroy());
        grabs.Clear();
    }
}
