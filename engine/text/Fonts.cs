/*
 * Builds the game's fonts as ordered lists of families; Font asks them in turn, so the place in a
 * list decides which face draws a character. Static initialisers run from top to bottom: the
 * families must stand above the fallbacks, and those above the fonts made from them. Building the
 * fallbacks already looks for files, so the first use of this class scans the font folders.
 */
namespace Engine;

/// <summary>The fonts that there are. Each row of families names the file on Linux first, then those of Windows and macOS.</summary>
public static class Fonts
{
    /// <summary>
    /// FontFamily takes the nearest weight, so a text that asks for Regular (400) gets the 600
    /// file.
    /// </summary>
    static readonly FontFamily handLettered = new(
        new(600, "PlaypenSans_600SemiBold.ttf"), new(700, "PlaypenSans_700Bold.ttf"), new(800, "PlaypenSans_800ExtraBold.ttf"));

    static readonly FontFamily[] handStandIns =
    [
        Of("Andika-Regular.ttf", "Andika-Bold.ttf"), Of("Andika-R.ttf"), Of("comic.ttf", "comicbd.ttf"),
        Of("Comic Sans MS.ttf", "Comic Sans MS Bold.ttf"),
    ];

    /// <summary>
    /// The last entry has a role of its own: the fallbacks pull it out and ask it only after the
    /// families of the scripts. A family added at the end would take over that place.
    /// </summary>
    static readonly FontFamily[] system =
    [
        Noto("Sans"), Of("segoeui.ttf", "segoeuib.ttf"), Of("Arial.ttf", "Arial Bold.ttf"), Of("DejaVuSans.ttf", "DejaVuSans-Bold.ttf"),
    ];

    static readonly FontFamily[] sans =
    [
        Of("LiberationSans-Regular.ttf", "LiberationSans-Bold.ttf"), Of("arial.ttf", "arialbd.ttf"), Of("Arial.ttf", "Arial Bold.ttf"),
    ];

    /// <summary>
    /// Menlo keeps its weights in one collection, so its bold is a face index instead of a second
    /// file.
    /// </summary>
    static readonly FontFamily[] mono =
    [
        Noto("SansMono"), Of("consola.ttf", "consolab.ttf"), new(new(400, "Menlo.ttc"), new(700, "Menlo.ttc", 1)),
        Of("DejaVuSansMono.ttf", "DejaVuSansMono-Bold.ttf"),
    ];

    static readonly FontFamily[] arabic = [Noto("SansArabic"), Of("segoeui.ttf", "segoeuib.ttf"), Of("GeezaPro.ttc")];
    static readonly FontFamily[] hebrew = [Noto("SansHebrew"), Of("ArialHB.ttc")];
    static readonly FontFamily[] thai = [Noto("SansThai"), Of("LeelawUI.ttf", "LeelaUIb.ttf"), Of("Thonburi.ttc")];

    static readonly FontFamily[] devanagari =
    [
        Noto("SansDevanagari"), Of("Nirmala.ttf", "NirmalaB.ttf"), Of("Nirmala.ttc"), Of("Kohinoor.ttc"), Of("Devanagari Sangam MN.ttc"),
    ];

    static readonly FontFamily[] japanese =
    [
        NotoCjk(0), Of("YuGothM.ttc", "YuGothB.ttc"), Of("msgothic.ttc"), Of("Hiragino Sans GB.ttc"),
    ];

    static readonly FontFamily[] korean = [NotoCjk(1), Of("malgun.ttf", "malgunbd.ttf"), Of("AppleSDGothicNeo.ttc")];
    static readonly FontFamily[] simplified = [NotoCjk(2), Of("msyh.ttc", "msyhbd.ttc"), Of("Hiragino Sans GB.ttc")];
    static readonly FontFamily[] traditional = [NotoCjk(3), Of("msjh.ttc", "msjhbd.ttc"), Of("STHeiti Medium.ttc")];

    static readonly FontFamily[] symbols =
    [
        Noto("SansSymbols"), Noto("SansSymbols2"), Noto("SansMath"), Noto("Music"), Of("seguisym.ttf"), Of("Apple Symbols.ttf"),
        Of("ZapfDingbats.ttf"),
    ];

