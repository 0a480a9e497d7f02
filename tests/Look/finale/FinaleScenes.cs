using GameTests;
using Newtonsoft.Json;
using Testing;

namespace Look;

/// <summary>"finale-KEY", for every device: the exploded view in the first row, the beats and the show in the second.</summary>
sealed class FinaleScene() : DeviceExhibit<FinaleScene>("finale")
{
    protected override void Show()
    {
        var level = FinaleBench.Open(Key, withDesk: true);
        level.Shortcuts.CheatWin();
        ExplodedScene.Follow(level, () => AddToStrip());
        Rig.Until(() => level.Finale.Timeline.finaleOn);
        float seconds = MathF.Max(level.Finale.Timeline.finaleLen, level.Finale.Show20Left);
        for (int frame = 0; frame < 6; frame++)
        {
            Rig.Seconds(seconds / 6 * (frame == 0 ? 0.6 : 1));
            AddToStrip();
        }
    }
}

/// <summary>
/// "exploded-KEY": the view in the default window and in a wide one. To try a finale block without making the model again, put its
/// JSON into the environment as FINALE.
/// </summary>
sealed class ExplodedScene() : DeviceExhibit<ExplodedScene>("exploded")
{
    /// <summary>The burst, three moments of the hold, the way home and the snap.</summary>
    /// <returns>The furthest that it got over the stage's edge, and when.</returns>
    public static (float units, float at) Follow(Level level, Action shoot)
    {
        var (view, worst) = (level.Finale.Exploded, (units: float.MinValue, at: 0f));
        Rig.Until(() => view.explodeOn);
        var (curves, marks) = (view.Curves, view.ExplodeMarks);
        float back = curves.exBackAt;
        foreach (float moment in (float[])[marks.X, curves.exDmax + 0.75f, marks.Y, back, back + 0.45f, curves.exSnapAt + 0.1f])
        {
            for (; view.explodeOn && view.explodeT < moment; Rig.Frames())
                worst = level.Overhang() is var units && units > worst.units ? (units, view.explodeT) : worst;
            shoot();
        }
        return worst;
    }

    protected override void Show()
    {
        ExplodedView.FinaleTest = JsonConvert.DeserializeObject<LevelPlan.Finale>(Environment.GetEnvironmentVariable("FINALE") ?? "null");
        foreach (var (name, width, height) in new[] { ("tall", 475, 844), ("wide", 1000, 600) })
        {
            Screen.Resize((int)(width * Scale), (int)(height * Scale));
            var level = FinaleBench.Open(Key, withDesk: true);
            level.Shortcuts.CheatWin();
            var (units, at) = Follow(level, () => AddToStrip(Staged(level)));
            Console.WriteLine($"{Key}, {name}: over the edge by {units:0} at {at:0.00} s; {level.Finale.Exploded.ExplodeInfo}");
        }

        var again = FinaleBench.Open(Key);
        again.Finale.Exploded.ReplayExplode();
        foreach (var (pair, share, at) in Crossings.Of(again))
            Console.WriteLine($"{Key}: {pair} cross by {share:0%} at {at:0.00} s");
    }

    /// <summary>The picture without the page round the stage.</summary>
    static Texture Staged(Level level)
    {
        var (whole, stage) = (Rig.Picture(), level.world.screenRect);
        var part = new Texture(Math.Min((int)stage.Width, whole.Width), whole.Height);
        for (int y = 0; y < part.Height; y++)
            part.Write(0, y, part.Width, 1, whole.Pixels.Slice(4 * (y * whole.Width + Math.Max(0, (int)stage.X)), 4 * part.Width));
        return part;
    }
}

/// <summary>"show-KEY": a device's own show in twelve frames, also where its job is too late to play it.</summary>
sealed class ShowScene(string key) : Exhibit
{
    public ShowScene() : this("") { }

    public override string Name => "show-" + key;

    public override IEnumerable<Exhibit> Variants =>
        GameLevels.Keys.Where(DeviceShow.ShowTime.ContainsKey).Select(each => new ShowScene(each));

    protected override void Show()
    {
        var level = FinaleBench.Open(key, withDesk: true);
        if (level.Finale.Show == null)
            level.Finale.PrepareShow(key);
        level.WinWithoutExploding();
        for (int frame = 0; frame < 12; frame++)
        {
            Rig.Seconds(DeviceShow.ShowTime[key] / 12);
            AddToStrip();
        }
    }
}

/// <summary>"done-KEY": what a player sees who waits under Done to admire the finished device, a picture every two and a half seconds.</summary>
sealed class DoneScene() : DeviceExhibit<DoneScene>("done")
{
    protected override int StripColumns => 8;

    protected override void Show()
    {
        var level = FinaleBench.Open(Key, withDesk: true);
        level.WinWithoutExploding();
        Rig.Until(() => !level.Finale.ShowingOff && !level.Lock.InputLocked);
        Rig.Seconds(2);
        for (int frame = 0; frame < 8; frame++)
        {
            AddToStrip();
            Rig.Seconds(2.5);
        }
    }
}

