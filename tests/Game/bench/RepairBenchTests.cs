/*
 * Follows parts through the repair bench: from the mat to the bench, through cleaning and the
 * repair puzzles, and back to the mat or into the device. Most tests take the device apart first,
 * because the bench refuses parts before that, then call ToBench and let the rig run frames until
 * the flights end. HeldPuzzles stands in for the player: Await waits for a puzzle and Answer gives
 * its result at a moment the test picks. Other tests ask the bench or its badges directly what
 * they would show.
 */
using Velmora.MiniGames;

namespace GameTests;

public class RepairBenchTests
{
    /// <summary>The repair bench stands where the device does, which shows again as soon as the part leaves.</summary>
    [Fact]
    public void OnItsWayBackToTheMatAPartPassesBeforeTheDevice() => Rig.Run(() =>
    {
        var level = TestBench.Open().TornDown();
        var lid = level.byId["lid"];
        level.RepairBench.ToBench(lid).Play();
        // Taken before PutBack, to prove below that the part begins its way back where it was last
        // seen, within one unit on the screen.
        var shown = level.StageRectOf(lid, Xf.Of(lid.obj));

        _ = level.RepairBench.PutBack();
        Near.Equal(shown.Centre, level.StageRectOf(lid, Xf.Of(lid.obj)).Centre, 1);
        int over = 0;
        // Steps one frame at a time for as long as the lid flies, and checks each vertex of its
        // visible meshes that has the device behind or before it on the screen.
        for (; lid.busy; Rig.Frames())
        {
            foreach (var (node, mesh) in Level.MeshesUnder(lid.obj, withHidden: false))
            {
                foreach (var point in mesh.Positions.ToArray().Select(node.PointToWorld))
                {
                    var at = level.world.Project(point);
                    // Where the pointer ray misses the device there is nothing to pass before, so
                    // the point does not count.
                    if (level.Picking.DeviceHit(at.X, at.Y) is not var (_, hit))
                        continue;
                    over++;
                    Assert.True(FromEye(point) < FromEye(hit), $"{point} is behind {hit}");
                }
            }
        }
        // Without this the test would also pass if the lid never crossed the device.
        Assert.True(over > 0);

        float FromEye(Vector3 point) => Vector3.Distance(level.world.cam.Node.Position, point);
    });

