/*
 * Puts loose parts in the way of a device and checks that they step aside properly. The rebuild
 * test opens a device, has it taken apart and mended through ReadyToRebuild, then fits one part
 * after another while FaultsWhile logs changed spots and how much of a hopping part is covered.
 * The click test starts from ToasterApart and forces hops of a single part, to see that a click on
 * its former place still finds it. Both helpers wait for the teardown to end and all parts to be
 * still before they call Mended, and then let three seconds pass.
 */
using static GameTests.MouseTests;

namespace GameTests;

/// <summary>How loose parts step aside while the device goes back together.</summary>
public class HopTests
{
    /// <param name="turning">The player always takes a part for which the device must turn, if there is one.</param>
    [Theory]
    [InlineData("projector", false)]
    [InlineData("miniarcade", true)]
    [InlineData("spacecatbot", false)]
    [InlineData("toaster2", false)]
    public void APartHopsAsideOnceAndNeverBehindTheDevice(string key, bool turning) => Rig.Run(() =>
    {
        var level = ReadyToRebuild(key);
        var faults = new List<string>();
        // Ends when there is no part to suggest, or the suggested one is in the device already.
        // Faults pile up over the whole rebuild, so one failure shows them all.
        while (Next() is { inDevice: false } next)
            faults.AddRange(FaultsWhile(level, next));
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        Part? Next() => (turning ? level.parts.Find(part => !part.screw && level.Order.CanInstall(part) && !level.Sight.FitFacing(part)) : null)
            ?? level.Hints.HintPart();
    });

    /// <summary>The lamp has turned round for a nut, and would reach into its shade.</summary>
    [Fact]
    public void WhatTheDeviceTouchesWhileItIsTakenApartStepsAside() => Rig.Run(() =>
    {
        var level = MatBench.Open("oldlamp", Screen.DefaultWidth, Screen.DefaultHeight);
        foreach (string id in (string[])["bulb", "ring", "shade", "s0"])
        {
            level.TakeOut(id);
            // The next part is taken out when nothing moves any more.
            Rig.Until(() => !level.AnyBusy);
        }
        level.Refusals.Guide([level.byId["t0"]]);
        Rig.Seconds(3);
        Assert.False(new MatAudit(BenchGame.Instance!).UnderDevice(level.byId["shade"]));
    });

    /// <summary>The player clicks between the bread lift's wires, where it lay or flew when the eye last saw it.</summary>
    [Theory]
    [InlineData(false, false, 5)]
    [InlineData(false, true, 5)]
    [InlineData(true, false, 0)]
    [InlineData(true, false, 5)]
    public void AClickMeansThePartWhereverItShowedAsItHoppedAside(bool inAir, bool hopsAgain, double later) => Rig.Run(() =>
    {
        var level = ToasterApart();
        var lift = level.byId["carriage"];
        // A clone, since its x and z are changed next and the part's own spot must not change with
        // them.
        var (lay, at) = (lift.spot!.Clone(), level.world.GroundAt(171, 195, BenchWorld.DeskTop));
        (lay.x, lay.z) = (at.X, at.Z);
        foreach (string id in (string[])["cage", "heater", "timer", "magnet"])
            level.Moves.Install(level.byId[id]).Play();
        Rig.Seconds(3);
        HopFrom(lay);
        // Waits for a moment in flight when the part's middle is clear of both the old and the new
        // spot, and a pick there hits nothing or the part itself. A click then can't succeed just
        // because it meets one of the two spots.
        if (inAir)
            Rig.Until(() => Away(lay) && Away(lift.spot!) && level.Picking.PickPart(Middle().X, Middle().Y) is null or { Id: "carriage" });
        var aim = Middle();
        if (hopsAgain)
        {
            Rig.Until(() => !lift.busy);
            // Hops from a little further off, on a fresh clone, so that lay keeps its place.
            HopFrom(lay.Clone().With(spot => spot.z += 0.3f * level.world.radius));
        }
        Rig.Seconds(later);
        // A drag of zero length is a click at the remembered point, wherever the part is by now.
        Drag(aim, Vector2.Zero, steps: 1);
        Rig.Seconds(3);
        Assert.True(lift.inDevice);

        Vector2 Middle() => level.StageRectOf(Level.WorldBounds(lift)).Centre;

        bool Away(Spot spot) => !level.Mat.View.ScreenBox(spot).Hits(Middle().X, Middle().Y, Middle().X, Middle().Y);

        void HopFrom(Spot spot)
        {
            level.Mat.Put(lift, spot);
            Level.Snap(lift, level.Mat.DeskXf(lift));
            level.Mat.Unhide();
            // Without this the test could pass with a part that had no reason to hop.
            Assert.True(lift.busy);
        }
    });

    static Level ToasterApart()
    {
        var level = MatBench.Open("toaster2", Screen.DefaultWidth, Screen.DefaultHeight);
        MatBench.TakeApart(level);
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        // Turned back to its starting rotation, so that the fixed screen point in the click test
        // lies the same way to the device in each run.
        level.device.LocalRotation = level.View.startQuat;
        level.Mended();
        Rig.Seconds(3);
        return level;
    }

    static Level ReadyToRebuild(string key)
    {
        var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
        MatBench.PlayApart(level);
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        level.Mended();
        Rig.Seconds(3);
        return level;
    }

    /// <summary>What is wrong with the hops from the moment that a part sets out for its seat until all is still.</summary>
    static List<string> FaultsWhile(Level level, Part next)
    {
        const float Slack = 0.15f, Still = 2.5f;
        var (audit, faults) = (new MatAudit(BenchGame.Instance!), new List<string>());
        // Remembers where the parts lie before the move starts; the part that goes in is left out,
        // as it has to leave its spot.
        var spots = level.parts.Where(part => Mat.LiesOnMat(part) && part != next).ToDictionary(part => part, part => part.spot);
        var hops = new List<Part>();
        var hidden = new Dictionary<Part, List<float>>();
        var move = level.Moves.Fit(next);
        // Watch returns true and stands first, so it samples at every check. Behind the other
        // conditions it would be skipped while they are false.
        Rig.Until(() => Watch() && move.IsCompleted && !level.AnyBusy);
        float until = level.time + Still;
        Rig.Until(() => Watch() && level.time > until);

        // The first entry of a part has its own index, later ones a smaller IndexOf. In A, B, A
        // the third entry gives 0 < 2 and is reported.
        faults.AddRange(hops.Where((part, i) => hops.IndexOf(part) < i).Select(part => $"{next} goes in: {part} hops again"));
        // A part may be covered where it starts or lands, but not clearly more in between. Shares
        // of 0.1, 0.4, 0.2 fail, since 0.4 is over 0.2 + 0.15.
        faults.AddRange(hidden.Where(each => each.Value.Max() > MathF.Max(each.Value[0], each.Value[^1]) + Slack)
            .Select(each => $"{next} goes in: {each.Key} passes behind the device"));
        return faults;

        bool Watch()
        {
            // Copied to a list, as the loop writes to the dictionary that the query reads. Storing
            // the new spot makes one hop count once.
            foreach (var part in spots.Keys.Where(part => part.spot != spots[part]).ToList())
            {
                hops.Add(part);
                spots[part] = part.spot;
            }
            // Distinct keeps a part that hopped twice from being sampled twice in a frame.
            foreach (var part in hops.Where(part => part.busy).Distinct())
            {
                hidden.TryAdd(part, []);
                hidden[part].Add(audit.ShareBehindDevice(part));
            }
            return true;
        }
    }
}
