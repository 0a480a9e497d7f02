/*
 * Plays the shows of single devices on their real models and checks motion, sound, light and
 * pictures as time runs. SwitchOn opens the bench, prepares the show and powers it on; only the
 * bumper test builds its show by itself, on the plain test bench. The tests then step the game
 * through Rig, to a set moment or until Show20Left is 0, and read the outcome from the level.
 * Sounds are caught by handlers on the static GameAudio.Played, which are added after SwitchOn and
 * so miss whatever plays during it.
 */
namespace GameTests;

/// <summary>The devices' own shows, each on its real model.</summary>
public class DeviceShowTests
{
    /// <summary>Switches the device on without the beats, so that all that moves or sounds is the show's.</summary>
    static Level SwitchOn(string key)
    {
        var level = FinaleBench.Open(key);
        level.Finale.PrepareShow(key);
        level.Finale.ProbePowerOn();
        return level;
    }

    static Vector3 Light(Material material) => material.GetColour(LookIds.EmissionColor).Rgb;

    /// <summary>
    /// The node sets off in the frame in which so many sounds are started (or in the next), at that time. A part that was renamed in
    /// its model would otherwise just stand still.
    /// </summary>
    [Theory]
    [InlineData("cdboombox", "keys", 0.3f, 2)]
    [InlineData("gramophone", "record", 0.3f, 19)]
    [InlineData("gramophone", "platter", 0.3f, 19)]
    [InlineData("musicbox", "key", 0.3f, 5)]
    [InlineData("musicbox", "dancer", 1.1f, 16)]
    [InlineData("jukebox", "selector", 0.3f, 1)]
    [InlineData("jukebox", "record", 0.7f, 21)]
    [InlineData("gachapon", "crank", 0.3f, 6)]
    [InlineData("cottoncandy", "head", 0.3f, 2)]
    [InlineData("dinorobot", "jaw", 0.4f, 2)]
    [InlineData("pinball", "plunger", 0.3f, 1)]
    [InlineData("pinball", "ball", 0.8f, 2)]
    public void WhatMovesSetsOffWithItsSound(string key, string name, float at, int sounds) => Rig.Run(() =>
    {
        var level = SwitchOn(key);
        var (node, start, heard) = (level.Finale.ShowFind(name)!, level.time, new List<float>());
        var rest = node.LocalToParent;
        // A Played handler returns nothing, so the choice is made inside AddRange: a Synth20 sound
        // adds its time, another sound adds an empty list.
        GameAudio.Played += (sound, _, _, _) => heard.AddRange(sound == Synth20.Name ? [level.time] : []);
        // Any change of the local transform ends the wait, be it a move, a turn or a scaling, so
        // this stops at the first frame of motion.
        Rig.Until(() => node.LocalToParent != rest, 3);
        Assert.InRange(level.time - start, at - 0.04f, at + 0.06f);
        // Only sounds of the last 0.04 s count. In the jukebox the selector's sound at 0.3 is long
        // past when the record sets off at 0.7, so it is not among the record's 21.
        Assert.Equal(sounds, heard.Count(time => level.time - time < 0.04f));
    });

