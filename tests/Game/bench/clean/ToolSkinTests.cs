/*
 * Checks tool skins, the looks that stand in for a plain cleaning tool: which tools and parts they
 * fit, whether their art and sound are there, and how they move, wipe and throw particles. Tests
 * that need a bench go through InHand or FinishBench, which open a level wearing one skin, and
 * then drive a finger or a bot over the part while the Rig steps the game. They read the result
 * from the level's Cleaning object: its Skins, with their Strokes and Voice, and its BenchDirt.
 * The emitter tests at the end need no level and tick a ToolSkinFx by hand.
 */
namespace GameTests;

public class ToolSkinTests
{
    const int Toaster = 4;

    public static TheoryData<string> Skins() => [.. ToolSkins.All.Select(skin => skin.id)];

    /// <summary>
    /// Fetches a part before the tool is taken up, and hands back a finger that is already down. A
    /// test that wants its own press has to call LetGo first.
    /// </summary>
    static (Level level, Fingertip hand) InHand(string skin)
    {
        var level = FinishBench.WithSkin(Toaster, skin);
        level.Fetch();
        return (level, level.TakeTool());
    }

    /// <summary>
    /// A null reason means that the skin may be used; otherwise the text need only occur in the
    /// message. "Fiberglass hull" is refused where "frontGlass" passes, so a bare search for
    /// "glass" in the name won't do. The part may be null, and an id that isn't in the game gives a
    /// reason too.
    /// </summary>
    [Theory]
    [InlineData("washgun", "main_PCB", "điện tử")]
    [InlineData("heatgun", "Battery cover", "điện tử")]
    [InlineData("washfoam", "woodenLid", "gỗ")]
    [InlineData("squeegee", "Fiberglass hull", "kính")]
    [InlineData("vs2lint", null, "vải")]
    [InlineData("docpad", "Cardboard", "giấy")]
    [InlineData("VS2STEAM", "Lid", "không có trong game")]
    [InlineData("squeegee", "frontGlass", null)]
    [InlineData("microfiber", "mainboard", null)]
    public void ASkinIsUnfitForWhatItWouldHarm(string skin, string? part, string? reason)
    {
        if (reason == null)
            Assert.Null(ToolSkins.Unfit(skin, part));
        else
            Assert.Contains(reason, ToolSkins.Unfit(skin, part));
    }

    [Fact]
    public void EveryShippedPlanGivesItsSkinsToToolsAndPartsThatTheyFit() => Rig.Run(() =>
    {
        // Fits is asked first, and Unfit only for a skin that suits the tool. Rows without a
        // reason drop out, so a failure prints just the bad tasks. Single throws if a plan names a
        // part that its device lacks or has twice.
        var wrong =
            from plan in LevelPlan.All()
            from task in plan.tasks
            where !string.IsNullOrEmpty(task.toolSkin)
            let name = DeviceLoader.Load(plan.key!)!.data.parts.Single(part => part.id == task.part).name
            let reason = ToolSkins.Fits(task.tool, task.toolSkin) ? ToolSkins.Unfit(task.toolSkin, name) : $"is no {task.tool}"
            where reason != null
            select $"{plan.key}, {name}: {task.toolSkin} {reason}";

        Assert.Empty(wrong);
    });