/// <summary>The toaster's slices from both sides: golden, and then at each further step of the knob.</summary>
sealed class ToastShadesScene : Exhibit
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        var level = FinaleBench.Open("toaster2", withDesk: true);
        level.WinWithoutExploding();
        Rig.Until(() => !level.Finale.ShowingOff && !level.Lock.InputLocked);
        var (show, pose) = (level.Finale.Show!, level.device.LocalRotation);
        for (int step = 0; step < 5; step++)
        {
            AddToStrip();
            level.device.LocalRotation = pose * Maths.AngleAxis(-75, Vector3.UnitY);
            AddToStrip();
            level.device.LocalRotation = pose;
            foreach (string part in (string[])["knob", "lever"])
                Rig.Seconds(show.Touched(level.byId[part]) + 0.1);
        }
    }
}

/// <summary>A device as it looks in each tier, one after the other.</summary>
static class EachTier
{
    public static IEnumerable<Level> Of(string device)
    {
        foreach (string tier in (string[])["high", "medium", "low"])
        {
            Quality.WithoutCard = tier == "low";
            Quality.Apply(tier);
            yield return FinaleBench.Open(device, withDesk: true);
        }
    }
}

/// <summary>The desk lamp lights the evening: before, on its way, at rest and in the photo, in every tier.</summary>
sealed class LampEveningScene : Exhibit
{
    public override string Name => "lamp-evening";

    protected override int StripColumns => 5;

    protected override void Show()
    {
        foreach (var level in EachTier.Of("oldlamp"))
        {
            AddToStrip();
            level.WinWithoutExploding();
            Rig.Until(() => level.Finale.Timeline.finaleOn);
            Rig.Seconds(0.6);
            AddToStrip();
            Rig.Seconds(0.9);
            AddToStrip();
            Rig.Until(() => !level.Finale.ShowingOff);
            Rig.Seconds(1);
            AddToStrip();
            AddToStrip(PhotoShot.Take(BenchGame.Instance!, level));
        }
    }
}

/// <summary>The lantern's cats on the mat: as they come, at rest and in the photo, in every tier, and in a wide window.</summary>
sealed class LanternCatsScene : FollowedShow
{
    public override string Name => "lantern-cats";

    protected override int StripColumns => 4;

    protected override void Show()
    {
        foreach (var level in EachTier.Of("stormlantern"))
            Follow(level);
        Screen.Resize((int)(1280 * Scale), (int)(800 * Scale));
        Follow(EachTier.Of("stormlantern").First());
    }
}

/// <summary>The star projector's night: as it falls, at rest, in the photo, and put out, in every tier.</summary>
sealed class StarNightScene : FollowedShow
{
    public override string Name => "star-night";

    protected override int StripColumns => 6;

    protected override void Show()
    {
        foreach (var level in EachTier.Of("starprojector"))
        {
            Follow(level);
            Rig.Seconds(12);
            AddToStrip();
            level.Finale.Show!.Touched(level.byId["dome"]);
            Rig.Seconds(1.5);
            AddToStrip();
        }
    }
}

/// <summary>Somebody plays the mended brick game: its first brick is steered into the gap, and clears lines there.</summary>
sealed class BrickGamePlayedScene : Exhibit
{
    public override string Name => "brickgame-played";

    protected override int StripColumns => 4;

    protected override void Show()
    {
        var level = FinaleBench.Open("brickgame", withDesk: true);
        level.WinWithoutExploding();
        Rig.Until(() => !level.Finale.ShowingOff && !level.Lock.InputLocked);
        Rig.Seconds(4);
        AddToStrip();
        var show = (BrickGameShow)level.Finale.Show!;
        PressArrow(1, 0);
        Rig.Seconds(1);
        AddToStrip();
        while (show.Column != show.Gap)
            PressArrow(MathF.Sign(show.Gap - show.Column), 0);
        Rig.Seconds(0.5);
        AddToStrip();
        PressArrow(0, 1);
        foreach (float seconds in (float[])[0.3f, 0.4f, 0.3f, 0.3f, 3])
        {
            Rig.Seconds(seconds);
            AddToStrip();
        }

        void PressArrow(int right, int down)
        {
            var arrows = Level.WorldBounds(level.byId["dpad"]);
            var eye = level.world.cam.Node;
            var at = level.world.Project(arrows.Centre + 0.3f * arrows.Size.Largest * (right * eye.Right - down * eye.Up));
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            level.Hands.Up(0, at.X, at.Y, Level.Now);
            Rig.Seconds(0.1);
        }
    }
}

/// <summary>Follows a device's show: twice on its way, at rest, and in the photo.</summary>
abstract class FollowedShow : Exhibit
{
    protected void Follow(Level level)
    {
        level.WinWithoutExploding();
        for (int picture = 0; picture < 2; picture++)
        {
            Rig.Seconds(1.2f);
            AddToStrip();
        }
        Rig.Until(() => !level.Finale.ShowingOff && !level.Lock.InputLocked);
        Rig.Seconds(2);
        AddToStrip();
        AddToStrip(PhotoShot.Take(BenchGame.Instance!, level));
    }
}
