/*
 * Runs real jobs to their end, over and over or only half way, and checks that the parts come
 * home, that the win is told once and that nothing made for the finale outlives the job. A test
 * gets its level from FinaleBench.Open, starts the end with CheatWin, directly or through WinAgain
 * or WinWithoutExploding, and lets time pass through Rig before it looks. Shown lists the assets
 * under the level: taken before and during a finale, its difference is what the finale made. That
 * list goes to AssertLeavesNothing, which releases the job and wants them dead.
 */
namespace GameTests;

/// <summary>The end of every real job.</summary>
public class JobFinaleTests
{
    /// <summary>
    /// The empty entries are dropped, for a line break at the end of the list would otherwise give
    /// a case with an empty key.
    /// </summary>
    public static TheoryData<string> Keys =>
        [.. Resources.Text(DeviceLoader.ModelList)!.Split('\n', StringSplitOptions.RemoveEmptyEntries)];

    /// <summary>Seconds after the win: in the turn, in the burst, in the hold, in the beats or the show.</summary>
    static readonly float[] TapMoments = [0.3f, 0.9f, 2.2f, 4.6f];

    /// <summary>
    /// The first word of a line must be exactly one of the four tags, so "[show] testbox: jammed"
    /// counts if its level is above or below Info, and "[shows]" doesn't.
    /// </summary>
    static string[] Warnings =>
    [
        .. Rig.Lines.Where(line =>
            line.Level != LogLevel.Info && line.Text.Split(' ')[0] is "[finale]" or "[revive]" or "[screens]" or "[show]")
            .Select(line => line.Text),
    ];

    /// <summary>
    /// Down and up come at one point and one time with no frame between them, so this is a click
    /// and not a drag.
    /// </summary>
    static void Tap(Level level)
    {
        level.Hands.Down(0, 20, 400, Level.Now);
        level.Hands.Up(0, 20, 400, Level.Now);
    }

    /// <summary>
    /// Holds only some time after a win, and so the caller lets 2.5 seconds pass first.
    /// </summary>
    static void AssertAtRest(Level level)
    {
        Assert.False(level.Lock.InputLocked || level.Finale.Ui.Hidden || UiLayer.all.Exists(layer => layer.Deaf));
        Assert.Equal(level.world.Lens, level.world.cam.FieldOfView, 0.01f);
        Assert.Empty(level.Finale.Exploded.Flying);
    }

    /// <summary>
    /// Also finds a plan that is stale (workshop/make stale), and a recipe or screen entry that names what its device lacks. The job
    /// is built once, which takes most of the time, ended over and over, and at last left in the middle of its beats.
    /// </summary>
    [Theory]
    [MemberData(nameof(Keys))]
    public void WhereverATapFallsThePartsAreHomeAndTheJobIsWonOnce(string key) => Rig.Run(() =>
    {
        var level = FinaleBench.Open(key);
        // Like any prop, the toys in the capsules stay for the next job.
        var toys = Props.Load("capsuletoys", level.root)!;
        // Shown must run while the toys are still under the root. They then count as there before,
        // and the difference at the end leaves them out.
        var (wins, view, before) = (0, level.Finale.Exploded, Shown(level));
        toys.DestroyNow();
        level.onWin = () => wins++;
        foreach (var (round, moment) in TapMoments.Index())
        {
            WinAgain(level);
            // Some finales may begin with the showcase and not the exploded view, so the clock of
            // the tap starts at whichever comes first.
            Rig.Until(() => view.explodeOn || level.Finale.Showcase.showcaseOn);
            // With 0.9 and a level time of 12, the tap falls at the first frame from 12.9 on.
            var (tapAt, flew) = (level.time + moment, false);
            while (wins == round)
            {
                if (level.time >= tapAt)
                {
                    Tap(level);
                    // One tap a round: no later time reaches this.
                    tapAt = float.MaxValue;
                }
                flew |= view.explodeOn;
                // From the snap on, each part must be home exactly, without a tolerance. The flag
                // keeps explodeT from being read before this round's view has begun.
                if (flew && view.explodeT >= view.Curves.exSnapAt && view.explodeOn)
                    Assert.All(level.parts, part =>
                        Assert.Equal((part.homePos, part.homeQuat), (part.obj.LocalPosition, part.obj.LocalRotation)));
                Rig.Frames();
                // Each round adds 20 seconds to the limit, 60 by the end of the third. Without it
                // a finale that never wins would keep the loop going for ever.
                Assert.True(level.time < 20 * (round + 1));
            }
            Assert.True(flew && level.Finale.Show20Left < 0.05f);
            // Only the taps in the burst and in the hold cut the view short. The one at 0.3 comes
            // too early for that and the one at 4.6 too late.
            Assert.Equal(moment is 0.9f or 2.2f, view.explodeSkipped);
            // Time for a second win to show itself, if the tap had caused one.
            Rig.Seconds(2.5);
            Assert.Equal(round + 1, wins);
            AssertAtRest(level);
        }
        Assert.Contains("baked plan", view.ExplodeInfo);
        // An entry whose screen can't be lit leaves this count short.
        Assert.Equal(FinaleBook.ScreenItems(key).Count, level.Finale.Screens.litScreens.Count);

        WinAgain(level);
        Rig.Until(() => level.Finale.Timeline.finaleOn);
        Rig.Seconds(1);
        // Of what is new, materials and render targets must go, and other assets only if their
        // first word is "finale" or "show". A mesh named "show toast" is held to it, a new mesh by
        // another name isn't.
        var made = Shown(level).Except(before).Where(asset =>
            asset is Material or RenderTarget || asset.Name.Split(' ')[0] is "finale" or "show");
        AssertLeavesNothing(level, [.. made]);
        Assert.Equal(TapMoments.Length, wins);
        Assert.Empty(Warnings);
    });