    [Theory]
    [InlineData("instantcamera", 7)]
    [InlineData("tealtv", 5)]
    [InlineData("starprojector", 16)]
    [InlineData("spacecatbot", 8)]
    [InlineData("gamingpc", 6)]
    [InlineData("miniarcade", 6)]
    [InlineData("kittyheadset", 14)]
    [InlineData("cdboombox", 31)]
    [InlineData("dinorobot", 2)]
    [InlineData("easycube", 12)]
    [InlineData("airfryer", 6)]
    public void AShowPlaysToItsEndInTimeAndLeavesItsDeviceAsItWas(string key, int sounds) => Rig.Run(() =>
    {
        var level = SwitchOn(key);
        var (place, scale, heard) = (level.device.Position, level.device.LocalScale, 0);
        // The textures are kept from before the show, as a show may put its own pictures on the
        // screens and has to give these back.
        var pictures = level.Finale.Screens.litScreens.ConvertAll(lit => lit.Material.GetTexture(LookIds.BaseMap));
        GameAudio.Played += (sound, _, _, _) => heard += sound == Synth20.Name ? 1 : 0;
        Rig.Until(() => level.Finale.Show20Left == 0);
        Assert.Equal(sounds, heard);
        Near.Equal(place, level.device.Position);
        Near.Equal(scale, level.device.LocalScale);
        Assert.All(level.parts, part => Near.Equal(part.homePos, part.obj.LocalPosition));
        // The lamps must end at their powered brightness, not dark: the device stays switched on
        // after its show.
        Assert.All(level.Finale.Power.poweredLit, lamp => Near.Equal(lamp.colour.Rgb * Power.LampStrength, Light(lamp.material)));
        Assert.Equal(pictures, level.Finale.Screens.litScreens.Select(lit => lit.Material.GetTexture(LookIds.BaseMap)));
        // Warnings and errors fail the test only if their first word is one of these two tags;
        // lines with other tags are let through.
        Assert.DoesNotContain(Rig.Lines, line => line.Level != LogLevel.Info && line.Text.Split(' ')[0] is "[show]" or "[tweens]");
    });

    [Fact]
    public void TheRainbowGoesRoundTheLightsWhileThePowerIsStillRising() => Rig.Run(() =>
    {
        var level = SwitchOn("gamingpc");
        Rig.Seconds(0.35);
        var lights = level.Finale.Power.poweredLit.ConvertAll(lamp => lamp.material);
        // Emission may exceed 1. At 0.35 s the first lamp is red, while the fifth is already
        // green, so the colours are spread over the lamps and not shared by all.
        Assert.True(Light(lights[0]) is { X: > 1, Y: < 0.6f, Z: < 0.6f });
        Assert.True(Light(lights[4]) is { X: < 0.6f, Y: > 1 });
        Rig.Seconds(1.4);
        // By 1.75 s the same lamp has gone from red to blue, which shows that the colours travel.
        Assert.True(Light(lights[0]) is { X: < 0.6f, Y: < 0.6f, Z: > 1 });
    });

    [Fact]
    public void TheDinosaurThudsOnceEachTimeItIsOnTheGround() => Rig.Run(() =>
    {
        var (level, thuds) = (SwitchOn("dinorobot"), new List<float>());
        GameAudio.Played += (sound, _, _, _) => thuds.AddRange(sound == "thud" ? [level.time] : []);
        Rig.Until(() => level.Finale.Show20Left == 0);
        // Times are taken from the first thud and rounded to tenths, so 0.43 s still passes as
        // 0.4. A missing or an additional thud changes the length of the list and fails.
        Assert.Equal([0, 0.4, 0.8, 1.2, 1.6], thuds.Select(time => Math.Round(time - thuds[0], 1)));
    });