    [Theory, InlineData("brickgame", "back"), InlineData("flipphone", "bezel")]
    public void APartThatTheDeviceHidesInPartComesBackToWhereItLay(string key, string id) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
        MatBench.PlayApart(level);
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        var (part, mat, step) = (level.byId[id], level.Mat.MatRoom, 0.1f * level.world.radius);
        var print = level.Mat.UsualFootprint(part, 0);
        // Walks the mat in steps of a tenth of the world radius and takes the first spot that is
        // free and on screen, that the device hides, and that does not itself count as hiding
        // something. First throws if there is no such spot.
        var spot = part.spot = MatView.Stepping(mat.minX, mat.maxX, step)
            .SelectMany(x => MatView.Stepping(mat.minZ, mat.maxZ, step).Select(z => print.SpotAt(x, z, 0)))
            .First(spot => !level.Mat.Crowded(part, spot) && level.Mat.View.OnScreen(spot.x, spot.z, spot.hx, spot.hz, spot.h, tools: false)
                && level.Mat.View.HiddenByDevice(spot.x, spot.z, spot.h) && !level.Mat.Hides(spot));
        level.Mat.Return(part);
        // Return must keep the chosen place and turn exactly, and lay the part at height 0, rather
        // than look for a spot in better view.
        Assert.Equal((spot.x, spot.z, spot.r, 0), (part.spot.x, part.spot.z, part.spot.r, part.spot.y));
    });

    /// <summary>
    /// Holds on to the part in a local, since the bench may let go of it once it is clean and the
    /// wait still has to ask about its dirt.
    /// </summary>
    static void Clean(Level level)
    {
        var part = level.RepairBench.benchPart!;
        level.Cleaning.AutoCleanUp();
        Rig.Until(() => !part.HasDirt);
    }

    /// <summary>
    /// An empty bench is not enough: the part may still be flying home, so the bench and the whole
    /// level must be at rest too.
    /// </summary>
    static void UntilBenchIsFree(Level level) =>
        Rig.Until(() => level.RepairBench.benchPart == null && !level.RepairBench.benchBusy && !level.AnyBusy, seconds: 10);

    [Fact]
    public void APartIsCleanedThenMendedStageByStageThenLaidBack() => Rig.Run(() =>
    {
        var puzzles = new HeldPuzzles();
        var level = TestBench.Open(edit: record =>
        {
            record.Live("board")!.dirt = "grime";
            // Gives the board two repair stages, with tiers -1 and 9, on top of its dirt. The
            // tiers are recorded at the end as 1 and 4.
            record.game!.repairs = [new() { id = "board", game = "tape", tier = -1 }, new() { id = "board", game = "solder", tier = 9 }];
        }).TornDown();
        var (board, lid, bench) = (level.byId["board"], level.byId["lid"], BenchGame.Instance!);

        level.RepairBench.ToBench(board).Play();
        Assert.Equal("sponge", level.Cleaning.cleanTool);
        // While a part is on the bench, the device, the other parts, the screw dish and the driver
        // are hidden; they must all be back at the end.
        Assert.False(level.device.Active || lid.obj.Active || bench.screwDish!.Active || bench.Driver.Shown);
        // A dot product above 0.98 means that the part's upper side is within about 11 degrees of
        // the camera.
        Assert.True(Vector3.Dot(board.obj.Up, level.ToCamera(level.world.anchor)) > 0.98f);
        Near.Equal(level.world.anchor, Level.WorldBounds(board).Centre);
        // Waiting alone must not clean the part, nor let a puzzle open over the dirt.
        Rig.Seconds(3);
        Assert.True(board.HasDirt);
        Clean(level);

        Assert.Equal("board · 1/2", puzzles.Await().Title);
        // It was clean, and the puzzle is about what is broken.
        Assert.False(level.hud.HeadlineShown);
        puzzles.Answer(MiniGameResult.Fixed);
        // One solved stage of two leaves the board broken. Await comes first in the tuple, so
        // broken is read once the second puzzle is open.
        Assert.Equal(("board · 2/2", true), (puzzles.Await().Title, board.broken));
        puzzles.Answer(MiniGameResult.Fixed);
        UntilBenchIsFree(level);
        Rig.Frames();

        Assert.False(Level.HasIssue(board));
        Assert.Equal([1, 4], level.RepairBench.repairTiers);
        // Two stages mend one part, so it counts once.
        Assert.Equal(1, level.stats.replaced);
        Assert.True(level.device.Active && lid.obj.Active && bench.screwDish.Active && bench.Driver.Shown);
        Near.Equal(level.Mat.DeskXf(board).pos, board.obj.Position);
        Assert.Equal(0, Watchdog.WatchdogFires);
    });

    /// <summary>
    /// A fixed part counts as replaced, a bought one is whole but does not count, and a cancelled
    /// one stays broken.
    /// </summary>
    [Theory]
    [InlineData(MiniGameResult.Fixed, false, 1)]
    [InlineData(MiniGameResult.Bought, false, 0)]
    [InlineData(MiniGameResult.Cancelled, true, 0)]
    public void AnAnswerThatComesWhileThePartStillFliesCountsWhenItLands(MiniGameResult answer, bool broken, int replaced) => Rig.Run(() =>
    {
        var puzzles = new HeldPuzzles();
        var level = TestBench.Open().TornDown();
        var board = level.byId["board"];
        _ = level.RepairBench.ToBench(board);
        puzzles.Await();
        // The level's clock stands still while the puzzle is open, so even after eight seconds the
        // board is still in flight and the answer comes before it lands.
        float time = level.time;
        Rig.Seconds(8);
        Assert.True(board.busy && level.time == time);

        puzzles.Answer(answer);
        Rig.Seconds(4);
        // The expected broken value serves twice, because a part that is still broken stays on the
        // bench while a mended one leaves it.
        Assert.Equal((broken, replaced, broken), (board.broken, level.stats.replaced, level.RepairBench.benchPart == board));
        // Asking again opens a puzzle if the board is still broken and does nothing if it is
        // mended.
        level.RepairBench.OpenRepair();
        Assert.Equal(broken, puzzles.Open != null);
    });

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void ThePlayerSeesTheSideThatLiesUpOnTheMat(int up) => Rig.Run(() =>
    {
        var level = TestBench.Open(edit: record => record.game!.repairs = [new() { id = "board", game = "tape" }],
            plan: $"faceUp: ['board:0,{up},0']").TornDown();
        var board = level.byId["board"];
        // Applies the part's home turn first and the bench turn after it. With up at -1 the vector
        // points down, so the underside must then face the camera.
        var shown = level.RepairBench.BroadFaceTurn(board) * board.homeQuat * (up * Vector3.Up);
        Assert.True(Vector3.Dot(shown, level.ToCamera(level.world.anchor)) > 0.98f);
    });

    /// <summary>A bell is as dirty in its hollow as on its dome, and a pad of buttons on either side.</summary>
    [Theory]
    [InlineData(1, "bells")]
    [InlineData(3, "pad")]
    [InlineData(10, "cushionR")]
    public void APartThatIsDirtyAllRoundComesWithTheSideThatLayUpOnTheMat(int job, string id) => Rig.Run(() =>
    {
        var level = CleanBench.Open(job);
        var part = level.byId[id];
        // Keeps the upward direction in the part's own space, so the same side can be found again
        // after Fetch has turned the part. The limit of 0.7 allows about 45 degrees.
        var up = part.obj.DirectionToLocal(Vector3.Up);
        level.Fetch(id);
        Assert.True(Vector3.Dot(part.obj.DirectionToWorld(up), level.ToCamera(level.world.anchor)) > 0.7f);
    });

    [Fact]
    public void TheBenchRefusesWithItsReason() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        level.TakeOut("s1", "s2", "lid");
        // The board is still in the device, so the bench stays empty and the headline says why.
        level.RepairBench.ToBench(level.byId["lid"]).Play();
        Assert.Equal((null, "Take it all apart first"), (level.RepairBench.benchPart, level.hud.headline.Words));

        level.TornDown().RepairBench.ToBench(level.byId["lid"]).Play();
        // The lid holds the bench now; a second part is turned away and the lid stays.
        level.RepairBench.ToBench(level.byId["board"]).Play();
        Assert.Equal(("lid", "Finish this part first"), (level.RepairBench.benchPart!.Id, level.hud.headline.Words));
    });

    [Fact]
    public void TheBaseGoesBackOnItsStand() => Rig.Run(() =>
    {
        var level = TestBench.Open(edit: record => record.game!.parts.Add(new LivePart { id = "base", dirt = "dust" })).TornDown();
        var body = level.byId["base"];
        Assert.Equal(body, level.RepairBench.LastWithIssue());
        Rig.Until(() => level.Badges.BadgeOf(body) != null);

        (body.inDevice, body.kept) = (false, true);
        // Puts the base by hand into the state of a part that is out of the device and kept,
        // without playing its removal. After cleaning it must be back in the device with no spot
        // on the mat.
        body.obj.SetParent(level.loose, keepWorldPose: true);
        level.RepairBench.ToBench(body).Play();
        Clean(level);
        UntilBenchIsFree(level);
        Assert.True(body is { inDevice: true, kept: false, spot: null, HasDirt: false } && body.obj.ActiveInScene);
    });

    [Fact]
    public void PuttingTheJobAwayGivesWhatLiesOnTheBench() => Rig.Run(() =>
    {
        var level = TestBench.Open().TornDown();
        var (parent, loose) = level.PutAway();
        // With an empty bench, PutAway gives the device and the loose parts around it. With the
        // lid on the bench it gives the bench node and no loose parts, and the cleaning rig and
        // meter go off.
        Assert.Equal((level.device, "board,lid,s1,s2"), (parent, string.Join(",", loose.Select(node => node.Name))));
        Assert.Equal(0, level.hud.badges.Count);

        level.RepairBench.ToBench(level.byId["lid"]).Play();
        Assert.True(level.Cleaning.CleanRig!.visible && Dock.ui!.MeterOn);
        (parent, loose) = level.PutAway();
        Assert.Equal((level.RepairBench.bench, 0), (parent, loose.Count));
        Assert.False(level.Cleaning.CleanRig.visible || Dock.ui.MeterOn);
    });

    [Theory]
    [InlineData(0, "", "tape")]
    [InlineData(3, "", "traces")]
    [InlineData(1, "radio simon", "radio")]
    public void AnUnplannedRepairStillGetsAPuzzle(int index, string suited, string game) => Rig.Run(() =>
    {
        var level = TestBench.Open(index, record =>
        {
            record.game!.repairs.Clear();
            // An empty string splits into no games at all, and then the two rows with different
            // indexes get different puzzles. Where the part names suited games, the puzzle comes
            // from those.
            record.Part("board").faultGames = [.. suited.Split(' ', StringSplitOptions.RemoveEmptyEntries)];
        });
        var request = level.RepairBench.RepairRequest(level.byId["board"]);
        Assert.Equal((game, -1, "board", "BOARD"), (request.Game, request.Tier, request.Title, request.Print));
    });

    [Fact]
    public void WiresLeadToSomethingThatIsInTheDevice() => Rig.Run(() =>
    {
        string[] rewired = [.. LevelPlan.All().Where(level => level.tasks.Exists(task => task.game == "rewire")).Select(level => level.key!)];
        // The list holds the devices with a rewire task in plan order, so a new rewire job, or a
        // renamed part that wires lead to, needs a change here.
        Assert.Equal(
            ["yellowphone BELLS", "oldlamp BULB", "bubblemachine MOTOR", "jukebox RECORD RACK", "airfryer MOTOR", "deskfan MOTOR"],
            rewired.Select(key => $"{key} {WiresTo(key)}"));

        static string? WiresTo(string key)
        {
            var device = DeviceLoader.Load(key)!;
            device.Unload();
            return RepairBench.WiresTo(device.data);
        }
    });

    [Fact]
    public void APuzzleIsToldThatItMendsAHeater() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var part = level.byId["board"];
        Assert.False(level.RepairBench.RepairRequest(part).Heats);
        // The id alone decides this here: the same board counts as a heater once it is called one.
        part.def.id = "heater";
        Assert.True(level.RepairBench.RepairRequest(part).Heats);
    });

    [Fact]
    public void BadgesShowTheWorkThatWaitsAndTakeTaps() => Rig.Run(() =>
    {
        var level = TestBench.Open(edit: record => record.game!.repairs.Add(new() { id = "board", game = "laser" }));
        var (board, lid) = (level.byId["board"], level.byId["lid"]);
        level.TakeOut("s1", "s2", "lid");
        // Work waits on both parts already, but badges stay away until the device is wholly apart.
        Assert.Equal(0, level.hud.badges.Count);

        level.TornDown();
        Rig.Until(() => level.hud.badges.Count == 2);
        Assert.Equal(("brush", "tape"), (level.Badges.TaskIcon(lid, "dirt"), level.Badges.TaskIcon(board, "broken")));
        // MoreIcons lists the work beyond the task that it is given. With "broken" named, the
        // first repair's tape drops out and the laser stage shows as "fix"; with "dirt" named, all
        // three remain.
        Assert.Equal(["fix"], level.Badges.MoreIcons(board, "broken", null));
        board.refinish = true;
        Assert.Equal(["tape", "fix", "refinish"], level.Badges.MoreIcons(board, "dirt", null));

        var badge = level.Badges.BadgeOf(lid)!.Value;
        // A tap 29 below the badge's centre still hits it, and one 30.1 below misses.
        Assert.Equal(lid, level.Badges.BadgeHit(badge.X, badge.Y + 29));
        Assert.Null(level.Badges.BadgeHit(badge.X, badge.Y + 30.1f));
        level.RepairBench.ToBench(lid).Play();
        Assert.Equal((0, null), (level.hud.badges.Count, level.Badges.BadgeOf(board)));
    });

    [Fact]
    public void AFoundThingThatIsClickedAsItLeavesTheJobStaysAway() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        var lid = level.byId["lid"];
        level.TakeOut("s1", "s2", "lid");
        _ = level.Moves.Remove(level.byId["board"]);
        Rig.Seconds(0.6);
        // The tap asks for the lid 0.6 seconds into the board's removal, and Forget takes the lid
        // out of the job right after. The request must not bring it back later.
        Touches.Tap(level.At("lid"));
        level.Forget(lid);
        Rig.Seconds(5);
        Assert.Equal((null, false, false), (level.RepairBench.benchPart, lid.obj.ActiveInScene, lid.busy));
    });

    [Fact]
    public void CrowdedBadgesMoveApartButStayOnTheStage()
    {
        List<Badges.BadgeTag> tags = [new(null!) { at = new(50, 300) }, new(null!) { at = new(50, 300) }];
        // Moves the tags in place. Both start at (50, 300); the first ends at x 40 and the second
        // near 118.5, so they part sideways and keep their height.
        Badges.SpreadBadges(tags, 72, 40, 435, _ => 180, 800);
        Assert.Equal(new Vector2(40, 300), tags[0].at);
        Near.Equal(new Vector2(118.5f, 300), tags[1].at, 0.6f);
    }

    [Fact]
    public void AWindowThatIsResizedDuringThePuzzleOrTheFallBackLeavesAllInItsPlace() => Rig.Run(() =>
    {
        var puzzles = new HeldPuzzles();
        var level = TestBench.Open().TornDown();
        var board = level.byId["board"];
        _ = level.RepairBench.ToBench(board);
        puzzles.Await();
        // The first resize comes while the puzzle is open, so the board must land at the size that
        // fits the new stage.
        Screen.Resize(1280, 720);
        Rig.Frames();
        puzzles.Answer(MiniGameResult.Fixed);
        Rig.Until(() => !board.broken && !board.busy);
        Assert.Equal(level.RepairBench.BenchFit(board), board.obj.WorldScale.X, 0.001f);

        // Waits for the return flight to begin, so that the second resize changes the mat while
        // the board is on its way there.
        Rig.Until(() => level.RepairBench.benchReturning == board);
        Screen.Resize(300, 900);
        UntilBenchIsFree(level);
        Rig.Frames();
        Near.Equal(level.Mat.DeskXf(board).pos, board.obj.Position);
        Assert.Equal(level.Mat.DeskScale(board), board.obj.WorldScale.X, 0.001f);
    });
}