    /// <summary>They are found by their place on the part, which moves when its model changes.</summary>
    [Fact]
    public void EachPictureLiesOnItsScreen() => Rig.Run(() =>
    {
        foreach (string key in GameLevels.Keys)
        {
            // Each entry goes with the name of the field that holds its place: "centre" for a
            // screen, "pos" for a face.
            var pictures = Beat.In(FinaleBook.ScreenItems(key)).Select(static item => (item, "centre"))
                .Concat(Beat.In(FinaleBook.FinaleRecipe(key)?["beats"]).Where(static beat => beat.Text("do") == "face").Select(static beat => (beat, "pos")))
                .ToList();
            // Building a job is slow, so devices without a picture are passed over before Open.
            if (pictures.Count == 0)
                continue;
            var level = FinaleBench.Open(key);
            level.device.Rotation = Quaternion.Identity;
            foreach (var (picture, place) in pictures)
            {
                var (part, at) = (level.byId[picture.Text("part")!].obj, picture.V3(place));
                // The distance from the picture's place to the nearest middle of anything shown
                // under the part, in the part's own units. A place at (0, -0.3, 0) and a middle at
                // (0, -0.25, 0) give 0.05, which passes.
                float apart = LookUtil.RenderersUnder(part).Min(shown => Vector3.Distance(part.PointToLocal(shown.Bounds.Centre), at));
                Assert.True(apart < 0.2f, $"{key}: {apart:0.00} from anything on {part.Name}");
            }
        }
    });

    /// <summary>
    /// Takes a won level back to work with its parts seated, so that the same built job can be won
    /// again.
    /// </summary>
    static void WinAgain(Level level)
    {
        level.phase = Phase.Work;
        level.parts.ForEach(level.Seat);
        level.Shortcuts.CheatWin();
    }

    /// <summary>
    /// The caller must gather the made assets first, as the release takes the job away. The second
    /// after it lets go what needs some frames to end.
    /// </summary>
    static void AssertLeavesNothing(Level level, List<Asset> made)
    {
        BenchGame.Instance!.ReleaseJob();
        Rig.Seconds(1);
        Assert.DoesNotContain(made, asset => asset.Alive);
        Assert.False(level.Finale.Ui.Hidden || UiLayer.all.Exists(layer => layer.Deaf) || Synth20.Live(out _, out _) || WinTunes.Playing);
        Assert.Equal((level.world.Lens, 0), (level.world.cam.FieldOfView, LookPost.Kick));
        Assert.Empty(ShowFx.FxLayer.stage.Node.Children);
        Assert.Empty(FinaleBench.MixesLeft());
    }

