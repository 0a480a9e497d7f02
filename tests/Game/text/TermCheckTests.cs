/*
 * Checks the tool that keeps the language tables in step with the terms used in code. CodeTerms
 * collects terms from source text, and Tables compares them with the files of a folder: Faults
 * lists what is wrong, Update rewrites the files. Each test works in a temporary folder of its
 * own, since xUnit makes a new instance per test and Dispose deletes it.
 */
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

    readonly string folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    Tables Against(string source)
    {
        var code = new CodeTerms();
        code.Read(source);
        return new Tables(folder, code);
    }

    void Write(string language, string text) => File.WriteAllText(Path.Join(folder, language + ".txt"), text);

    string Read(string language) => File.ReadAllText(Path.Join(folder, language + ".txt"));

    [Fact]
    public void TheShippedTablesHoldEveryTermOfTheGameAndNoOther()
    {
        var code = CodeTerms.OfTheGame();
        Assert.NotEmpty(code.English);
        if (new Tables(Tables.Shipped, code).Faults() is [_, ..] faults)
            Assert.Fail($"Run 'dotnet run --project tests/Terms -- -update' and fill in content/texts:\n{string.Join('\n', faults)}");
    }

    [Fact]
    public void AnUpdateTakesTheTermsFromTheCodeAndListsWhatIsLeftToDo()
    {
        Write("vi", "Shop/Buy = Mua\nShop/Row = Một hàng\nShop/Gone = Hết");
        var tables = Against(Source);
        Assert.Contains("en: missing Shop/Row = A row", tables.Faults());
        tables.Update(prune: false);

        Assert.Equal(
            [("Mini.Tape/Long", "Cover it"), ("Shop/Buy", "Buy {[p0]}\n\"now\" "), ("Shop/Row", "A row")],
            TermFile.Read(Read("en")).Select(entry => (entry.Term, entry.Text)));
        // The English is kept as a comment above its translation. That is how a later update can
        // tell that it has changed.
        Assert.Contains("\n# A row\nShop/Row = Một hàng\n", Read("vi"));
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
        Write("en", "Colour/Red = red\nShop/Old = old\nShop/Row = A row");
        Write("vi", "Colour/Red = đỏ\n# A row\nShop/Row = Một hàng");
        // Pruning drops Shop/Old but keeps Colour/Red, because the computed "Colour/{key}" may ask
        // for it.
        Against(Changed).Update(prune: true);
        string once = Read("vi");
        Against(Changed).Update(prune: true);

        // A second update must change nothing, or the mark would pile up with every run.
        Assert.Equal(once, Read("vi"));
        Assert.Equal(["vi: the English has changed for Shop/Row"], Against(Changed).Faults());
        // Removing the mark is how a translator says that the text has been looked at.
        Write("vi", once.Replace("# CHECK, the English was: A row\n", ""));
        Assert.Empty(Against(Changed).Faults());
    }
}
