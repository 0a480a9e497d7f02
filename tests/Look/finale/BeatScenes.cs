/*
 * Shows the building blocks of the finales in strips of pictures. BeatScene writes a small plan
 * around a sample beat, wins the level and photographs the timeline. ScreenAnimationsScene ticks
 * the animations by hand without a level, and ShowToolkitScene calls a show's drawing helpers
 * directly.
 */
using GameTests;
using Newtonsoft.Json.Linq;
using Testing;

namespace Look;

/// <summary>"beat-KIND", for every kind of beat: four frames of it on the handheld.</summary>
sealed class BeatScene(string beat) : Exhibit
{
    /// <summary>
    /// The placeholder has to be valid JSON, because Name parses it.
    /// </summary>
    public BeatScene() : this("{}") { }

    public override string Name => "beat-" + new Beat(JObject.Parse(beat)).Kind;

    public override IEnumerable<Exhibit> Variants => SampleBeats.All.Select(each => new BeatScene(each));

    protected override void Show()
    {
        // That one only speeds up what turns already.
        string before = Name == "beat-spinup" ? "{do: 'spin', part: 'dpad'}, " : "";
        // Both plans are written before the level opens. Doubled braces stand for single ones in
        // the result, and the beat's own JSON is put in as it is.
        SampleBeats.Write("Finale/finale", $"{{brickgame: {{length: 2.2, celebrate: 2.2, beats: [{before}{beat}]}}}}");
        SampleBeats.Write("Finale/revive", "{brickgame: {plain: true}}");
        Shine.RestoreFx = false;
        var level = FinaleBench.Open("brickgame", withDesk: true);
        level.Finale.PrepareShow(null);
        level.WinWithoutExploding();
        foreach (float moment in (float[])[0.1f, 0.35f, 0.75f, 1.5f])
        {
            // The pictures follow the timeline's own clock. The last moment, 1.5, lies within the
            // length of 2.2 written above.
            Rig.Until(() => level.Finale.Timeline.finaleT >= moment);
            AddToStrip();
        }
    }
}

/// <summary>Every screen animation: its boot, and five moments after it.</summary>
sealed class ScreenAnimationsScene : Exhibit
{
    /// <summary>
    /// One column for each of the seven moments, so a kind fills a row.
    /// </summary>
    protected override int StripColumns => 7;

    protected override void Show()
    {
        foreach (string kind in SampleBeats.ScreenKinds)
        {
            using var anim = new ScreenAnim(kind, ScreenScene.For(kind) == null ? "brickgame" : null, 0.6f);
            foreach (float moment in (float[])[0.45f, 0.75f, 1.1f, 2.5f, 3.7f, 5.3f, 7.3f])
            {
                // The animation is not restarted between moments; it goes on from the last one in
                // steps of a sixtieth, so the moments must ascend.
                while (anim.Time < moment)
                    anim.Tick(1 / 60f);
                // Scales the longer side to 192 and keeps the proportions: 128 by 64 becomes 192
                // by 96.
                int longest = Math.Max(anim.tex.Width, anim.tex.Height);
                var picture = anim.tex.Resized(192 * anim.tex.Width / longest, 192 * anim.tex.Height / longest);
                picture.FlipRows();
                AddToStrip(picture);
            }
        }
    }
}

/// <summary>What the shows' toolkit draws over the stage and adds to a device.</summary>
sealed class ShowToolkitScene : Exhibit
{
    protected override void Show()
    {
        var level = FinaleBench.Open("brickgame", withDesk: true);
        // Another device's show is borrowed here for its helpers; the pieces hang on this level's
        // root.
        level.Finale.PrepareShow("toaster2");
        var show = level.Finale.Show!;
        // Two halves at the same spot make up one capsule in two colours.
        foreach (var (top, colour) in ((bool, int)[])[(true, 0xFF8A9A), (false, 0xFFF6D8)])
            DeviceShow.ShowPiece("capsule", ShowMeshes.Hemisphere(top), show.ShowMat(DeviceShow.Rgb(colour), 0.3f, 0),
                level.root, new(2, 8, 6), Vector3.One);
        DeviceShow.ShowPiece("bread", ShowMeshes.SliceMesh(0, 3), show.ShowMat(DeviceShow.Rgb(0xE8C890), 0.9f, 0),
            level.root, new(-1.5f, 8, 6), new(0.1f));
        // At 0.1 seconds apart, all seven signs are out by the picture at 0.9.
        show.ShowFloatUp(["♪", "♫", "♥", "★", "✦", "1UP", "~"], 7, ["#ffd166", "#ff8a9a", "#8fd3ff"], spread: 300, every: 0.1f);
        Rig.Seconds(0.9);
        AddToStrip();
        show.ShowFlash();
        // The flash is photographed a tenth of a second after it starts.
        Rig.Seconds(0.1);
        AddToStrip();
    }
}
