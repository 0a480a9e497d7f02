namespace Velmora.Base;

/// <summary>The game's Devanagari shaping: the glyph tables that level packs bring, and the engine's shaper for all the rest.</summary>
public static class HindiText
{
    /// <summary>The unit of every glyph table, whatever the face's own is.</summary>
    public const int Upem = 1000;

    static DevaText? text;

    static HindiText() => App.Stopped += () => text = null;

    public static DevaText Text => text ??= Create();

    /// <summary>The face that the glyph ids refer to; none on a machine without one.</summary>
    public static Typeface? FontFile => Fonts.DevanagariFace;

    public static float FaceScale => Text.Scale;

    /// <summary>From now on the glyph tables of language files are taken in.</summary>
    public static void Hook() => LevelLang.GlyphsRead += Add;

    public static bool Has(string? s) => DevaRuns.Has(s);

    /// <summary>The text with its Devanagari replaced by glyph characters, which the engine lays as they stand.</summary>
    public static string Shape(string s, bool tags = true) => Has(s) ? Text.Shape(s, tags) : s;

    public static DevaGlyph[]? GlyphsOf(string run) => Text.GlyphsOf(run);

    static DevaText Create()
    {
        var live = FontFile == null ? null : new FaceShaper(FontFile);
        var made = new DevaText(new DevaTable(live?.FontId), Upem, live);
        made.Missed += run => Log.Warn($"[hindi] no glyphs for \"{run}\": shown unshaped (this machine has no Devanagari font)");
        return made;
    }

    static void Add(DevaTable glyphs)
    {
        if (!Text.Table.Merge(glyphs))
            Log.Warn($"[hindi] a language file's glyphs are for face {glyphs.FontId}, not {Text.Table.FontId}: they are shaped anew");
    }

    sealed class FaceShaper(Typeface face) : IDevaShaper
    {
        public string FontId => face.Id;

        // A glyph character moves the pen by its own width, so the table holds only what the shaper adds to that.
        public DevaGlyph[]? Shape(string run)
        {
            var glyphs = Array.ConvertAll(
                face.Shape(run), glyph => new DevaGlyph(glyph.Id, Units(glyph.OffsetX), Units(glyph.OffsetY), Units(glyph.Kerning)));
            return glyphs.All(glyph => glyph.id <= DevaGlyph.LastId) ? glyphs : null;
        }

        int Units(int ofFace) => (int)Math.Round((double)ofFace * Upem / face.UnitsPerEm);
    }
}
