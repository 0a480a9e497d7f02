using GameTests;
using Testing;

namespace Look;

/// <summary>The first job with its cover off, to be shown in several lights.</summary>
abstract class DeskExhibit : Exhibit
{
    protected static BenchGame Bench => BenchGame.Instance!;
    protected static LookScene Desk => LookScene.Instance!;

    protected static void OpenTheClock()
    {
        App.RunSteps(Startup.Steps);
        var level = Bench.Level!;
        Economy.Set(340);
        Bench.Hud.SetCash(340);
        Rig.Seconds(3);
        while (level.byId["cover"].inDevice)
        {
            var removal = level.Moves.Remove(level.Hints.FindHintPart()!);
            Rig.Until(() => removal.IsCompleted);
        }
        Rig.Seconds(1);
    }

    /// <summary>The bench without its interface, at half size.</summary>
    protected void AddSmall()
    {
        var picture = new RenderTarget(Screen.Width, Screen.Height);
        Bench.cam.DrawInto(picture);
        AddToStrip(picture.Read().Resized(Screen.Width / 2, Screen.Height / 2));
    }
}

/// <summary>The half-open clock in the high and the medium tier, and as a software driver plays it.</summary>
sealed class DeskTiersScene : DeskExhibit
{
    protected override void Show()
    {
        OpenTheClock();
        foreach (string tier in (string[])["high", "medium", "low"])
        {
            Quality.WithoutCard = tier == "low";
            Quality.Apply(tier);
            Rig.Frames();
            Shoot(tier);
            AddToStrip();
        }
    }
}

/// <summary>What a software driver shows of some jobs while they move, and below, once they have stood still; their middles, enlarged.</summary>
sealed class DeskStillScene : DeskExhibit
{
    const int Frames = 40;

    static readonly int[] Jobs = [1, 2, 3, 5, 12, 20, 33];

    protected override int StripColumns => Jobs.Length;

    protected override void Show()
    {
        App.RunSteps(Startup.Steps);
        Quality.WithoutCard = true;
        Quality.Apply("low");
        List<Texture> moving = [], still = [];
        foreach (int job in Jobs)
        {
            Bench.StartJob(job - 1);
            Rig.Seconds(2.5);
            moving.Add(Rig.Picture());
            for (int frame = 0; frame < Frames; frame++)
                Display.Draw();
            still.Add(Rig.Picture());
        }
        foreach (var picture in moving.Concat(still))
            AddToStrip(picture);
        SaveStrip();
        foreach (var picture in moving.Concat(still))
            AddToStrip(Middle(picture));
        SaveStrip("middle");
    }

    static Texture Middle(Texture whole)
    {
        const int Side = 180, Times = 3;
        var middle = new Texture(Side * Times, Side * Times);
        for (int y = 0; y < middle.Height; y++)
        {
            for (int x = 0; x < middle.Width; x++)
                middle.SetPixel(x, y, whole.GetPixel((whole.Width - Side) / 2 + x / Times, (whole.Height - Side) / 2 + y / Times));
        }
        return middle;
    }
}

/// <summary>The clock's cover, clean and held up, as it tilts: with depth maps, and as a software driver shows it.</summary>
sealed class DeskSheenScene : DeskExhibit
{
    protected override int StripColumns => 4;

    protected override void Show()
    {
        var level = CleanBench.Open(0, "brush");
        var cover = level.Fetch().obj;
        Bench.Flow = new StandInFlow { Holds = () => true };
        level.Cleaning.BenchDirt!.Dispose();
        cover.AllUnder<MeshRenderer>().ForEach(piece => piece.Overrides.Set("_Wear", 0));
        var rest = cover.Rotation;
        foreach (string tier in (string[])["high", "low"])
        {
            Quality.WithoutCard = tier == "low";
            Quality.Apply(tier);
            foreach (float tilt in (float[])[0, -12, 12, 28])
            {
                cover.Rotation = Maths.AngleAxis(tilt, Bench.cam.Node.Up) * rest;
                Rig.Frames();
                AddToStrip();
            }
        }
    }
}

/// <summary>The eight presets; then morning, noon, afternoon, evening, night, rain, and the lamp dim and bright.</summary>
sealed class DeskLightScene : DeskExhibit
{
    protected override int StripColumns => 8;

    protected override void Show()
    {
        OpenTheClock();
        for (int preset = 0; preset < LookPreset.Names.Count; preset++)
        {
            LookPreset.Set(preset);
            Add(job: 1);
        }
        for (int slot = 1; slot < LookPreset.SlotNames.Count; slot++)
        {
            LookPreset.SetSlot(slot);
            Add(job: 1);
        }
        LookPreset.SetSlot(0);
        Add(job: 5);
        foreach (int level in (int[])[0, 2])
        {
            Desk.SetLampLevel(level);
            Add(job: 1);
        }
    }

