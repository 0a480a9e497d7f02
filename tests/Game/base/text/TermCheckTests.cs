/*
 * Compares the game's texts with the code and devices that use them. CodeTerms collects terms and
 * English texts from source, Tables holds them against one text file per language, and
 * DeviceTables does the same for one JSON file per device. Faults lists what is wrong and Update
 * rewrites the files, so the order of these calls decides what a test sees. Some tests read the
 * shipped tables, the others write small ones into a temporary folder.
 */
using Newtonsoft.Json.Linq;
using TermCheck;

namespace GameTests;

public sealed class TermCheckTests : IDisposable
{
    const string Source = """
        // Lang.T("Shop/Comment", "no")
        Lang.T("Shop/Buy", "Buy {[p0]}\n\"now\" ", price);
        L.T(
            "Mini.Tape/Long", "Cover " +
            "it");
        rows = [("Shop/Row", "A row")];
        new Material("Velmora/Lit", "brass");
        Lang.Word("Colour/" + key, english);
        """;

    /// <summary>
    /// xUnit makes a new instance for each test, so tests don't share a folder.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    Tables Against(string source)
    {
        var code = new CodeTerms();
        code.Read(source);
        return new Tables(folder, code, ["en", "vi"]);
    }

    void Write(string file, string text) => File.WriteAllText(Path.Join(folder, file), text);

    string Read(string file) => File.ReadAllText(Path.Join(folder, file));

    [Fact]
    public void TheShippedTablesHoldEveryTermOfTheGameAndNoOther()
    {
        var code = CodeTerms.OfTheGame();
        Assert.NotEmpty(code.English);
        if (new Tables(Tables.Shipped, code, Lang.Open).Faults() is [_, ..] faults)
            Assert.Fail($"Run 'dotnet run --project tests/Terms -- -update' and fill in content/texts:\n{string.Join('\n', faults)}");
    }

    [Fact]
    public void NobodyWithAMouseIsToldToTouchAndWhoeverTouchesReadsTheFirstWording() => Rig.Run(() =>
    {
        // Mouse wordings are left out because Find reaches them through the plain term while the
        // mouse is in use.
        var texts = TermFile.Read(Resources.Text("texts/en.txt")!).Where(entry => !entry.Term.EndsWith(Terms.ForMouse)).ToList();
        Assert.DoesNotContain(texts, text => Tables.SpeaksOfTouch.IsMatch(Terms.Find(text.Term, "en")!));

        // A touch makes Find return the plain wordings. That some of these speak of touch also
        // proves that the pattern matches something; otherwise the mouse check above would pass
        // for nothing.
        Input.ReportTouch(1, Vector2.One, true);
        Rig.Frames();
        Assert.Contains(texts, text => Tables.SpeaksOfTouch.IsMatch(text.Text));
        Assert.DoesNotContain(texts, text => Terms.Find(text.Term, "en") != text.Text);
    });

    [Fact]
    public void EveryTextOfEveryDeviceIsTranslatedIntoEveryLanguage()
    {
        if (new DeviceTables(DeviceTables.Shipped, DeviceTexts.OfTheGame(), Lang.Open).Faults() is [_, ..] faults)
            Assert.Fail($"Run 'dotnet run --project tests/Terms -- -update' and fill in content/Lang:\n{string.Join('\n', faults)}");
    }

    [Fact]
    public void AnUpdateMakesAPlaceForEachTextOfADeviceOrFillsItFromAnother()
    {
        Write("robot.json", """{ "~glyphs": { "#font": "x" }, "fr": { "Hello [you]": "Bonjour", "Old": "Vieux" } }""");
        Write("gone.json", """{ "fr": { "Screw": "Vis" } }""");
        var texts = new Dictionary<string, List<string>> { ["robot"] = ["Hello [you]", "Screw", "Heart"], ["clock"] = ["Screw"] };
        var tables = new DeviceTables(folder, texts, ["en", "vi", "fr"]);
        tables.Update(prune: false);
        // Screw is not missing from robot.json or clock.json, because its translation was copied
        // from gone.json. Heart is translated nowhere, so nothing could fill it.
        Assert.Equal(
            [
                "fr, gone: unused Screw", "fr, robot: other placeholders than in Hello [you]", "fr, robot: missing Heart",
                "fr, robot: unused Old",
            ],
            tables.Faults());

        // Pruning removes Old and the whole of gone.json. Vis survives because the first update
        // has already copied it to the devices that use it.
        tables.Update(prune: true);
        Assert.Equal(["fr, robot: other placeholders than in Hello [you]", "fr, robot: missing Heart"], tables.Faults());
        // Heart has a place now, but an empty text still counts as missing. The entry ~glyphs is
        // no language and is kept as it was.
        Assert.Equal("""{"fr":{"Hello [you]":"Bonjour","Screw":"Vis","Heart":""},"~glyphs":{"#font":"x"}}""", OneLine(Read("robot.json")));
        Assert.Equal("""{"fr":{"Screw":"Vis"}}""", OneLine(Read("clock.json")));
        Assert.False(File.Exists(Path.Join(folder, "gone.json")));

        static string OneLine(string json) => JObject.Parse(json).ToString(Newtonsoft.Json.Formatting.None);
    }

    [Fact]
    public void AnUpdateTakesTheTermsFromTheCodeAndListsWhatIsLeftToDo()
    {
        Write("vi.txt", "Shop/Buy = Mua\nShop/Row = Một hàng\nShop/Gone = Hết");
        var tables = Against(Source);
        Assert.Contains("en: missing Shop/Row = A row", tables.Faults());
        tables.Update(prune: false);

        Assert.Equal(
            [("Mini.Tape/Long", "Cover it"), ("Shop/Buy", "Buy {[p0]}\n\"now\" "), ("Shop/Row", "A row")],
            TermFile.Read(Read("en.txt")).Select(entry => (entry.Term, entry.Text)));
        // The English stands above its translation as a comment; a later update can tell from it
        // that the English has changed.
        Assert.Contains("\n# A row\nShop/Row = Một hàng\n", Read("vi.txt"));
        string[] left =
        [
            "en: missing, to be written by hand: Colour/*",
            "vi: missing Mini.Tape/Long = Cover it",
            "vi: other placeholders than the English in Shop/Buy",
            "vi: unused Shop/Gone",
        ];
        Assert.Equal(left, tables.Faults());
    }

    [Fact]
    public void AChangedEnglishTextMarksItsTranslationsAndPruningSparesComputedTerms()
    {
        const string Changed = """Lang.T("Shop/Row", "A line"); Lang.Word($"Colour/{key}", english);""";
        Write("en.txt", "Colour/Red = red\nShop/Old = old\nShop/Row = A row");
        Write("vi.txt", "Colour/Red = đỏ\n# A row\nShop/Row = Một hàng");
        Against(Changed).Update(prune: true);
        string once = Read("vi.txt");
        // By now en.txt already says "A line", so the second run finds nothing new in the English.
        // It must still keep the mark that the first run left in vi.txt.
        Against(Changed).Update(prune: true);

        Assert.Equal(once, Read("vi.txt"));
        Assert.Equal(["vi: the English has changed for Shop/Row"], Against(Changed).Faults());
        // Deleting the CHECK line is how a translator confirms the text. Colour/Red raises no
        // fault either, since it matches the computed Colour/ term.
        Write("vi.txt", once.Replace("# CHECK, the English was: A row\n", ""));
        Assert.Empty(Against(Changed).Faults());
    }
}