    [Theory]
    [MemberData(nameof(Skins))]
    public void EverySkinHasItsArtAndGetsAPartCleanInTheAutomaticPlayersHand(string id) => Rig.Run(() =>
    {
        var (skin, art, level) = (ToolSkins.Get(id)!, ToolSkinArt.Load(id)!, FinishBench.WithSkin(0, id));
        var (part, skins) = (level.Fetch(), level.Cleaning.Skins);
        Assert.Equal((id, skin.motion), (skins.CleanSkinNow, level.Cleaning.cleanTool));
        // These nodes are looked up by name in the rig, by the way the skin works. A mode that
        // isn't listed asks for none.
        string[] nodes = skin.mode switch
        {
            "jet" => ["orifice", "trigger"],
            "steam" => ["orifice", "tip"],
            "laser" or "dwell" or "puff" => ["orifice"],
            "grind" => ["spinpivot", "battery"],
            "polish" => ["spinpivot", "tip"],
            "flick" => ["fluff", "tilt"],
            _ => [],
        };
        Assert.All(nodes, node => Assert.NotNull(skins.skinRig!.outer.FindDeep(node)));
        Assert.NotNull(art.icon);
        // Art and data must agree both ways: a loop or takes on file exactly when the skin names
        // them.
        Assert.Equal((skin.loop != null, skin.takes != null), (art.loop != null, art.takes.Length > 0));
        // OfType drops the loop when it is null. The peak of each clip must be loud enough to hear
        // and must not clip.
        Assert.All(art.takes.Append(art.loop).OfType<Clip>(), clip => Assert.InRange(clip.Samples.Max(MathF.Abs), 0.15f, 1));

        // Particles and volume are gone again once the job is done, so their highest values are
        // gathered on each check while the bot works.
        var bot = Bots.At(BenchGame.Instance!);
        var (cleaning, particles, loudest) = (bot.StartRoutine(bot.CleanBench(level, part, 1)), 0, 0f);
        Rig.Until(() =>
        {
            (particles, loudest) = (Math.Max(particles, skins.SkinParticles), MathF.Max(loudest, skins.Voice.skinLoopSrc.Volume));
            return cleaning.Done;
        }, seconds: 90);
        Assert.True(!part.HasDirt && bot.misses == 0, $"{bot.log}");
        // The loop has to reach exactly the skin's own loudness at its peak, and a skin without a
        // loop has to stay at 0.
        Assert.Equal((skin.fx.Length > 0, skin.loop == null ? 0 : skin.loudness), (particles > 0, loudest));
        // Three seconds let the last particles die and the sound fade before the rig must be
        // hidden.
        Rig.Seconds(3);
        Assert.Equal((0, false, false), (skins.SkinParticles, skins.Voice.skinLoopSrc.IsPlaying, skins.skinRig!.visible));
    });

    [Fact]
    public void ASkinThatDoesNotFitIsLeftOutAndTheSwitchFillsIn() => Rig.Run(() =>
    {
        Rig.ExpectLog("crumb: tool skin \"washgun\" does not stand in for brush: the old tool");
        // The tasks are changed before the level opens. The switch names washduster for all of
        // them: crumb gets it because washgun is no brush, top keeps its own docpad, and knob gets
        // none because washduster is no sponge.
        FinishBench.TasksOf(Toaster).Find(task => task.part == "crumb")!.toolSkin = "washgun";
        FinishBench.TasksOf(Toaster).AddRange(
            new() { part = "top", tool = "brush", toolSkin = "docpad" }, new() { part = "knob", tool = "sponge" });
        var level = CleanBench.Open(Toaster);
        var skins = level.Cleaning.Skins;
        Assert.Equal(["washduster", "docpad", null], ((string[])["crumb", "top", "knob"]).Select(id => skins.CleanSkinOf(level.byId[id])));
        // Only the plan's wrong skin is logged; the switch not suiting the sponge passes without a
        // word.
        Assert.Equal(1, Rig.CountLogged("does not stand in"));

        level.Fetch("top");
        level.Cleaning.AutoCleanUp();
        // The bench has to be empty and at rest before the next part is fetched. The knob has no
        // skin, so the plain sponge must then be the one rig in sight.
        Rig.Until(() => level.RepairBench.benchPart == null && !level.RepairBench.benchBusy);
        level.Fetch("knob");
        Assert.Equal(ToolKind.Sponge, Assert.Single(level.Cleaning.Tools.AllRigs(), rig => rig.visible).Kind);
    }, "-toolskin", "washduster");

    /// <summary>
    /// The same stretch is swept slowly and fast, and only the fast sweep may take dirt off.
    /// </summary>
    [Theory]
    [InlineData(80, false)]
    [InlineData(900, true)]
    public void ASqueegeeNeedsSpeed(float speed, bool wipes) => Rig.Run(() =>
    {
        var (level, hand) = InHand("squeegee");
        hand.Sweep(level.OnPart(-0.6f, 0.9f), 5);
        Rig.Seconds(1);
        var (from, to, before) = (level.OnPart(-0.6f, 0.9f), level.OnPart(-0.3f, -0.2f), level.Cleaning.BenchDirt!.Amount());

        // Turns a speed in pixels a second into steps at sixty a second: 300 pixels take 225 steps
        // at 80, but 20 at 900.
        hand.Sweep(to, (int)(60 * Vector2.Distance(from, to) / speed));
        Rig.Seconds(0.3);

        Assert.Equal(wipes, level.Cleaning.BenchDirt.Amount() < before);
    });