    [Fact]
    public void TheBallStaysOnTheTableAndTheFlippersStrikeUpIt() => Rig.Run(() =>
    {
        var level = SwitchOn("pinball");
        var (ball, sheet) = (level.device.FindDeep("ball")!, level.device.FindDeep("field.playfield")!);
        var corners = sheet.Get<MeshRenderer>()!.Mesh!.Positions.ToArray().Select(at => Inner(sheet.PointToWorld(at))).ToList();
        // The table slopes along Z: its far end has the smallest Z, its near end the largest.
        var (far, near) = (corners.MinBy(at => at.Z), corners.MaxBy(at => at.Z));
        var bats = ((string[])["flipL", "flipR"]).Select(name => level.device.FindDeep(name)!.GetUnder<MeshRenderer>()!).ToList();
        var (rests, struck) = (bats.ConvertAll(Middle), new HashSet<MeshRenderer>());
        for (; level.Finale.Show20Left > 0; Rig.Frames())
        {
            var at = Inner(ball.Position);
            // The height of the sheet under the ball is interpolated between its two ends. Halfway
            // along Z it is the mean of far.Y and near.Y, and the ball's centre must lie 0.44 to
            // 0.5 above that.
            Assert.InRange(at.Y - float.Lerp(far.Y, near.Y, (at.Z - far.Z) / (near.Z - far.Z)), 0.44f, 0.5f);
            Assert.InRange(at.X, corners.Min(corner => corner.X) + 0.45f, corners.Max(corner => corner.X) - 0.45f);
            Assert.InRange(at.Z, far.Z + 0.45f, near.Z - 0.45f);
            // A flipper counts as striking when its middle is over 0.2 towards the far end from
            // its rest and the ball is within 1 of it in the same frame. The index ties each
            // flipper to its own rest, and the set counts repeated strokes once.
            struck.UnionWith(bats.Where((bat, i) => Middle(bat).Z < rests[i].Z - 0.2f && Vector3.Distance(Middle(bat), at) < 1));
        }
        Assert.Equal((11000, 2), (((PinballShow)level.Finale.Show!).Score, struck.Count));
        Assert.All(bats, (bat, i) => Near.Equal(rests[i], Middle(bat)));

        Vector3 Inner(Vector3 at) => level.inner.PointToLocal(at);
        // The middle of the mesh is followed and not the node's position, which stands still while
        // a flipper merely turns about its own origin.
        Vector3 Middle(MeshRenderer bat) => Inner(bat.Node.PointToWorld(bat.Mesh!.Bounds.Centre));
    });

    [Fact]
    public void TheFlossFillsTheBowlAndStaysInsideItsWall() => Rig.Run(() =>
    {
        var level = SwitchOn("cottoncandy");
        Rig.Until(() => level.Finale.Show20Left == 0);
        var bowl = level.device.FindDeep("bowl.aluminium")!;
        var wall = Corners(bowl).ToList();
        float rim = wall.Max(at => at.Y), radius = wall.Max(Far);
        // Only floss below the rim is held against the wall; above it the floss may bulge out. If
        // none lay below the rim, Max would throw on the empty list and the test would fail.
        var low = level.inner.Children.Where(node => node.Name == "show floss").SelectMany(cloud => cloud.Children).SelectMany(Corners)
            .Where(at => at.Y < rim).ToList();
        // The widest floss must reach at least 0.8 of the bowl's radius, so it fills the bowl, and
        // must not pass the full radius, so it does not poke through.
        Assert.InRange(low.Max(Far), 0.8f * radius, radius);
        // The floor is thicker than that.
        Assert.InRange(low.Min(at => at.Y), wall.Min(at => at.Y) - 0.1f, rim);

        IEnumerable<Vector3> Corners(Node node) =>
            node.Get<MeshRenderer>()!.Mesh!.Positions.ToArray().Select(at => level.inner.PointToLocal(node.PointToWorld(at)));
        // Distance from the upright axis of level.inner; height plays no part.
        float Far(Vector3 at) => new Vector2(at.X, at.Z).Length();
    });

