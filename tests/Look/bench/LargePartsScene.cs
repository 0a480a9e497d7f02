/*
 * Takes a device apart and puts it together again, dragging its two largest parts by mouse and
 * leaving all others to the game's own moves. Both loops turn the device to the next part, let
 * Carry try it if it is large, and call Finish on the move if the part hasn't changed sides. Carry
 * reads the level that Show has opened, and prints a line when a drag had no effect.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>
/// "large-KEY", for every device: its two largest parts on their way by mouse, pulled off to the left end of the mat and to the right one, and
/// carried back to their seats.
/// </summary>
sealed class LargePartsScene() : DeviceExhibit<LargePartsScene>("large")
{
    Level level = null!;

    public override (int Width, int Height) Size => (800, 500);

    /// <summary>
    /// One carry makes seven pictures, five on the way and two after the release, so each row is
    /// one carry.
    /// </summary>
    protected override int StripColumns => 7;

    protected override void Show()
    {
        level = MatBench.Open(Key, (int)(800 * Scale), (int)(500 * Scale));
        Rig.Seconds(2);
        // Size is the volume of the box. Screws, found items and parts outside the tear set don't
        // count.
        Part[] large = [.. level.parts.Where(part => !part.screw && level.Order.TearSet.Contains(part) && !FoundItems.IsFound(part))
            .OrderByDescending(part => part.box.Size.X * part.box.Size.Y * part.box.Size.Z).Take(2)];
        // Goals across the mat, as shares of its width: the first large part to come out goes to
        // 0.2, the second to 0.8.
        var (world, ends) = (level.world, new Queue<float>([0.2f, 0.8f]));
        while (level.parts.Find(part => level.Order.TearSet.Contains(part) && level.Order.CanRemove(part)) is { } next)
        {
            _ = level.View.AutoTurnToFace(next, 0.6f);
            Rig.Seconds(1);
            if (large.Contains(next))
                Carry(next, () => new Vector2(ends.Dequeue() * world.w, 0.6f * world.h));
            // A drag that failed leaves the part in the device, and the loop would find it again
            // without end.
            if (next.inDevice)
                Finish(level.Moves.Remove(next));
        }
        while (!level.Assembling)
        {
            _ = level.Shortcuts.CheatSkipStep();
            Rig.Seconds(4);
        }
        while (level.parts.Find(level.Order.CanInstall) is { } next)
        {
            _ = level.View.TurnToHole(next, 0.6f);
            Rig.Seconds(1);
            // The mouse aims at the seat less CarryOffset, so that the goal with the offset added
            // is the seat.
            if (large.Contains(next))
                Carry(next, () => world.Project(level.SeatCentre(next)) - Carrying.CarryOffset);
            if (!next.inDevice)
                Finish(level.Moves.Install(next));
        }
    }

    void Carry(Part part, Func<Vector2> goal)
    {
        // Remembers the side the part starts on, so that one check serves for both directions.
        var (from, to, was) = (level.Picking.GrabPoint(part), goal(), part.inDevice);
        Point(from);
        Input.ReportMouseButton(MouseButton.Left, pressed: true);
        Rig.Frames(2);
        for (int step = 1; step <= 30; step++)
        {
            Point(Vector2.Lerp(from, to, Maths.Smooth(step / 30f)));
            if (step % 6 == 0)
                AddToStrip();
        }
        Input.ReportMouseButton(MouseButton.Left, pressed: false);
        Rig.Frames(8);
        AddToStrip();
        Rig.Until(() => !level.AnyBusy);
        Rig.Seconds(0.5);
        AddToStrip();
        if (part.inDevice == was)
            Console.WriteLine($"{Key}: {part.Id} {(was ? "stayed on" : "didn't go in")}");
    }

    void Point(Vector2 at)
    {
        Input.ReportMouseMove(level.world.ToScreen(at));
        Rig.Frames();
    }

    /// <summary>
    /// Taps within the wait itself, as the move can't complete while a found item is still shown.
    /// </summary>
    void Finish(TweenTask move) => Rig.Until(() =>
    {
        // A found item waits for a click.
        if (level.FoundItems.foundShown != null)
            TouchScreen.Tap(Screen.Size / 2);
        return move.IsCompleted && !level.AnyBusy;
    });
}