    /// <summary>A mouse presses right on the part, and is let go a tenth of a second later. A finger brings the tool along, at speed.</summary>
    [Theory]
    [InlineData("squeegee")]
    [InlineData("vs2lint")]
    public void EachFlickOfAMouseWipes(string skin) => Rig.Run(() =>
    {
        var (level, hand) = InHand(skin);
        // InHand leaves the finger down, and each flick needs a press of its own.
        hand.LetGo();
        // The rows run from -0.4 to 0.4 of the part, so each flick meets dirt that the last one
        // left.
        for (int row = -2; row <= 2; row++)
        {
            Rig.Seconds(1);
            float before = level.Cleaning.BenchDirt!.Amount();
            // A single MoveNext runs the press only up to its first pause, so the sweep can follow
            // after one short wait.
            hand.Press(level.world.ToScreen(level.OnPart(-0.3f, 0.2f * row))).MoveNext();
            Rig.Frames();
            // 70 pixels in 6 steps come to about 700 a second, on the quick side of the speeds
            // tried in ASqueegeeNeedsSpeed.
            hand.Sweep(level.OnPart(-0.3f, 0.2f * row) + new Vector2(70, 0), 6);
            hand.LetGo();
            Rig.Frames();
            // A flick has to take off at least 0.01, so rounding can't pass for wiping.
            Assert.InRange(level.Cleaning.BenchDirt.Amount(), 0, before - 0.01f);
        }
    });

    [Fact]
    public void AClothTurnsWithItsCirclesAndSoaksDirtUp() => Rig.Run(() =>
    {
        var (level, hand) = InHand("microfiber");
        var (skins, cloth) = (level.Cleaning.Skins, level.Cleaning.Skins.skinRig!);
        var clean = cloth.body[0].Material!.GetColour(LookIds.BaseColor);
        // It comes into its circle along it: the turn from its resting place isn't part of the circle.
        hand.Sweep(level.OnPart(0.2f, -0.1f), 30);
        hand.Sweep(level.OnPart(0.2f, 0), 4);
        var (turned, heading) = (skins.Strokes.skinTurnAcc, cloth.inner.Right);

        // One full circle in 24 steps, starting where the hand already is. The turn should near
        // 360 degrees; 300 is enough, as the strokes may lag.
        for (int step = 0; step <= 24; step++)
            hand.Sweep(level.OnPart(0.2f * MathF.Cos(MathF.Tau * step / 24), 0.2f * MathF.Sin(MathF.Tau * step / 24)), 2);

        // The cloth turns half as far as the stroke does: after a turn of 360 degrees it should
        // have gone round by 180, give or take 30.
        var expected = Maths.AngleAxis((skins.Strokes.skinTurnAcc - turned) / 2, Vector3.Up) * heading;
        Assert.True(MathF.Abs(skins.Strokes.skinTurnAcc - turned) > 300);
        Assert.InRange(Maths.Angle(expected, cloth.inner.Right), 0, 30);
        Assert.NotEqual(clean, cloth.body[0].Material!.GetColour(LookIds.BaseColor));
        // Picking the skin anew has to give back the clean colour, or the next part would start
        // with a dirty cloth.
        skins.SkinPick(level.RepairBench.benchPart);
        Assert.Equal(clean, cloth.body[0].Material!.GetColour(LookIds.BaseColor));
    });

