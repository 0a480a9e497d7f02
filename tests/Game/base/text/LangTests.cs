/*
 * Checks which language is chosen, how terms and device texts are looked up, and what happens when
 * a table is damaged or missing. Ship writes a file below the data folder and makes that the only
 * resource folder, so a test sees just its own texts; Pack wraps a table in the compressed form.
 * Tests ship first, then set the language, then ask for words.
 */
using System.Globalization;
using System.IO.Compression;
using System.Text;
using Newtonsoft.Json;

namespace GameTests;

public class LangTests
{
    /// <summary>
    /// Each entry serves a case: a key in English and one in Vietnamese, a value that is a number,
    /// a language the game doesn't know and an empty translation.
    /// </summary>
    const string LampTable =
        """{"fr":{"Hello":"Salut","Chào":"Coucou","Knob":7},"ar":{"Big Knob":"باب"},"xx":{"Hello":"?"},"de":{"Hello":""}}""";

    static void Ship(string path, string text)
    {
        Files.Write(Files.InData("shipped", path), text);
        Resources.Folders = [Files.InData("shipped")];
    }

    /// <summary>
    /// The hash is taken from the plain table, and a test may pass a wrong one. The gzip stream has
    /// to be closed before ToArray, or the end of the data is missing. JsonConvert writes the bytes
    /// as base64.
    /// </summary>
    static string Pack(string table, string? hash = null)
    {
        var bytes = new MemoryStream();
        using (var gzip = new GZipStream(bytes, CompressionMode.Compress))
            gzip.Write(Encoding.UTF8.GetBytes(table));
        return JsonConvert.SerializeObject(new { format = LangPack.Format, hash = hash ?? LangPack.Hash16(table), data = bytes.ToArray() });
    }

    /// <summary>
    /// A saved "fr" that wasn't picked gives way to the system's "de", but a saved "vi" stays. A
    /// picked language beats even -syslang, and an unknown pick ends in English. For Chinese the
    /// script decides, not the region.
    /// </summary>
    [Theory]
    [InlineData("en", false, "pt-BR", null, "pt-PT")]
    [InlineData("en", false, "zh-Hant-HK", null, "zh-TW")]
    [InlineData("en", false, "zh-Hans-HK", null, "zh-CN")]
    [InlineData("en", false, "id-ID", null, "en")]
    [InlineData("en", false, "de-DE", "id", "id")]
    [InlineData("vi", false, "de-DE", null, "vi")]
    [InlineData("fr", false, "de-DE", null, "de")]
    [InlineData("fr", true, "de-DE", "ja", "fr")]
    [InlineData("xx", true, "de-DE", null, "en")]
    public void ThePlayerChoosesElseTheSystem(string saved, bool picked, string system, string? forced, string id) => Rig.Run(() =>
    {
        var before = CultureInfo.CurrentUICulture;
        CultureInfo.CurrentUICulture = new CultureInfo(system);
        (Save.Data.lang, Save.Data.langPicked) = (saved, picked);
        string chosen = Lang.Id;
        // Put back before the assertion, so that a failure can't leave the foreign culture set.
        CultureInfo.CurrentUICulture = before;
        Assert.Equal(id, chosen);
    }, forced == null ? [] : ["-syslang", forced]);

    [Fact]
    public void APickIsSavedAndOnlyASwitchIsAnnounced() => Rig.Run(() =>
    {
        int changes = 0;
        Lang.Changed += () => changes++;
        Lang.Set("fr");
        // "fr" is already shown because of -syslang, so the pick is saved but no change is
        // announced.
        Assert.Equal((true, 0), (Save.Data.langPicked, changes));
        Lang.Set(toVi: true);
        Assert.Equal(("có", 1), (Lang.Tr("có", "yes"), changes));

        Lang.ShowFor("de");
        Assert.Equal("de", Lang.Id);
        // ShowFor changes only what is shown, and null goes back to the saved "vi".
        Lang.ShowFor(null);
        Assert.Equal("vi", Lang.Id);

        // Picking the language that is only being shown must make it the saved one.
        Lang.ShowFor("de");
        Lang.Set("de");
        Rig.Restart();
        Assert.Equal("de", Lang.Id);
    }, "-syslang", "fr");