    /// <summary>
    /// The number is how many seconds after the win the job is left.
    /// </summary>
    [Theory]
    [InlineData("brickgame", 0.2f)]
    [InlineData("brickgame", 1.5f)]
    [InlineData("brickgame", 6)]
    [InlineData("toaster2", 7.5f)]
    [InlineData("tealtv", 5)]
    [InlineData("cottoncandy", 6)]
    [InlineData("pinball", 6)]
    public void AJobLeftInItsFinaleLeavesNothingBehind(string key, float after) => Rig.Run(() =>
    {
        var level = FinaleBench.Open(key);
        var (before, wins) = (Shown(level), 0);
        level.onWin = () => wins++;
        level.Shortcuts.CheatWin();
        Rig.Seconds(after);
        // A symbol is in flight at the moment of leaving in each case, so that the empty effects
        // stage checked later means something.
        level.Finale.Show!.ShowFloatUp(["♪"], 1, ["#fff"]);
        Rig.Frames(2);
        // These are left out because they aren't asked to die with the job.
        var made = Shown(level).Except(before).Where(asset =>
            asset != ShowMeshes.ToastTexture() && asset != Primitives.Sphere
            && asset.Name != key && asset.Name != "LookWhite1").ToList();
        // From 5 seconds on there must be something made and a tune to be heard, or the release
        // would have nothing to clear and the test would prove nothing.
        Assert.True(after < 5 || (made.Count > 0 && (Synth20.Live(out _, out _) || WinTunes.Playing)));
        AssertLeavesNothing(level, made);
        Assert.Equal(0, wins);
    });

    /// <summary>
    /// The view is replayed without a win, once on a tall stage and once on a wide one.
    /// </summary>
    [Theory]
    [MemberData(nameof(Keys))]
    public void AViewOpensWideStaysOnTheStageAndSendsNoPartThroughAnother(string key) => Rig.Run(() =>
    {
        var level = FinaleBench.Open(key);
        Rig.Until(() => !level.Script.DeviceTurning);
        foreach (var (width, height) in new[] { (475, 844), (1200, 700) })
        {
            Screen.Resize(width, height);
            Rig.Frames(2);
            // A replay has no turn before it, so the device is put into its last pose by hand.
            level.device.LocalRotation = level.Finale.FinishRotation;
            Assert.True(level.Finale.Exploded.ReplayExplode());
            // With a radius of 5, the slot farthest out must lie more than 2 away.
            Assert.True(level.Finale.Exploded.Flying.Max(e => e.slot.Length()) > 0.4f * level.radius);
            if (width < height)
                Assert.Empty(Crossings.Of(level));
            // Above 0 a part stands over the edge. The lower bound also catches a stage with
            // nothing on it, for which Overhang gives float.MinValue.
            for (; level.Finale.explodeOn; Rig.Frames(3))
                Assert.InRange(level.Overhang(), -400, 0);
        }
    });

    /// <summary>Without the material of the holes, which come late and which all jobs share.</summary>
    public static List<Asset> Shown(Level level) =>
    [
        .. LookUtil.RenderersUnder(level.root).Select(shown => shown.Mesh).OfType<Asset>(),
        .. LookUtil.MaterialsUnder(level.root).Where(material => material != HoleMeshes.HoleMaterial),
        .. LookUtil.MaterialsUnder(level.root).SelectMany(material => material.Textures),
    ];

    [Fact]
    public void AWindowThatChangesWhileTheDeviceIsGladLeavesItAsLargeAsFits() => Rig.Run(1280, 720, () =>
    {
        var level = FinaleBench.Open("bellclock");
        level.WinWithoutExploding();
        Rig.Until(() => level.Finale.Timeline.finaleT > level.Finale.Timeline.finaleCelebrateAt + 0.2f);
        float before = level.View.baseScale;
        Screen.Resize(500, 800);
        Rig.Seconds(2);
        Assert.True(level.View.baseScale < 0.9f * before);
        // The device must stand at the new base scale itself, not at one left over from its
        // celebration.
        Assert.Equal(level.View.baseScale, level.device.LocalScale.X, 1e-4f);
    });

