using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>
/// The takes: sounds that keep the loudness they come with, may have variants, and win over a made clip of the same name. The mix gives
/// most of them a gain near 1, so their peaks here are what is heard.
/// </summary>
public static class Takes
{
    public static readonly SoundBank Bank = new("the takes", seed: 23, fullScale: false,
        ("fit_cell", rng => FitSounds.Make(rng, 0.32f, FitSounds.Cell)),
        ("unclip", rng => Make(rng, 0.2f, UiSounds.Unclip, 0.7f)),
        ("sticker", Sticker),
        ("tape", rng => Make(rng, 0.45f, UiSounds.Tear, 0.8f)),
        ("bubble", rng => Make(rng, 0.08f, ToolSounds.Bubble(1), 0.4f)),
        ("bubble", rng => Make(rng, 0.08f, ToolSounds.Bubble(0.82f), 0.45f)),
        ("bubble", rng => Make(rng, 0.08f, ToolSounds.Bubble(0.66f), 0.5f)),
        ("vac_on", rng => Make(rng, 0.5f, ToolSounds.VacOn, 0.6f)),
        ("vac_off", rng => Make(rng, 0.5f, VacOff, 0.45f)),
        ("vac_bed", rng => ToolSounds.MakeBed(rng, 3.3f, ToolSounds.VacBed, rms: 0.125f)),
        ("wire_bed", rng => ToolSounds.MakeBed(rng, 2.9f, ToolSounds.WireBed, rms: 0.055f)),
        ("brush_bed", rng => ToolSounds.MakeBed(rng, 3.1f, ToolSounds.BrushBed, rms: 0.07f)),
        ("scrape_bed", rng => ToolSounds.MakeBed(rng, 2.7f, ToolSounds.ScrapeBed, rms: 0.08f)),
        ("scrape_bed_plastic", rng => ToolSounds.MakeBed(rng, 2.7f, PlasticScrapeBed, rms: 0.07f)),
        ("paint_bed", rng => ToolSounds.MakeBed(rng, 3.3f, ToolSounds.PaintBed, rms: 0.12f)),
        ("peel", rng => Make(rng, 0.16f, ToolSounds.Peel, 0.6f)),
        ("thud", rng => Make(rng, 0.26f, UiSounds.Thud, 0.75f)),
        ("box_thud", BoxThud),
        ("stamp_thump", rng => Make(rng, 0.28f, UiSounds.StampThump, 0.6f)));

    /// <summary>A soft slap, and the thumb that smooths it down.</summary>
    static float[] Sticker(Hiss rng) => new Foley(rng, 0.34f)
        .Lay(0, 0.12f, UiSounds.Tok(310, 1.6f), 1)
        .Click(0, 1900, 0.8f, 170, 0.35f)
        .Lay(0.03f, 0.3f, UiSounds.PaintSwish, 0.3f)
        .Done(0.65f);

    static float[] VacOff(Hiss rng, int n, float dur) =>
        ToolSounds.VacBody(rng, n, t => 210 - 150 * S(t / dur), t => (1 - S(t / dur)) * Clamp01(t / 0.02f), grit: false);

    static float[] PlasticScrapeBed(Hiss rng, int n, float dur)
    {
        var dull = new Dull(1800);
        return ToolSounds.ScrapeBed(rng, n, dur).Shape((_, x) => dull.Run(x));
    }

    /// <summary>A full parcel set down: the thump, the hollow of the cardboard, and what is inside settling.</summary>
    static float[] BoxThud(Hiss rng) => new Foley(rng, 0.45f)
        .Thump(0, 70, 17, 1)
        .Cardboard(0, 165, 0.7f)
        .Cardboard(0.075f, 240, 0.2f)
        .Rub(0.03f, 0.22f, 1300, 800, 0.07f, grain: 0.8f)
        .Done(0.75f);
}
