/*
 * Drives single mechanisms of the bench on a small box device: what can be seen, what the hint
 * names, how parts fly, drop, lift and settle, and when ghosts show. Each scene runs inside
 * Rig.Run and gets its level from TestBench, whose index picks the job; several checks depend on
 * it. Play runs frames until a sequence ends, while a discarded task only starts and needs
 * Rig.Seconds or Rig.Until to move on. Rebuild scenes first call TornDown and then CheatSkipStep,
 * because a part goes back only after that step.
 */
namespace GameTests;

public class SightAndMotionTests
{
    [Fact]
    public void APartsBestFaceIsOneThatNothingHides() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var board = level.byId["board"];
        // The two arrays run in parallel, best face first. The four sides score 1, while above and
        // below score 0 as long as the board is enclosed.
        var (directions, shares) = level.Sight.FaceOrder(board);
        Assert.Equal([Vector3.Forward, Vector3.Back, Vector3.Right, Vector3.Left, Vector3.Up, Vector3.Down], directions);
        Assert.Equal([1, 1, 1, 1, 0, 0], shares);
        Assert.False(level.Sight.InPlainView(board));

        // The order matters: the screws hold the lid, and each removal is played to its end before
        // the next begins.
        level.TakeOut("s1", "s2", "lid");
        Assert.Equal(Vector3.Up, level.Sight.FaceOrder(board).directions[0]);
        Assert.True(level.Sight.InPlainView(board));
    });

    /// <summary>
    /// The board heads the list although the lid hides it, so getting it at index 0 shows that
    /// visibility doesn't decide there. At index 1 the visible lid wins over its place in the list.
    /// </summary>
    [Theory]
    [InlineData(0, "board")]
    [InlineData(1, "lid")]
    public void FromTheSecondJobThePartThatShowsMostIsPointedAt(int index, string id) => Rig.Run(() =>
    {
        var level = TestBench.Open(index);
        Assert.Equal(id, level.Sight.EasiestToSee([level.byId["board"], level.byId["lid"], level.byId["s1"]])!.Id);
    });

    [Fact]
    public void TheHintLeadsThroughTheWholeJob() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var hinted = new List<Part>();
        // The cap of 20 ends the loop if a hint keeps naming the same part; a whole job takes 10.
        while (level.Hints.FindHintPart() is { } part && hinted.Count < 20)
        {
            hinted.Add(part);
            // Does what the hint asks for in the current step: take out, mend or clean, or put
            // back. Both flags are set together, so one pass clears either kind of issue.
            if (!level.Order.tearDone)
                level.Moves.Remove(part).Play();
            else if (Level.HasIssue(part))
                (part.broken, part.dirtClean) = (false, true);
            else
                level.Moves.Install(part).Play();
            Rig.Seconds(0.6);
        }
        // Four removals, then the board and the lid put right, then four installs in the reverse
        // order of layers, with the screws last.
        Assert.Equal("s1,s2,lid,board,board,lid,board,lid,s1,s2", hinted.Ids());
    });

    [Fact]
    public void AFlightArcsAndFollowsAMovingTarget() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        // The flight's target lambda captures this variable, so assigning it later moves the
        // target of a flight already under way.
        var (lid, goal) = (level.byId["lid"], new Vector3(3, 0, 0));
        var start = lid.obj.Position;
        var flight = level.Moves.Fly(lid, () => new Xf(start + goal, Maths.Euler(0, 90, 0), 2), 1, arc: 1);
        // Half of the one second flight, where the arc is at its highest: 1.5 of the 3 units
        // across, and 0.35 of the device's radius up.
        Rig.Seconds(0.5);
        // On its way it passes before the device, which shows it at the same place.
        var top = start + new Vector3(1.5f, 0.35f * level.world.radius, 0);
        Assert.Equal(0, Vector2.Distance(level.world.Project(top), level.world.Project(lid.obj.Position)), 1f);

        // The target changes in mid-flight. The part must end at the new one, which works only if
        // the flight asks for its target again instead of keeping the first answer.
        goal = new Vector3(0, 0, 4);
        flight.Play();
        Near.Equal(start + goal, lid.obj.Position);
        Near.Equal(new Vector3(2), lid.obj.LocalScale);
    });

    [Fact]
    public void APartThatIsNearlyThereComesStraightToItsSeat() => Rig.Run(() =>
    {
        var level = TestBench.Open(1).TornDown();
        level.Shortcuts.CheatSkipStep().Play();
        var board = level.byId["board"];
        var seat = level.DeviceXf(board, approach: true);
        // Starts the board only a fifth of the radius beside the pose from which it approaches its
        // seat.
        Level.Snap(board, seat with { pos = seat.pos + new Vector3(0.2f * level.world.radius, 0, 0) });
        _ = level.Moves.Install(board);
        // Nearer to the eye, it would be without its shadow.
        float highest = 0;
        // The assignment sits inside the condition so that the height is sampled on every frame;
        // "is var _" is true for any value, which leaves the busy flag to end the wait.
        Rig.Until(() => (highest = MathF.Max(highest, board.obj.Position.Y)) is var _ && !board.busy);
        // A full arc would rise well beyond a tenth of the radius. The 0.01 below the seat only
        // allows for rounding.
        Assert.InRange(highest, seat.pos.Y - 0.01f, seat.pos.Y + 0.1f * level.world.radius);
    });

    /// <summary>
    /// Index 9 is the tenth job. There a lid tilted by 90 degrees lands and then tips, giving two
    /// thuds in 1.68 seconds, while a tilt of 5 is too small for a second thud. From index 10 even
    /// 90 degrees gives one thud in 0.9.
    /// </summary>
    [Theory]
    [InlineData(9, 90, 2, 1.68f)]
    [InlineData(9, 5, 1, 0.9f)]
    [InlineData(10, 90, 1, 0.9f)]
    public void InTheFirstTenJobsAPartLandsAndThenTipsToRest(int index, float angle, int thuds, float seconds) => Rig.Run(() =>
    {
        var level = TestBench.Open(index);
        var lid = level.byId["lid"];
        // Takes the lid out by hand, without the removal flight, so that only the drop makes
        // sounds and uses time.
        lid.inDevice = false;
        lid.Take();
        lid.obj.SetParent(level.loose, keepWorldPose: true);
        // Tilts the pose it lands in away from the pose it finally lies in; this angle decides
        // whether there is anything to tip.
        lid.rest.layPre = Maths.Euler(angle, 0, 0) * level.Mat.RestPoses.Lay(lid).q;
        var sounds = new List<string>();
        GameAudio.Heard += sounds.Add;

        var drop = level.Mat.Drop(lid);
        float lowest = float.MaxValue;
        // Keeps the lowest point of the whole fall, since the final pose alone wouldn't show that
        // the lid had dipped below the desk on its way.
        Rig.Until(() => (lowest = MathF.Min(lowest, Level.WorldBounds(lid).Min.Y)) is var _ && drop.IsCompleted);
        Assert.Equal(Enumerable.Repeat("thud", thuds), sounds);
        // The level's clock serves as the length of the drop, because the scene runs no frames
        // before it. A wait added above would break this.
        Assert.Equal(seconds, level.time, 0.05f);
        Assert.Equal(BenchWorld.DeskTop, Level.WorldBounds(lid).Min.Y, 0.01f);
        Assert.True(lowest > 0, $"it sank to {lowest}");
        Near.Equal(level.Mat.DeskXf(lid).pos, lid.obj.Position);
    });

    [Fact]
    public void WhatIsLeftOfTheDeviceStaysWhereItIsUntilItIsTurned() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var body = level.byId["base"].obj;
        // Only the flags change, with no flights, so the remaining device gets a new centre while
        // its body hasn't moved.
        level.parts.ForEach(part => part.inDevice = part.Id is "base" or "board");
        var before = body.Position;
        level.View.Recenter();
        Rig.Seconds(1);
        Near.Equal(before, body.Position);
        // Proves that the check above isn't empty: the anchor and the device really are apart, and
        // the device has not gone after it.
        Assert.True(Vector3.Distance(level.world.anchor, level.device.Position) > 0.1f);
        // A turn is the moment at which the device may move to its new anchor.
        level.View.FlipNext(null);
        Rig.Seconds(1.5);
        Near.Equal(level.world.anchor, level.device.Position);
    });

    [Fact]
    public void APartBehindTheDeviceHopsClear() => Rig.Run(() =>
    {
        // Adds a part on top of the device that leaves upwards, to have something besides the
        // screw to lay on the mat.
        var level = TestBench.Open(edit: record => record.parts.Add(BoxDevice.Part("knob", new(0, 1.7f, 0), new(1, 0.6f, 1), Vector3.Up)));
        level.TakeOut("s1", "knob");
        // Remembers where the screw lies, to show later that making room for the knob didn't push
        // it away.
        var (knob, screwAt) = (level.byId["knob"], level.byId["s1"].obj.Position);
        (knob.spot!.x, knob.spot.z) = (level.world.anchorOnMat.X, level.world.anchorOnMat.Z);
        // The spot was just set to the point of the mat behind the device as the player sees it;
        // the snap moves the part there without a flight.
        Level.Snap(knob, level.Mat.DeskXf(knob));
        Assert.False(level.Sight.InPlainView(knob));
        var hidden = level.world.Project(knob.spot.At);

        level.Mat.Unhide();
        Rig.Until(() => !level.AnyBusy);
        Assert.True(level.Sight.InPlainView(knob));
        // There is room at the far end of the mat, too.
        Assert.InRange(Vector2.Distance(hidden, level.world.Project(knob.spot.At)), 0, 200);
        Near.Equal(screwAt, level.byId["s1"].obj.Position);
    });

    [Fact]
    public void APressedPartLiftsTicksOnceAndSinksBackAtASecondFinger() => Rig.Run(() =>
    {
        var level = TestBench.Open(1).TornDown();
        level.Shortcuts.CheatSkipStep().Play();
        var board = level.byId["board"];
        level.Moves.Install(board).Play();
        Rig.Seconds(1);
        int ticks = 0;
        GameAudio.Heard += sound => ticks += sound == "tick" ? 1 : 0;

        // Project gives stage coordinates, and the touch screen takes screen pixels, hence the
        // conversion.
        TouchScreen.Press(level.world.ToScreen(level.world.Project(board.obj.Position)));
        Rig.Seconds(0.4);
        // After 0.4 seconds the press hasn't ticked yet. After 0.8 it has, once, and the part
        // stands at its full lift.
        Assert.Equal(0, ticks);
        Rig.Seconds(0.4);
        Assert.Equal(1, ticks);
        Near.Equal(board.homePos + Vector3.Up * (0.06f * board.dist + 0.01f * level.radius), board.obj.LocalPosition);
        // The first finger is still down, so this is a second one, and it cancels the lift within
        // two frames.
        TouchScreen.Press(new Vector2(20, 600));
        Rig.Frames(2);
        Near.Equal(board.homePos, board.obj.LocalPosition);
    });

    [Fact]
    public void AFittedPartLosesItsFilmOfGrime() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var lid = level.byId["lid"];
        var film = new Node("grubby", lid.obj).Add(new MeshRenderer(Primitives.Quad, Material.Lit(Colour.Black.WithAlpha(0.8f))));
        level.Moves.OnFit(lid);
        Rig.Seconds(0.35);
        // Half of the 0.8 it began with, after 0.35 seconds. By 0.75 the film's node has been
        // switched off.
        Assert.Equal(0.4f, film.Material!.Colour.A, 0.03f);
        Rig.Seconds(0.4);
        Assert.True(lid.fitted && !film.Node.Active);
    });

    [Fact]
    public void AGhostShowsOnlyWhileItsScrewMayGoBack() => Rig.Run(() =>
    {
        var level = TestBench.Open(1).TornDown();
        var screw = level.byId["s1"];
        level.Shortcuts.CheatSkipStep().Play();
        level.Moves.Install(level.byId["board"]).Play();
        // The screw holds the lid, so with only the board fitted its hole gets neither a ghost nor
        // faders.
        Assert.False(level.Marks.Ghosts.HoleShown(screw));
        Assert.Equal((null, null), level.Marks.Ghosts.HoleFader(screw));

        level.Moves.Install(level.byId["lid"]).Play();
        Assert.True(level.Marks.Ghosts.HoleShown(screw) && level.Marks.Ghosts.HoleReachable(screw));
        // The ghost pulses: it must come up to nearly opaque and then fade out entirely, each
        // within two seconds.
        Rig.Until(() => level.Marks.Ghosts.ghosts[screw].mat.Colour.A > 0.9f, seconds: 2);
        Rig.Until(() => level.Marks.Ghosts.ghosts[screw].mat.Colour.A == 0, seconds: 2);
    });

    [Fact]
    public void TheReportSaysWhyAPartCannotBeTaken() => Rig.Run(() =>
    {
        var level = TestBench.Open(edit: record => record.parts.Add(BoxDevice.Screw("inside", new(0, 0.4f, 0), "lid")));
        string report = level.Queries.WhyNot(level.byId["inside"], level.world.Project(level.world.anchor));
        // The text stops after the first coordinate, 237.50, which is the middle of a stage 475
        // wide; the second is left open.
        Assert.StartsWith("in True busy False active True canRemove False faces True colliders 1/1 screwVisible False needs [lid] hits at (237.50, ", report);
        Assert.Contains("[lid:lid mesh@", report);
        // The screw is still in the device, so the report gives it no spot on the mat.
        Assert.DoesNotContain(" spot ", report);
    });

    [Fact]
    public void APartThatLosesItsSupportWhileItIsTurnedOverComesDown() => Rig.Run(() =>
    {
        var level = TestBench.Open(1).TornDown();
        var (board, lid) = (level.byId["board"], level.byId["lid"]);
        (lid.spot!.x, lid.spot.z) = (board.spot!.x, board.spot.z);
        lid.spot.y = 1;
        level.Mat.Settle();
        Rig.Until(() => !level.AnyBusy);
        // Makes sure that the lid rests on the board and not on the desk, without which the rest
        // would prove nothing.
        Assert.True(lid.spot.y > 0);

        // Both tasks are only started, so the board leaves from under the lid while the lid is
        // still turning.
        _ = level.Moves.FlipOnMat(lid);
        _ = level.Moves.Install(board);
        Rig.Seconds(2);
        Assert.Equal(BenchWorld.DeskTop, Level.WorldBounds(lid).Min.Y, 0.001f);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OnlyWithGuidesDoesAFittedLidTurnItsHolesToThePlayer(bool guides) => Rig.Run(() =>
    {
        // Set before the level opens, so that everything in the scene runs under it.
        Refusals.FreeGuides = guides;
        var level = TestBench.Open(1).TornDown();
        level.Shortcuts.CheatSkipStep().Play();
        level.Moves.Install(level.byId["board"]).Play();
        // Upside down, the holes face away; only a turn made while the lid goes in can bring them
        // round.
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        level.Moves.Install(level.byId["lid"]).Play();
        Assert.Equal(guides, level.Marks.Ghosts.HoleFaces(level.byId["s1"]));
    });

    [Fact]
    public void OnlyTheBrokenPartsAreLeftForAPictureOfTheDamage() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        Assert.Equal(1, level.IsolateBroken());
        // The board is the one broken part of the box device, and the others are hidden with their
        // nodes.
        Assert.Equal("board", level.parts.Where(part => part.obj.ActiveInScene).Ids());
    });
}
