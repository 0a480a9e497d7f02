/*
 * Strokes the paint brush over the dry area with an uneven finger and records how its hair bends.
 * Sweep grabs the brush, carries it to the left edge, then runs a stroke, a hold, a way back and a
 * second hold under a phase name each. Leg and Hold pass each frame to Record, which fills the
 * table and poses, and pass some frames to Film, which cuts out the brush's head. The strip, its
 * next free place in crop, the start time and the finger's position are shared between them. SumUp
 * comes last, as it needs the finished poses.
 */
using System.Collections;

namespace Velmora.Tools;

// How the paint brush's hair bends in one uneven stroke: a table of every frame, a film strip, and one line that sums it up.
public sealed partial class UiProbe
{
    /// <summary>
    /// The strip holds two rows of 14 crops, so it is 2100 by 340 pixels.
    /// </summary>
    const int CropWidth = 150, CropHeight = 170, Crops = 14;

    /// <summary>
    /// Seconds since brushT0, the bend in radians and the phase name by which SumUp picks its
    /// frames.
    /// </summary>
    readonly List<(double t, float tuftZ, string phase)> poses = [];
    Texture? strip;
    int crop;
    double brushT0;
    Vector2 fingerAt;

    IEnumerator Sweep(Level level, string job, Action done)
    {
        var dry = level.Styling.DryScreenPoints();
        // Aggregate would throw on an empty list, so this comes before the bounds are taken.
        if (level.Cleaning.Pose.ToolScreen() is not { } grab || dry is [])
        {
            Fail("FAIL: no paint brush or no dry point to stroke");
            yield break;
        }
        var (min, max) = (dry.Aggregate(Vector2.Min), dry.Aggregate(Vector2.Max));
        float middle = (min.Y + max.Y) / 2;
        Vector2 a = new Vector2(min.X, middle) + tipOff, b = new Vector2(max.X, middle) + tipOff;
        // The way back ends 60 % of the way towards the left edge and 18 units aside: with edges
        // at 100 and 300, at x 180.
        var back = new Vector2(float.Lerp(max.X, min.X, 0.6f), middle + 18) + tipOff;
        // The press lands where the tool is on the stage, so the hand takes hold of it; eight
        // equal moves then bring it to the start without a jump.
        level.Hands.Down(BrushId, grab.X, grab.Y, Level.Now);
        for (int i = 1; i <= 8; i++)
        {
            var finger = Vector2.Lerp(grab, a, i / 8f);
            level.Hands.Move(BrushId, finger.X, finger.Y);
            yield return null;
        }
        yield return Wait(0.35f);

        // The fixed seed gives the same series of paces and tremors in each sweep.
        var random = new Random(11);
        strip = new Texture(Crops * CropWidth, 2 * CropHeight);
        strip.Edit().Fill(25);
        (crop, brushT0, fingerAt) = (0, Clock.UnscaledTime, a);
        string table = $"{job}_brush_{PaintTag}.tsv";
        Write(table, "t\tdt_ms\tphase\ttuftX\ttuftZ\tinnerX\tinnerZ\tspeed");
        // Crosses the area in 0.9 s, but no slower than 260 units a second: a width of 360 gives
        // 400, a width of 180 would give 200 and is raised to 260.
        float speed = MathF.Max((max.X - min.X) / 0.9f, 260);
        yield return Leg(level, table, (a, b), speed, "stroke", filmRow: 0, random);
        // The stroke may have used up all 14 places. From 0, the hold fills the first seven of the
        // second row.
        crop = 0;
        yield return Hold(level, table, 0.6f, "hold", film: true);
        // The way back takes the second half of the same row, even if the hold left some of its
        // places empty.
        crop = Crops / 2;
        yield return Leg(level, table, (b, back), speed, "back", filmRow: 1, random);
        yield return Hold(level, table, 0.5f, "hold2", film: false);
        level.Hands.Up(BrushId, fingerAt.X, fingerAt.Y, Level.Now);
        SavePicture(strip, $"{job}_5_brush_strip_{PaintTag}");
        strip.Destroy();
        SumUp();
        done();
    }

    /// <summary>The finger stalls, hurries and trembles a little.</summary>
    IEnumerator Leg(Level level, string table, (Vector2 from, Vector2 to) way, float speed, string phase, int filmRow, Random random)
    {
        float length = Vector2.Distance(way.from, way.to), travelled = 0;
        for (int frame = 0; travelled < length; frame++)
        {
            // A quarter of the frames stand still, a quarter go at double pace and the rest at
            // normal pace, so the average stays at the given speed.
            float pace = random.NextSingle() switch { < 0.25f => 0, > 0.75f => 2, _ => 1 }, step = Clock.UnscaledDelta * speed * pace;
            travelled = MathF.Min(length, travelled + step);
            // Up to 1.5 units either way on each axis, added to the point on the line and not to
            // the last position, so the errors don't pile up.
            var tremor = 3 * (new Vector2(random.NextSingle(), random.NextSingle()) - new Vector2(0.5f));
            fingerAt = Vector2.Lerp(way.from, way.to, travelled / length) + tremor;
            // A stalled frame sends no move, yet it is recorded below like the others.
            if (step > 0)
                level.Hands.Move(BrushId, fingerAt.X, fingerAt.Y);
            yield return null;
            // Read after the frame has passed, so that the pose can answer the move just sent.
            Record(level, table, phase);
            // Takes odd frames alone: in the stroke, frames 1, 3 and so on to 27 fill the 14
            // places.
            if (frame % 2 == 1 && crop < Crops)
                yield return Film(level, filmRow);
        }
    }