    [Fact]
    public void TermsAreTranslatedFilledAndTurned() => Rig.Run(() =>
    {
        Ship("texts/ar.txt", "# Door {[p0]}\nShop/Door = باب {[p0]}\nShop/Empty =\n");
        Lang.Set("ar");
        Assert.Equal("باب $12", Lang.Word("Shop/Door", "Door {[p0]}", "$12"));
        // Word keeps the order in which the text is typed. T returns it ready to draw: turned
        // round, with joined letter forms, and the price still readable.
        Assert.Equal("$12 \uFE8F\uFE8E\uFE91", Lang.T("Shop/Door", "Door {[p0]}", "$12"));
        // An empty translation falls back to the English text, and a null value fills its place
        // with nothing.
        Assert.Equal("3 and .", Lang.T("Shop/Empty", "{[p0]} and {[p1]}.", 3, null));
        Assert.Equal((RtlText.Fix("العربية"), null), (Lang.Native("ar"), Lang.Native("xx")));
    });

    /// <summary>
    /// The English key is tried before the Vietnamese one. A number, an empty text or an unknown
    /// language leads back to English, while Vietnamese shows its own text even when that is empty.
    /// </summary>
    [Theory]
    [InlineData("fr", "Chào", "Hello", "Salut")]
    [InlineData("fr", "Chào", "", "Coucou")]
    [InlineData("fr", "Núm", "Knob", "Knob")]
    [InlineData("de", "Chào", "Hello", "Hello")]
    [InlineData("xx", "Chào", "Hello", "Hello")]
    [InlineData("vi", "", "Hello", "")]
    public void DeviceTextsComeFromTheShippedPack(string lang, string vi, string en, string shown) => Rig.Run(() =>
    {
        Ship("Lang/lamp.json", Pack(LampTable));
        Lang.Set(lang);
        Assert.Equal(shown, new TalkLine { dev = "lamp", vi = vi, en = en }.Text);
    });

    [Fact]
    public void PartNamesChangeCaseOnlyWhenUntranslated() => Rig.Run(() =>
    {
        // A plain table is read as well as a packed one, even with a byte order mark in front.
        Ship("Lang/lamp.json", "\uFEFF" + LampTable);
        Lang.Set("ar");
        Assert.Equal("باب", Lang.Part("lamp", "Núm", "Big Knob"));
        Assert.Equal(RtlText.Fix("باب"), Lang.PartShown("lamp", "Núm", "Big Knob"));
        Assert.Equal("small LED", Lang.PartShown("lamp", "Đèn", "Small LED", NameCase.AsIs, NameCase.FirstLower));
        Lang.Set("vi");
        // In Vietnamese the first NameCase counts, in other languages the second. The empty
        // Vietnamese name falls back to the English one, which still gets the first.
        Assert.Equal("small led", Lang.Part("lamp", "", "Small LED", NameCase.Lower, NameCase.AsIs));
    });

    [Fact]
    public void DamagedTablesAreEmpty()
    {
        // In turn: a wrong hash, a broken gzip header, a list in place of an object, cut-off JSON,
        // no text, and a language without entries. All must give the shared Empty table and not
        // throw.
        string[] damaged =
            [Pack(LampTable, "0123456789abcdef"), Pack(LampTable).Replace("H4sI", "AAAA"), Pack("[]"), "{", "", """{"fr":{}}"""];
        Assert.All(damaged, text => Assert.Same(LangTable.Empty, LangTable.Parse(text)));
    }

    [Fact]
    public void AFailingSourceIsSkippedAndTablesAreReadAgainWhenForgotten() => Rig.Run(() =>
    {
        string table = LampTable;
        // Sources are asked in order. The first throws and is logged, and the second still gets
        // its turn.
        LevelLang.Sources.AddRange([_ => throw new IOException("torn"), _ => table]);
        Assert.Equal("Salut", LevelLang.Get("lamp", "fr", "Hello"));
        table = """{"fr":{"Hello":"Bonjour"}}""";
        Assert.Equal("Salut", LevelLang.Get("lamp", "fr", "Hello"));
        LevelLang.Forget();
        Assert.Equal("Bonjour", LevelLang.Get("lamp", "fr", "Hello"));
        Assert.Null(LevelLang.Get("lamp", "fr", "Chào"));
        // One log line for each reading: the first Get and the one after Forget. The other two are
        // served from the table already held.
        Assert.Equal(2, Rig.CountLogged("[levels] language file of lamp: torn"));
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APacksGlyphsAreUsedOnlyWithTheirOwnFace(bool ownFace) => Rig.Run(() =>
    {
        string face = ownFace ? HindiText.FontFile!.Id : "another";
        // The pack names the font its glyph numbers belong to. With another face, 2a would be some
        // other glyph, so the pack's entry must not be used.
        Ship("Lang/lamp.json", $$$"""{"hi":{"Hello":"कि"},"~glyphs":{"#font":"{{{face}}}","कि":"2a"}}""");
        HindiText.Hook();
        Lang.Set("hi");
        Assert.Equal(ownFace, HindiText.Shape(Lang.Data("lamp", "Chào", "Hello")) == "\uE02A");
    });
}
