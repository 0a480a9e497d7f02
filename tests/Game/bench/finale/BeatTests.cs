/*
 * Plays finales, the shows a repaired device puts on after the win, and checks what their beats do
 * and what they leave behind. Most tests call Playing, which writes recipes for the box device,
 * opens a level and wins it; RunTo and PlayOut then move the game on to a moment or to the end.
 * Others open a shipped device through FinaleBench. State is read from level.Finale, chiefly its
 * Timeline and Power, and from the nodes of the level. A few tests call LedShow, LampBeats or
 * DeviceScreens directly, without a level.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class BeatTests
{
    /// <summary>The box device in the first frame of these beats, with no revive layer unless one is given.</summary>
    static Level Playing(string recipe, string revive = "{plain: true}", Action<DeviceData>? edit = null, string? plan = null)
    {
        // Both files are written before the level opens. The recipe is pasted in as it is, so a
        // test can pass "null" for no entry, or broken text to spoil the whole file.
        SampleBeats.Write("Finale/finale", $"{{{BoxDevice.Key}: {recipe}}}");
        SampleBeats.Write("Finale/revive", $"{{{BoxDevice.Key}: {revive}}}");
        var level = TestBench.Open(edit: edit, plan: plan);
        // PlayOut waits for this line in the log, so a test that opens its own level has to log it
        // too.
        level.onWin = () => Log.Info("won");
        level.WinWithoutExploding();
        return level;
    }

    /// <summary>
    /// The small allowance is for rounding in the summed frame times. It only runs forward, and
    /// returns at once if the moment has passed.
    /// </summary>
    static void RunTo(Level level, float time) => Rig.Until(() => level.Finale.Timeline.finaleT >= time - 0.001f);

    static void PlayOut() => Rig.Until(() => Rig.CountLogged("won") > 0, seconds: 40);

    /// <summary>
    /// At 0.3 the skip cuts the finale short. 9 lies beyond the recipe's 3 seconds, so there the
    /// finale runs out by itself and the skip comes after its end.
    /// </summary>
    [Theory]
    [InlineData(0.3f)]
    [InlineData(9)]
    public void EveryKindOfBeatPlaysAndLeavesAllInItsPlace(float skipAt) => Rig.Run(() =>
    {
        var beats = SampleBeats.All.Select(json => new Beat(JObject.Parse(json))).Where(beat => beat.Kind != "spin").ToList();
        // Later beats in the list start sooner, 0.62, 0.60, 0.58 and so on, so the order in the
        // file isn't the order of play.
        foreach (var (i, beat) in beats.Index())
            beat.Json["at"] = 0.62f - 0.02f * i;
        SampleBeats.Write("Finale/finale", $"{{brickgame: {{length: 3, beats: [{string.Join(',', beats)}]}}}}");
        var level = FinaleBench.Open("brickgame");
        level.Finale.PrepareShow(null);
        level.onWin = () => Log.Info("won");
        // These assets are shared and outlive the job, so they must not count among those that
        // ReleaseJob has to free.
        Asset[] kept = [Primitives.Cube, Primitives.Sphere, Primitives.Quad, WorldFx.GlowTex, WorldFx.CatTex, LookTextures.White];
        var before = JobFinaleTests.Shown(level).Concat(kept);
        level.WinWithoutExploding();
        // A kind of beat without a sample, or with two, fails here. Spin was filtered out of the
        // samples above and is put back by hand.
        Assert.Equal(level.Finale.Timeline.Kinds.Order(), beats.Select(beat => beat.Kind!).Append("spin").Order());

        var rest = level.parts.ConvertAll(part => (part.homePos, part.homeQuat));
        var (place, turn) = (level.device.LocalPosition, level.device.LocalRotation);
        Rig.Until(() => level.Finale.Timeline.finaleT >= skipAt || !level.Finale.Timeline.finaleOn);
        level.Finale.Timeline.SkipFinale();
        PlayOut();
        // Whatever the beats moved has to end exactly at rest, with no tolerance.
        Assert.Equal(rest, level.parts.Select(part => (part.obj.LocalPosition, part.obj.LocalRotation)));
        Assert.Equal((place, turn, 1), (level.device.LocalPosition, level.device.LocalRotation, level.Finale.Power.spinMult));
        Assert.All((string[])["finale lamp", "finale card", "finale light pool", "finale face"], name =>
            Assert.NotNull(level.root.FindDeep(name)));
        Assert.Equal(0, Rig.Lines.Count(line => line.Level != LogLevel.Info && line.Text.StartsWith("[finale]")));

        // What the show added to the level belongs to the job, and must be dead once the job is
        // released.
        var made = JobFinaleTests.Shown(level).Except(before).ToList();
        BenchGame.Instance!.ReleaseJob();
        Assert.DoesNotContain(made, asset => asset.Alive);
    });

    [Fact]
    public void ADeskLampLightsTheEveningUntilItLeaves() => Rig.Run(() =>
    {
        var level = FinaleBench.Open("oldlamp", withDesk: true);
        level.WinWithoutExploding();
        Rig.Until(() => level.Finale.Timeline.finaleOn);
        // The light has to outlast the show itself; it goes only with EndTuneWaves.
        Rig.Until(() => !level.Finale.ShowingOff);
        var desk = LookScene.Instance!;
        // Measured while the lamp is lit, when the sun is dimmed. Afterwards it must be more than
        // three times as bright.
        float evening = desk.sun!.Intensity;
        var light = level.root.FindDeep("light on the mat");
        Assert.True(light!.Get<Light>()!.Intensity > 0);

        level.Finale.Timeline.EndTuneWaves();
        Rig.Frames(2);
        Assert.True(desk.sun.Intensity > 3 * evening);
        Assert.False(light.Alive);
    });

    [Fact]
    public void AProjectorsLightLiesOnTheMatUntilItLeaves() => Rig.Run(() =>
    {
        var level = FinaleBench.Open("projector");
        level.WinWithoutExploding();
        Rig.Until(() => level.Finale.Timeline.finaleOn);
        Rig.Until(() => !level.Finale.ShowingOff);
        var light = level.root.FindDeep("finale light pool")!;
        Assert.True(light.Active);
        level.Finale.Timeline.EndTuneWaves();
        // The pool is only switched off, and at once, while the desk lamp's light above is
        // destroyed.
        Assert.False(light.Active);
    });

    [Fact]
    public void TheLanternsCatsLieOnTheMatUntilItLeaves() => Rig.Run(() =>
    {
        var level = FinaleBench.Open("stormlantern", withDesk: true);
        level.WinWithoutExploding();
        Rig.Until(() => !level.Finale.ShowingOff);
        var cats = level.root.Find("cats of light")!.GetUnder<MeshRenderer>()!;
        // Mesh and material are held here because they must die along with the node, and couldn't
        // be reached through it afterwards.
        var (mesh, material) = (cats.Mesh!, cats.Material!);
        Assert.True(cats.Node.ActiveInScene && material.Colour.R > 0.5f);
        // The cats have to lie flat, between the desk top and just above the mat.
        Assert.InRange(cats.Bounds.Centre.Y, LookScene.DeskTop, level.world.anchorOnMat.Y + 0.1f);

        level.Finale.Timeline.EndTuneWaves();
        Rig.Frames();
        Assert.False(cats.Alive || mesh.Alive || material.Alive);
    });

    /// <summary>
    /// How much is lost depends on where the mistake is. A bad value, node or kind costs that beat
    /// or a part of it, a length that is no number costs the recipe, and broken brackets cost the
    /// file. The good slide stands last, so it also shows that reading goes on after a bad beat.
    /// </summary>
    [Theory]
    [InlineData("{beats: [{do: 'glow', size: 'big'}, SLIDE]}", "failed", true)]
    [InlineData("{beats: [{do: 'glow', at: 'soon'}, 7, SLIDE]}", "failed", true)]
    [InlineData("{beats: [{do: 'waves', speed: []}, SLIDE]}", "failed", true)]
    [InlineData("{beats: [{do: 'glow', node: 'halo'}, SLIDE]}", "glow beat skipped, node halo not on the device", true)]
    [InlineData("{beats: [{do: 'pulse', parts: ['lid', 'x']}, SLIDE]}", "part x not on the device, left out", true)]
    [InlineData("{beats: [{do: 'sparkle', count: 2e9}, SLIDE]}", "2 beats", true)]
    [InlineData("{beats: [{do: 'dance'}, SLIDE]}", "no beat \"dance\"", true)]
    [InlineData("{length: 1, celebrate: 5, beats: [SLIDE]}", "length 1.0 s", true)]
    [InlineData("{length: 'NaN', beats: [SLIDE]}", "its recipe can't be read", false)]
    [InlineData("{beats: [SLIDE", "finale.json", false)]
    public void ABadBeatOrFileCostsOnlyItself(string recipe, string logged, bool slides) => Rig.Run(() =>
    {
        var level = Playing(recipe.Replace("SLIDE", "{do: 'slide', part: 'lid', out: 2, back: false, at: 0.1}"));
        PlayOut();
        var lid = level.byId["lid"];
        // With back false the lid stays where it slid to, 2 along its way out. If the recipe was
        // lost, it hasn't left home.
        Near.Equal(lid.homePos + lid.outDir * (slides ? 2 : 0), lid.obj.LocalPosition);
        Rig.ExpectLog(logged);
    });

    /// <summary>
    /// The finale recipe is empty here, so the bad file is the only thing that could stop the win.
    /// PlayOut shows that it doesn't.
    /// </summary>
    [Theory]
    [InlineData("Screens/screens", "{testbox: {items: [{part: 'lid', mesh: true, verts: 'many'}]}}", "item 0 can't be read")]
    [InlineData("Screens/screens", "{testbox", "screens.json")]
    [InlineData("PowerShow/testbox", "{parts: [{id: 'lid', groups: [{m: [1]}]}]}", "PowerShow/testbox unreadable")]
    public void ABadScreenOrShowFileCostsOnlyItself(string resource, string json, string logged) => Rig.Run(() =>
    {
        SampleBeats.Write(resource, json);
        Playing("{}");
        PlayOut();
        Rig.ExpectLog(logged);
    });

    [Fact]
    public void ASkipWaitsAQuarterSecondThenLeavesWhatLastsAndEndsSoon() => Rig.Run(() =>
    {
        var level = Playing("{length: 5, beats: [{do: 'jiggle', part: 'lid'}, {do: 'led', at: 3, r: []},"
            + "{do: 'spin', part: 'board', axis: 'x', at: 3},"
            + "{do: 'slide', part: 'lid', out: 1, back: false, at: 3}]}");
        var (timeline, lid) = (level.Finale.Timeline, level.byId["lid"]);
        RunTo(level, 0.2f);
        timeline.SkipFinale();
        // At 0.2 s the skip is ignored and the length stays 5. At 0.3 s it counts: time jumps to
        // 0.5 and the end moves up to 1.05.
        Assert.Equal(5, timeline.finaleLen);
        RunTo(level, 0.3f);
        timeline.SkipFinale();
        Assert.Equal((0.5f, 1.05f), (timeline.finaleT, timeline.finaleLen));
        // The spin was due at 3 s but lasts beyond the finale, so the skip starts it right away.
        // The slide due at the same time is dropped, and the lid ends at home.
        Assert.Equal((level.byId["board"].obj, Vector3.UnitX, MathF.PI), Assert.Single(level.Finale.Power.spinners));
        PlayOut();
        Assert.Equal((lid.homePos, lid.homeQuat), (lid.obj.LocalPosition, lid.obj.LocalRotation));
    });

    /// <summary>
    /// The skip comes at 0.3 s, before the swing starts at 1, and the lid must still end up turned.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatSwingsMayStaySo(bool skipped) => Rig.Run(() =>
    {
        var level = Playing("{length: 2, beats: [{do: 'swing', at: 1, part: 'lid', deg: 336, wave: 0, back: false}]}");
        var lid = level.byId["lid"];
        // Kept from before the swing, because a swing that stays changes homeQuat itself.
        var before = lid.homeQuat;
        if (skipped)
        {
            RunTo(level, 0.3f);
            level.Finale.Timeline.SkipFinale();
        }
        PlayOut();
        // 336 degrees is 24 short of a full turn, and the angle is measured the short way round.
        Assert.Equal(24, Maths.Angle(before, lid.obj.LocalRotation), 0.1f);
        Assert.Equal(lid.homeQuat, lid.obj.LocalRotation);
    });

    [Fact]
    public void ASkipBringsTheWinStingForwardWithTheCelebration() => Rig.Run(() =>
    {
        var level = Playing("{length: 5, celebrate: 4}");
        RunTo(level, 0.3f);
        level.Finale.Timeline.SkipFinale();
        // Single also fails if the mix planned for the later celebration is still waiting beside
        // the new one.
        Assert.Equal(WinMix.ChimeLead + GameAudio.MadeLengthOf("win") + 0.3f, FinaleBench.MixesLeft().Single(), 0.02f);
    });

    /// <summary>
    /// The pulse plays on the same part and must not put out the glow when it ends; 0.5 is the
    /// strength that glowon asked for.
    /// </summary>
    [Fact]
    public void AGlowThatStaysOutlastsAPulseOnItsPart() => Rig.Run(() =>
    {
        var level = Playing("{beats: [{do: 'glowon', part: 'lid', color: '#f00', strength: 0.5, rise: 0.1}, {do: 'pulse', part: 'lid'}]}");
        PlayOut();
        Assert.Equal(0.5f, level.byId["lid"].renderers[0].Overrides.GetFloat(Cues.EmissiveFactorId), 0.001f);
    });

    [Fact]
    public void WithoutARecipeItsLampsGlowAndItsWheelsRace() => Rig.Run(() =>
    {
        // Neither file has an entry for the device, so the beats are made from its own glow and
        // spin data. Fifteen lamps give only 12 glow beats.
        var level = Playing("null", "null", record =>
        {
            record.parts[0].glow = [.. Enumerable.Range(0, 15).Select(_ => new GlowData { node = "lid", color = "#ff8000" })];
            record.parts[0].spin = [new SpinData { node = "board", axis = "y", speed = 2 }];
        });
        var (timeline, power, inner) = (level.Finale.Timeline, level.Finale.Power, level.inner.LocalPosition);
        Assert.Equal([.. Enumerable.Repeat("glow", 12), "spinup", "sound", "bloom", "sound"],
            timeline.finaleBeats.Select(beat => beat.Kind));
        // The finale gets a length of 2, the bloom goes to the lamp's node, and the speed of 2 in
        // the data turns into -2 on the spinner.
        Assert.Equal((2, "lid", -2), (timeline.finaleLen, timeline.finaleBeats[^2].Text("node"), power.spinners[0].speed));

        // Near the height of the show the wheels run about three times as fast, the device is
        // lifted by 0.067 of its radius, and the camera has zoomed in.
        RunTo(level, 0.48f);
        Assert.Equal(3, power.spinMult, 0.1f);
        Assert.Equal(0.067f, level.device.VectorToWorld(level.inner.LocalPosition - inner).Y / level.Finale.DevR, 0.002f);
        Assert.True(level.world.cam.FieldOfView < level.world.Lens);
        PlayOut();
        // Two frames more let the device settle before its place is compared.
        Rig.Frames(2);
        Assert.InRange(Vector3.Distance(inner, level.inner.LocalPosition), 0, 0.002f);
        Near.Equal(Colour.Hex(0xff8000).Linear.Rgb * 3.2f, power.poweredLit[0].material.GetColour(LookIds.EmissionColor).Rgb);
        // Speed and lens have to come back exactly, or the next job would start with them changed.
        Assert.Equal((1, level.world.Lens), (power.spinMult, level.world.cam.FieldOfView));
    });

    /// <summary>
    /// With replace set, the burst and the length of 4 are gone, and no revive layer runs. Bloom
    /// and sound are added to a recipe's own beats as well.
    /// </summary>
    [Fact]
    public void AReviveEntryReplacesTheBeatsAndAHoverReplacesTheFloat() => Rig.Run(() =>
    {
        var level = Playing("{length: 4, beats: [{do: 'burst'}]}", "{replace: true, length: 1.5, push: -1, beats: [{do: 'hover'}]}");
        Assert.Equal(["hover", "bloom", "sound"], level.Finale.Timeline.finaleBeats.Select(beat => beat.Kind));
        Assert.Equal((1.5f, false), (level.Finale.Timeline.finaleLen, level.Finale.Revive.reviveOn));
        float height = level.world.anchor.Y;
        RunTo(level, 1);
        Assert.True(level.device.Position.Y > height + 0.15f * level.Finale.DevR);
        PlayOut();
        // The hover has to set the device down where it took it up.
        Assert.Equal(height, level.device.Position.Y, 0.0001f);
    });

    [Fact]
    public void WavesGoOnWithTheTuneAfterTheFinaleUntilTheDeviceIsPacked() => Rig.Run(() =>
    {
        var level = Playing("{length: 0.5, beats: [{do: 'waves', count: 1, life: 0.3}]}", plan: "winTune: 'rock'");
        // The finale lasts half a second and a wave lives 0.3, so a wave seen at 3.9 s comes from
        // the tune. None is there at 3.7, so the times hang on this tune's rhythm.
        Rig.Seconds(3.7);
        Assert.Equal((true, 0), (WinTunes.Playing, WorldFx.Count));
        Rig.Seconds(0.2);
        Assert.Equal(1, WorldFx.Count);
        level.Finale.Timeline.EndTuneWaves();
        Rig.Seconds(2);
        // Ending the waves leaves the tune playing.
        Assert.Equal((true, 0), (WinTunes.Playing, WorldFx.Count));
    });

    /// <summary>
    /// At 1.5 the chase is at lamp 1, and the two lamps behind it, 0 and, round the end, 4, still
    /// glow at 0.45. When dur has run out, the levels are scaled by after: 0.4 for the lit lamp,
    /// and 0.4 times 0.15, so 0.06, for the rest.
    /// </summary>
    [Theory]
    [InlineData("mode: 'chase'", 1.5f, "0.45 1 0.2 0.2 0.45")]
    [InlineData("mode: 'sequence'", 2.5f, "0.15 0.15 1 0.15 0.15")]
    [InlineData("mode: 'pulse'", 1.5f, "0.35 0.35 0.35 0.35 0.35")]
    [InlineData("mode: 'sequence', dur: 0, after: 0.4", 1, "0.4 0.06 0.06 0.06 0.06")]
    [InlineData("dur: 0, after: 0", 1, "0 0 0 0 0")]
    public void LedsRunTheirPattern(string keys, float at, string levels) => Rig.Run(() =>
    {
        var lamps = Enumerable.Range(0, 5).Select(_ => new List<MeshRenderer> { new() }).ToList();
        // The row's keys come last, so a second dur replaces the 9 given before it.
        new LedShow(lamps, new Beat(JObject.Parse($"{{speed: 1, strength: 1, dur: 9, {keys}}}")), 0).Tick(at, 0);
        Assert.Equal(levels, string.Join(' ', lamps.Select(lamp => MathF.Round(lamp[0].Overrides.GetFloat(Cues.EmissiveFactorId), 2))));
    });

    /// <summary>
    /// The curve doesn't simply rise: it flashes to 0.65, falls almost to dark at 0.02, and only
    /// climbs for good late on.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 0.65f)]
    [InlineData(0.15f, 0.02f)]
    [InlineData(0.59f, 0.0575f)]
    [InlineData(0.78f, 0.849f)]
    public void ALampFlashesAndStuttersAsItWarms(float share, float level) =>
        Assert.Equal(level, LampBeats.WarmCurve(share, flicker: 2), 0.002f);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AWarmLampCanLightWhatIsRoundIt(bool skip) => Rig.Run(() =>
    {
        var level = Playing("{beats: [{do: 'warm', node: 'lid', strength: 2, light: 0.5}]}");
        if (skip)
            level.Finale.Timeline.SkipFinale();
        PlayOut();
        var light = level.device.GetUnder<Light>()!;
        Assert.True(light.Range > 0);
        // Intensity grows with the square of the range, on a base of 4: strength 2 at a range of 2
        // gives 0.5.
        Assert.Equal(2, light.Intensity / MathF.Pow(light.Range / 4, 2), 0.01f);
    });

    [Fact]
    public void AShownPieceIsMirroredAndPopsUpWithThePower() => Rig.Run(() =>
    {
        // The matrix holds its columns one after another, so the scale of 2 is in y and the last
        // four numbers are the place. The id "gone" isn't on the device and must not stop the
        // rest.
        SampleBeats.Write("PowerShow/testbox", "{parts: [{id: 'lid', groups: [{m: [1,0,0,0, 0,2,0,0, 0,0,1,0, 4,5,6,1], "
            + "meshes: [{pos: [1,2,3, 0,0,0, 0,1,0], transparent: true, opacity: 0.4}]}]}, {id: 'gone'}]}");
        var level = Playing("{}");
        var group = level.byId["lid"].obj.Find(PowerShow.Name)!;
        var shown = group.GetUnder<MeshRenderer>()!;
        Assert.True(group.LocalScale.Y < 0.5f);
        Rig.Seconds(0.7);
        // Only x changes sign, for the group as for its vertices. The piece has grown to its full
        // height of 2 by now.
        Assert.Equal((new Vector3(-4, 5, 6), new Vector3(1, 2, 1)), (group.LocalPosition, group.LocalScale));
        // Mirroring turns a triangle inside out, so its corners go 0 2 1 to face the right way
        // again.
        Assert.Equal((new Vector3(-1, 2, 3), "0 2 1", 3001),
            (shown.Mesh!.Positions[0], string.Join(' ', shown.Mesh.Indices.ToArray()), shown.Material!.Queue));
    });

    /// <summary>
    /// A matching vertex count wins wherever the mesh lies. With none, a size near enough will do,
    /// 5.5 by 4.5 for the quad of 5, but not 7 by 5. Without a count the place decides. A count and
    /// size that both miss give null, even though "near" is in the right place.
    /// </summary>
    [Theory]
    [InlineData("verts: 0, centre: [-1, 2, 3]", "near")]
    [InlineData("verts: 4, centre: [-1, 2, 3]", "quad")]
    [InlineData("verts: 7, centre: [-1, 2, 3], size: [0.1, 5.5, 4.5]", "quad")]
    [InlineData("verts: 7, centre: [-1, 2, 3], size: [0.1, 7, 5]", null)]
    public void AScreenIsFoundByVerticesSizeAndPlace(string item, string? found) => Rig.Run(() =>
    {
        // The part is moved and scaled, so sizes and places taken in world space would miss.
        var part = new Node("part") { Position = new Vector3(9), LocalScale = new Vector3(2) };
        // The x of a centre is mirrored on reading: -1 in the item means +1 here, so this node is
        // the wrong answer and "near" the right one.
        new Node("mirrored", part) { LocalPosition = new(-1, 2, 3) }.Add(new MeshRenderer(Primitives.Cube));
        new Node("near", part) { LocalPosition = new(1, 2, 3) }.Add(new MeshRenderer(Primitives.Cube));
        new Node("quad", part) { LocalScale = new(5) }.Add(new MeshRenderer(Primitives.Quad));
        Assert.Equal(found, DeviceScreens.FindItem(part, new Beat(JObject.Parse($"{{{item}}}")))?.Node.Name);
    });
}