    IEnumerator Hold(Level level, string table, float seconds, string phase, bool film)
    {
        // No move is sent here, so whatever the hair still does is its own swing.
        for (float held = 0; held < seconds; held += Clock.UnscaledDelta)
        {
            yield return null;
            Record(level, table, phase);
            if (film && crop < Crops / 2 && Clock.Frame % 2 == 0)
                yield return Film(level, row: 1);
        }
    }

    void Record(Level level, string table, string phase)
    {
        var brush = PaintBrushPose.PaintBrushNow(level.Cleaning.Tools.paintT);
        double t = Clock.UnscaledTime - brushT0;
        poses.Add((t, brush.tuftZ, phase));
        WriteRow(table, $"{t:0.000}\t{1000 * Clock.UnscaledDelta:0.0}\t{phase}\t{brush.tuftX:0.0000}\t{brush.tuftZ:0.0000}\t" +
            $"{brush.innerX:0.0000}\t{brush.innerZ:0.0000}\t{brush.speed:0.00}");
    }

    /// <summary>The screen round the brush's head.</summary>
    IEnumerator Film(Level level, int row)
    {
        // The picture is complete only at the end of the frame; a capture before that could miss
        // part of it.
        yield return Engine.Wait.EndOfFrame;
        var screen = Display.Capture();
        var head = flow.World.ToScreen(flow.World.Project(PaintBrushPose.PaintBrushNow(level.Cleaning.Tools.paintT).tip));
        // Centred on the brush's tip but kept inside the screen: a tip at x 40 would start at -35
        // and is moved to 0. The inner Max keeps Clamp from throwing on a screen narrower than the
        // crop.
        int x = Math.Clamp(Maths.RoundEven(head.X) - CropWidth / 2, 0, Math.Max(0, screen.Width - CropWidth));
        int y = Math.Clamp(Maths.RoundEven(head.Y) - CropHeight / 2, 0, Math.Max(0, screen.Height - CropHeight));
        var picture = Pictures.Cut(screen, new RectInt(x, y, CropWidth, CropHeight));
        // Row 0 is laid at height 170 and row 1 at 0; crop moves on to the next place.
        Pictures.Lay(picture, strip!, crop++ * CropWidth, (1 - row) * CropHeight);
        picture.Destroy();
        screen.Destroy();
    }

    void SumUp()
    {
        const float still = 0.004f, toDegrees = 1 / Maths.DegToRad;
        double began = poses.Find(pose => pose.phase == "stroke").t;
        // Leaves out the first quarter second of the stroke, in which the hair is still bending
        // into its steady pose.
        float[] z = [.. poses.Where(pose => pose.phase == "stroke" && pose.t > began + 0.25).Select(pose => pose.tuftZ)];
        int turns = 0;
        float jitter = 0;
        for (int i = 2; i < z.Length; i++)
        {
            float now = z[i] - z[i - 1], before = z[i - 1] - z[i - 2];
            // A turn needs two steps of opposite sign, both larger than 0.004 rad, so tiny noise
            // isn't counted. Bends of 0.10, 0.12 and 0.11 step by +0.02 and -0.01 and make one
            // turn.
            turns += MathF.Abs(now) > still && MathF.Abs(before) > still && now < 0 != before < 0 ? 1 : 0;
            // Each change of step is divided at once, so the sum is already the mean. With fewer
            // than three frames the loop doesn't run and nothing is divided by zero.
            jitter += MathF.Abs(now - before) / (z.Length - 2);
        }
        // With no steady frames a single 0 stands in, as Average throws on an empty series.
        float mean = z.DefaultIfEmpty().Average();
        float spread = MathF.Sqrt(z.Select(bend => (bend - mean) * (bend - mean)).DefaultIfEmpty().Average());
        // The furthest that the held hair goes to the side opposite the mean bend: with a mean of
        // 0.3 and a lowest pose of -0.05 this is 0.05. The added 0 is the result if it never
        // crosses.
        float swing = poses.Where(pose => pose.phase == "hold").Select(pose => mean >= 0 ? -pose.tuftZ : pose.tuftZ).Append(0).Max();
        // Spans all phases; n poses have n - 1 gaps between them.
        double frameMs = poses.Count < 2 ? 0 : 1000 * (poses[^1].t - poses[0].t) / (poses.Count - 1);
        Log($"[brush {PaintTag}] frames {poses.Count}, mean frame {frameMs:0.0} ms; steady stroke {z.Length} frames: head bend (z) mean " +
            $"{mean * toDegrees:0.0} deg, sd {spread * toDegrees:0.00} deg, frame-to-frame jitter {jitter * toDegrees:0.000} deg, its " +
            $"motion " +
            $"turned round {turns} times; held still: swing past rest {swing * toDegrees:0.00} deg");
    }
}
