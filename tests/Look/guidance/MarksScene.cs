/*
 * Takes one device apart in the level's removal order and pictures the bare seats. Show drives the
 * removals and decides which of them are worth a picture; ShootSeat turns the device, zooms in,
 * crops a square around it and zooms out again for the next removal.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>
/// "marks-KEY", for every device, enlarged: whenever screws or a part that leaves a mark have come out, what is left there.
/// </summary>
sealed class MarksScene() : DeviceExhibit<MarksScene>("marks")
{
    protected override int StripColumns => 4;

    protected override void Show()
    {
        var level = MatBench.Open(Key, Screen.Width, Screen.Height);
        Rig.Until(() => level.time > 1 && !level.Script.DeviceTurning);
        level.Hints.lessonHoldStill = true;
        Console.WriteLine($"{Key}: {level.Marks.Holes.Audit.HoleAudit()}; {level.Marks.mountMarks.Count} prints");
        foreach (var part in level.Order.RemovalOrder().Where(level.Order.TearSet.Contains))
        {
            var removing = level.Moves.Remove(part);
            Rig.Until(() =>
            {
                // A found item waits for a tap.
                if (level.FoundItems.foundShown != null)
                    TouchScreen.Tap(Screen.Size / 2);
                return removing.IsCompleted;
            });
            // Four screws that face the same way and are all free to come out give one picture,
            // after the fourth, not four.
            bool lastOfItsKind = part.screw
                && !level.parts.Exists(other => other.screw && level.Order.CanRemove(other) && other.outDir == part.outDir);
            if (lastOfItsKind || level.Marks.mountMarks.Exists(mark => mark.part == part) || level.plan?.slots?.Contains(part.Id) == true)
                ShootSeat(level, part);
        }
    }

    void ShootSeat(Level level, Part part)
    {
        _ = level.View.TurnOutToCam(part.outDir, 0.1f, enough: 0.95f);
        level.View.LessonStartZoom(1.35f);
        // The turn isn't awaited, so this wait has to cover it as well as the zoom.
        Rig.Seconds(1.2);
        var whole = Rig.Picture();
        var (side, top) = (whole.Width, (int)(Screen.Height - level.world.ToScreen(level.world.Project(level.device.Position)).Y));
        // Rows count from the bottom. In a picture 800 by 1600 with the device 700 from the top,
        // the square starts at row 500. The picture can't be wider than it is tall, or Math.Clamp
        // throws.
        int first = Math.Clamp(whole.Height - top - side / 2, 0, whole.Height - side);
        var square = new Texture(side, side);
        square.Write(whole.Pixels.Slice(4 * side * first, 4 * side * side));
        AddToStrip(square);
        level.View.LessonStartZoom(1);
    }
}