    void Add(int job)
    {
        Desk.OnJob(job - 1);
        Rig.Frames(job == 1 && LookPreset.TimeSlot == 5 ? 45 : 1);
        AddSmall();
    }
}

/// <summary>Every mat on the bench, each with the next colourway of screwdriver and dish; and every mat's swatch.</summary>
sealed class DeskMatsScene : DeskExhibit
{
    protected override int StripColumns => 10;

    protected override void Show()
    {
        OpenTheClock();
        var skins = Cosmetics.PropSkins.Where(skin => skin.prop != "lens").ToLookup(skin => skin.prop);
        foreach (var (i, mat) in Cosmetics.Mats.Index())
        {
            foreach (var ofProp in skins)
                Cosmetics.Grant(ofProp.ElementAt(i % ofProp.Count()));
            Cosmetics.Grant(mat);
            AddSmall();
        }
        SaveStrip("bench");
        foreach (var mat in Cosmetics.Mats)
            AddToStrip(MatArt.Swatch(mat).Resized(MatArt.SwatchWidth, MatArt.SwatchHeight));
        SaveStrip("swatches");
    }
}

/// <summary>For each mat its card in the shop, then the bench in the morning, at noon, in the afternoon, in the evening and at night.</summary>
sealed class DeskMatHoursScene : DeskExhibit
{
    static readonly int[] Slots = [1, 2, 3, 4, 5];

    protected override int StripColumns => 3 * (Slots.Length + 1);

    protected override void Show()
    {
        OpenTheClock();
        Dictionary<(string, int), Texture> bench = [];
        foreach (int slot in Slots)
        {
            LookPreset.SetSlot(slot);
            Desk.OnJob(0);
            Rig.Frames(slot == 5 ? 45 : 1);
            foreach (var mat in Cosmetics.Mats)
            {
                Cosmetics.Grant(mat);
                bench[(mat.key, slot)] = Small();
            }
        }
        foreach (var mat in Cosmetics.Mats)
        {
            AddToStrip(MatArt.Swatch(mat).Resized(MatArt.SwatchWidth, MatArt.SwatchHeight));
            foreach (int slot in Slots)
                AddToStrip(bench[(mat.key, slot)]);
        }
    }

    static Texture Small()
    {
        var picture = new RenderTarget(Screen.Width, Screen.Height);
        Bench.cam.DrawInto(picture);
        return picture.Read().Resized(Screen.Width / 3, Screen.Height / 3);
    }
}

/// <summary>Both outlines; full and cheap bloom; the window as a board; a coarse scene, sharpened and dimmed; the key colour.</summary>
sealed class DeskPassesScene : DeskExhibit
{
    protected override int StripColumns => 3;

    protected override void Show()
    {
        OpenTheClock();
        var level = Bench.Level!;
        Outlines.SetIssue(level.byId["cover"].obj.AllUnder<MeshRenderer>());
        Outlines.SetHint(level.Hints.FindHintPart()!.obj.AllUnder<MeshRenderer>());
        (LookPost.Time, Outlines.HintGain) = (0, 1);
        AddToStrip();
        Outlines.SetIssue(null);
        Outlines.SetHint(null);

        LookPost.GlowWanted = true;
        AddToStrip();
        LookPost.CheapBloom = true;
        AddToStrip();

        LookScene.WindowInShader = false;
        Desk.PlaceWindow();
        AddToStrip();
        (RenderQuality.Scale, LookPost.UpscaleInGrade, LookPost.Low) = (0.7f, true, 1);
        AddToStrip();

        (RenderQuality.Scale, LookPost.Low) = (1, 0);
        (LookScene.Bare, LookPost.KeyOn, LookPost.KeyColor) = (true, true, Colour.Hex(0x00B140));
        Rig.Frames(2);
        AddToStrip();
    }
}

/// <summary>Mug and lamp after a tap on each, every third frame.</summary>
sealed class DeskTapsScene : DeskExhibit
{
    protected override int StripColumns => 3;

    protected override void Show()
    {
        OpenTheClock();
        foreach (var place in (Vector2[])[new(40, 130), new(455, 185)])
        {
            TouchScreen.Tap(Bench.World.ToScreen(place));
            Rig.Frames(2);
        }
        for (int frame = 0; frame < 9; frame++, Rig.Frames(3))
        {
            var whole = Rig.Picture();
            var top = new Texture(whole.Width, whole.Height / 3);
            top.Write(whole.Pixels[^top.Pixels.Length..]);
            AddToStrip(top);
        }
    }
}

/// <summary>The first devices as they arrive, with depth maps and with the flat mask.</summary>
sealed class DeskShadowsScene : DeskExhibit
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        App.RunSteps(Startup.Steps);
        foreach (string tier in (string[])["high", "low"])
        {
            Quality.WithoutCard = tier == "low";
            Quality.Apply(tier);
            for (int job = 0; job < StripColumns; job++)
            {
                Bench.StartJob(job);
                Rig.Seconds(2.5);
                AddSmall();
            }
        }
    }
}