    /// <summary>
    /// The order settles characters that several families have. Simplified Chinese stands before
    /// Japanese, Korean and traditional Chinese, so a font without a script of its own takes shared
    /// Han characters from there first.
    /// </summary>
    static readonly FontFamily[] fallbacks =
    [
        .. system[..^1], .. arabic, .. devanagari, .. thai, .. hebrew, .. symbols, .. simplified, .. japanese, .. korean, .. traditional,
        system[^1], Of("Arial Unicode.ttf"), .. AnyFont(),
    ];

    /// <summary>
    /// Glyph codes are numbers within one particular face, so a single face is chosen for them: the
    /// first installed family, at the weight nearest to bold. Font.Search uses it whatever weight
    /// is asked for.
    /// </summary>
    static readonly Lazy<Typeface?> devanagariFace = new(() => devanagari.FirstOrDefault(family => family.Installed)?.Nearest(Font.Bold));

    /// <summary>The hand-lettered face of the interface, in weights 600 to 800.</summary>
    public static Font Hand { get; } = HandWith("Hand", []);

    public static Font SystemUi { get; } = new("SystemUi", fallbacks);
    public static Font Sans { get; } = new("Sans", [.. sans, .. fallbacks]);
    public static Font Mono { get; } = new("Mono", [.. mono, .. fallbacks]);

    // The fonts of the other scripts keep hand-lettered digits and Latin words. They differ in the room that a line needs,
    // and in whose form of a shared Han character wins.
    public static Font Arabic { get; } = HandWith("Arabic", [], lineHeight: 1.6f);
    public static Font Hindi { get; } = HandWith("Hindi", [], lineHeight: 1.5f);
    public static Font Thai { get; } = HandWith("Thai", [], lineHeight: 1.55f);
    public static Font Japanese { get; } = HandWith("Japanese", japanese, lineHeight: 1.42f);
    public static Font Korean { get; } = HandWith("Korean", korean, lineHeight: 1.42f);
    public static Font SimplifiedChinese { get; } = HandWith("SimplifiedChinese", simplified, lineHeight: 1.42f);
    public static Font TraditionalChinese { get; } = HandWith("TraditionalChinese", traditional, lineHeight: 1.42f);

    /// <summary>
    /// Kept by hand, so a new font must be added here too. It has to stay below the fonts, which
    /// would still be null if it were initialised before them.
    /// </summary>
    public static IReadOnlyList<Font> All { get; } =
        [Hand, SystemUi, Sans, Mono, Arabic, Hindi, Thai, Japanese, Korean, SimplifiedChinese, TraditionalChinese];

    /// <summary>The face that glyph codes (<see cref="Font.FirstGlyphCode"/>) refer to; null when this machine has none.</summary>
    public static Typeface? DevanagariFace => devanagariFace.Value;

    /// <summary>
    /// The hand-lettered family comes first, then the script's own, then the fallbacks, so a
    /// script's family supplies only what the lettering lacks.
    /// </summary>
    static Font HandWith(string name, FontFamily[] script, float lineHeight = 1.36f)
    {
        var hand = handLettered.Installed ? [handLettered] : handStandIns;
        // Size 24 is drawn at 24 * 0.685 = 16.44. Sizes below about 17.5 would fall under 12 and
        // are held there, so small texts share one em.
        return new Font(name, [.. hand, .. script, .. fallbacks]) { Scale = 0.685f, SmallestEm = 12, LineHeight = lineHeight };
    }

    /// <summary>On a machine with none of the usual fonts, any font is better than no words.</summary>
    static IEnumerable<FontFamily> AnyFont()
    {
        // Runs once, while the fallbacks are built, so the message is logged at most once.
        if (!handLettered.Installed)
            Log.Info("[text] the hand-lettered face is not in content/fonts: another font stands in");
        // One installed system family is enough to add nothing. Otherwise up to eight of the files
        // found become families of a single weight, which limits how many faces a search for a
        // missing character can open.
        return system.Any(family => family.Installed) ? [] : FontFiles.All.Take(8).Select(path => Of(Path.GetFileName(path)));
    }

    static FontFamily Of(string regular, string? bold = null) => FontFamily.Of(regular, bold);

    static FontFamily Noto(string name) => Of($"Noto{name}-Regular.ttf", $"Noto{name}-Bold.ttf");

    /// <summary>
    /// The collection holds a face for each language under one file name: 0 is Japanese, 1 Korean,
    /// 2 simplified and 3 traditional Chinese. The same index is used in the regular and the bold
    /// file.
    /// </summary>
    static FontFamily NotoCjk(int index) => FontFamily.Of("NotoSansCJK-Regular.ttc", "NotoSansCJK-Bold.ttc", index);
}