    [Fact]
    public void ABumperThatIsFlashedWhileItIsLitGetsNoBrighterAndComesBack() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var (show, cap, rest) = (new PinballShow(level), level.Finale.GlowMat(Colour.White), new Vector3(1, 0.5f, 0));
        cap.Set(LookIds.EmissionColor, new Vector4(rest, 1));
        // The cap is listed twice on purpose of the check: a doubled entry must not multiply its
        // glow twice.
        show.Flash([cap, cap], 0.2f);
        Rig.Seconds(0.1);
        show.Flash([cap], 0.2f);
        Rig.Seconds(0.15);
        // At 0.25 s the first flash is over and the second, begun at 0.1 s, is still on. The glow
        // is three times the rest colour, (3, 1.5, 0); had the second flash started from the lit
        // colour, it would be nine times.
        Near.Equal(3 * rest, Light(cap));
        Rig.Seconds(0.15);
        // The second flash must restore the colour from before both, not the lit one it met when
        // it began.
        Near.Equal(rest, Light(cap));
    });

    /// <summary>It had frozen one brick short of the record. The demonstration that follows counts for nothing.</summary>
    [Fact]
    public void TheMendedBrickGameBeatsItsOwnersRecordAndPlaysOnInSilenceWithItsKeysAtRest() => Rig.Run(() =>
    {
        var (level, heard) = (SwitchOn("brickgame"), 0);
        var (show, columns) = ((BrickGameShow)level.Finale.Show!, new HashSet<int>());
        Rig.Seconds(1);
        Assert.Equal((9890, 9900), (show.Score, show.Record));
        Rig.Seconds(1.9);
        // At 2.9 s the score has passed the old record of 9900, and the record has risen with it.
        Assert.Equal((10000, 10000), (show.Score, show.Record));

        Rig.Seconds(4.1);
        // The handler is added only after 7 s, so the sounds of the game itself are not counted,
        // just those of the demonstration.
        GameAudio.Played += (sound, _, _, _) => heard += sound == Synth20.Name ? 1 : 0;
        for (float start = level.time; level.time < start + 20; Rig.Frames(3))
        {
            columns.Add(show.Column);
            Assert.All(level.parts, part => Near.Equal(part.homePos, part.obj.LocalPosition));
        }
        // More than three different columns prove that the demonstration really plays; silence and
        // resting keys alone would also be true of a frozen game.
        Assert.True(columns.Count > 3 && heard == 0, $"{columns.Count} columns, {heard} sounds");
        Assert.Equal((10000, 10000), (show.Score, show.Record));
    });

    /// <summary>Pictures are stored top row first, so their origin belongs in the upper left of the glass.</summary>
    [Theory]
    [InlineData("brickgame")]
    [InlineData("tealtv")]
    [InlineData("spacecatbot")]
    [InlineData("pinball")]
    [InlineData("miniarcade")]
    public void AScreensPictureFillsItsGlassTheRightWayUp(string key) => Rig.Run(() =>
    {
        var level = SwitchOn(key);
        level.device.LocalRotation = level.Finale.FinishRotation;
        var lit = Assert.Single(level.Finale.Screens.litScreens);
        var (mesh, tiling) = (lit.Renderer.Mesh!, lit.Material.GetTiling(LookIds.BaseMap));

        // A part that can be cleaned has given its first coordinates to the dirt.
        int set = lit.Material.GetFloat(DeviceScreens.DirtUvId) > 0.5f ? 4 : 0;
        // The coordinates get the material's tiling, scale in X and Y and offset in Z and W, so
        // that they are those at which the picture is read.
        var points = Enumerable.Range(0, mesh.VertexCount).Select(i => (
            uv: mesh.UvAt(set, i) * new Vector2(tiling.X, tiling.Y) + new Vector2(tiling.Z, tiling.W),
            at: level.world.Project(lit.Renderer.Node.PointToWorld(mesh.Positions[i])))).ToList();
        foreach (int axis in (int[])[0, 1])
        {
            var order = points.OrderBy(point => point.uv[axis]).ToList();
            Assert.InRange(order[0].uv[axis], -0.01f, 0.03f);
            Assert.InRange(order[^1].uv[axis], 0.97f, 1.01f);
            // From the lowest to the highest coordinate the glass must run right on the first axis
            // and down on the second, over more than half its extent on the screen. A mirrored or
            // upturned picture gives a negative difference.
            Assert.True(order[^1].at[axis] - order[0].at[axis] > 0.5f * (points.Max(p => p.at[axis]) - points.Min(p => p.at[axis])));
        }
    });
}