    /// <summary>
    /// The music box's dancers go on turning, and so no still picture of it grows fine. A hand that turns it needs quick pictures more.
    /// </summary>
    [Fact]
    public void WithoutACardAFinishedDeviceThatRestsKeepsTheWindowsPixels() => Rig.Run(() =>
    {
        var level = FinaleBench.Open("musicbox");
        Quality.WithoutCard = true;
        Quality.Apply("low");
        Clock.FixedStep = 0.1f;
        level.WinWithoutExploding();
        // Ends on whichever comes first; the next line then holds only if the scale fell during
        // the finale and not after it.
        Rig.Until(() => !level.Finale.ShowingOff || RenderQuality.Scale < 0.7f);
        Assert.True(level.Finale.ShowingOff);
        Rig.Until(() => !level.Finale.ShowingOff);
        Rig.Frames(2);
        Assert.Equal(1, RenderQuality.Scale);
        Screens.Mouse(new Vector2(30, 560), pressed: true);
        Screens.Mouse(new Vector2(130, 560), pressed: true);
        Rig.Frames();
        Assert.InRange(RenderQuality.Scale, 0, 0.8f);
    });

    [Theory]
    [InlineData("bellclock", 1280, 720, 475, 844)]
    [InlineData("gramophone", 1280, 720, 475, 844)]
    [InlineData("gramophone", 475, 844, 1280, 720)]
    public void AWindowThatChangesShapeInTheExplodedViewKeepsThePartsOnItsStage(string key, int width, int height, int newWidth, int newHeight) =>
        Rig.Run(width, height, () =>
    {
        var level = FinaleBench.Open(key);
        level.Shortcuts.CheatWin();
        Rig.Until(() => level.Finale.Exploded.explodeT > 1);
        var view = level.Finale.Exploded;
        // A view built afresh for the new window could have another axis or start its time again;
        // both are compared after the resize.
        var (time, wobble) = (view.explodeT, view.Flying[0].axis);
        Screen.Resize(newWidth, newHeight);
        Rig.Frames();
        Assert.Equal((wobble, true), (view.Flying[0].axis, view.explodeT > time));
        Assert.True(level.parts.Exists(part => Vector3.Distance(part.obj.LocalPosition, part.homePos) > 0.2f * level.radius));
        for (; level.Finale.explodeOn; Rig.Frames(3))
            Assert.InRange(level.Overhang(), -400, 0);

        Near.Equal(level.world.anchor, level.device.Position);
        Rig.Until(() => !level.Finale.ShowingOff && !level.Finale.Revive.reviveOn);
        Assert.Equal(level.world.Lens, level.world.cam.FieldOfView);
    });

    [Fact]
    public void ToastStaysInTheSlotsUntilTheDingAndThenStandsAboveThem() => Rig.Run(() =>
    {
        var level = FinaleBench.Open("toaster2");
        // The rim is measured before the win, while there is no slice yet that could raise the
        // bounds.
        var (lever, rim) = (level.byId["lever"], level.InnerBoundsLocal().Max.Y);
        level.WinWithoutExploding();
        Rig.Seconds(2.6);
        var toast = level.inner.FindDeep("show toast")!;
        float Top() => toast.Get<MeshRenderer>()!.Mesh!.Bounds.Transformed(toast.LocalToParent).Max.Y;
        Assert.True(Top() < rim);

        // Counted from here on, so what sounded in the first 2.6 seconds isn't among the three.
        int heard = 0;
        GameAudio.Played += (name, _, _, _) => heard += name == Synth20.Name ? 1 : 0;
        Rig.Until(() => toast.LocalPosition.Y > 13);
        Assert.Equal(3, heard);
        Rig.Seconds(1);
        Assert.True(Top() > rim + 7);
        Near.Equal(lever.homePos, lever.obj.LocalPosition);
    });

    /// <summary>What stands out above its front would otherwise keep that in the dark.</summary>
    [Fact]
    public void AFinishedDeviceHasSofterShadowsOnItself() => Rig.Run(() =>
    {
        var level = FinaleBench.Open("bellclock");
        // Gathered before the win, so that nothing the finale adds is in the list.
        var shown = level.parts.SelectMany(part => part.obj.AllUnder<MeshRenderer>()).Where(shown => shown.ReceivesShadows).ToList();
        Assert.All(shown, shown => Assert.Equal(1, shown.ShadowDepth));
        level.WinWithoutExploding();
        Rig.Seconds(1);
        Assert.All(shown, shown => Assert.InRange(shown.ShadowDepth, 0.1f, 0.6f));
    });
}