    [Theory]
    [InlineData("washgun")]
    [InlineData("vs2laser")]
    public void AGunPointsAtTheCursorAndFallsSilentWithTheJob(string skin) => Rig.Run(() =>
    {
        var (level, hand) = InHand(skin);
        var skins = level.Cleaning.Skins;
        hand.Sweep(level.OnPart(0.4f, 0), 10);
        // The gun gets a second to settle, since the aim is checked to within 2 pixels on screen
        // and 2 degrees along the barrel.
        Rig.Seconds(1);

        var (mouth, barrel) = (skins.skinRig!.outer.FindDeep("orifice")!, skins.skinRig.outer.FindDeep("tilt")!);
        Assert.InRange(Vector2.Distance(level.world.Project(skins.Strokes.skinHit), level.OnPart(0.4f, 0)), 0, 2);
        Assert.InRange(Maths.Angle(-barrel.Up, skins.Strokes.skinHit - mouth.Position), 0, 2);
        Assert.True(skins.Voice.skinLoopSrc.IsPlaying && skins.SkinParticles > 0);
        level.StopLongSounds();
        // No frame runs after StopLongSounds, so the loop has to stop at once and not fade.
        Assert.False(skins.Voice.skinLoopSrc.IsPlaying);
    });

    /// <summary>
    /// 32 frames of 1/64 s make exactly half a second. A rate of 160 leaves 40 alive, and a rate of
    /// 900 stops at 50 though 100 is passed as the most: both come out at half of what the plain
    /// numbers give. In the air, or with a tint and no dirt, nothing is thrown.
    /// </summary>
    [Theory]
    [InlineData(160, 0, 0, 1, false, 40)]
    [InlineData(160, 0, 0, 1, true, 0)]
    [InlineData(160, 0, 0.7f, 0, false, 0)]
    [InlineData(0, 6, 0, 1, false, 12)]
    [InlineData(900, 0, 0, 1, false, 50)]
    public void AnEmitterThrowsByRateOrInBurstsUpToItsMost(float rate, float burst, float tint, float dirt, bool air, int thrown) =>
        Rig.Run(() =>
        {
            var emitter = ToolSkins.E(
                "cloud", 1, 1, 1, 1, 1, 1, "#FFFFFF", 1, rate, 100, 0, SkinShape.Fan, SkinFrom.Hit, null, burst, tint: tint);
            // Works on a copy, so the shared skin in ToolSkins.All keeps its own emitters.
            var skin = ToolSkins.All[0] with { fx = [emitter] };
            using var fx = new ToolSkinFx(new Node("job"));

            for (int frame = 0; frame < 32; frame++)
                fx.Tick(skin, 1 / 64f, Vector3.Up, Vector3.Zero, Vector3.Up, 1, Colour.Black, dirt, air);

            Assert.Equal(thrown, fx.Alive);
        });

    /// <summary>
    /// The limit lies between 0.03 and 0.05 of dirt. Full dirt doesn't help while the tool is in
    /// the air.
    /// </summary>
    [Theory]
    [InlineData(0.03f, false, false)]
    [InlineData(1, true, false)]
    [InlineData(0.05f, false, true)]
    public void AHotSkinThrowsOnlyOnDirt(float dirt, bool air, bool throws) => Rig.Run(() =>
    {
        using var fx = new ToolSkinFx(new Node("job"));

        fx.Tick(ToolSkins.Get("vs2laser")!, 0.1f, Vector3.Up, Vector3.Zero, Vector3.Up, 1, Colour.Black, dirt, air);

        Assert.Equal(throws, fx.Alive > 0);
    });

    /// <summary>
    /// The nozzle is one unit above the hit. At speed 2 a life of 1 is ample, so the speed stays; a
    /// life of 0.2 would cover only 0.4, so it is raised to 6.25. In both rows speed times the life
    /// given is 0.9, so the drop dies just short of the surface.
    /// </summary>
    [Theory]
    [InlineData(1, 2, 0.45f)]
    [InlineData(0.2f, 6.25f, 0.144f)]
    public void AParticleFromTheNozzleIsFastEnoughToArriveAndDiesThere(float life, float speed, float lives)
    {
        var emitter = ToolSkins.E("drop", life, life, 0.2f, 0.2f, 2, 2, "#FFFFFF", 1, 1, 8, 0, SkinShape.Cone, SkinFrom.Nozzle, spread: 0);

        var drop = ToolSkinFx.EmitOne(emitter, 1, Vector3.Up, Vector3.Zero, Vector3.Up, Colour.Black, air: false);

        Assert.Equal(-speed, drop.Velocity.Y, 3);
        Assert.Equal(lives, drop.Life, 3);
    }
}
