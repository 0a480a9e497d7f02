/*
 * Pins down the shared helpers of the mini games: job and board lookup, seeded numbers, the sort,
 * grid fitting and translated text. The expected values are exact, so a change in any of these
 * calculations shows up directly. The text tests set the language in a fixed order, since each
 * check relies on the one set last.
 */
namespace MiniGameTests;

public class BoardsAndTextsTests
{
    [Fact]
    public void JobsFindTheirTiersAndPuzzles()
    {
        Assert.Equal([0, 0, 2, 3, 1, 2, 0, 1, 2, 0, 3], new[] { 1, 3, 5, 10, 13, 15, 21, 36, 37, 41, 100 }.Select(Tiers.TierOf));
        // Results follow the pairs in order: job 3 with 0 stays at 3, with 1 it gives 4, and job
        // 10 with 50 gives 10 again.
        Assert.Equal([3, 4, 1, 1, 10, 10], new[] { (3, 0), (3, 1), (0, 0), (101, 0), (100, 1), (10, 50) }.Select(
            at => Tiers.PuzzleJob(at.Item1, at.Item2)));
        Assert.Equal([12, 4, 5], new[] { Tiers.PuzzleFor(13, 0), Tiers.PuzzleFor(5, 0), Tiers.PuzzleFor(5, 4) });
        Assert.Equal([6, 1, 10], new[] { Tiers.BoardFor("solder", 2, -1), Tiers.BoardFor("tape", 11, -1), Tiers.BoardFor("tape", 11, 4) });
        Assert.Equal([3, 1, -1], new[] { Tiers.Variant("tape", 6), Tiers.Variant("solder", 6), Tiers.Variant("tape", 3) });
    }

    [Fact]
    public void SeedsGiveTheNumbersOfTheWebGames()
    {
        Assert.Equal(270369 / 4294967296.0, new Seeded(0).Next());
        // A seed of 2 to the power 32 must act like 0, so the bits above the lowest 32 do not
        // count.
        Assert.Equal(new Seeded(0).Next(), new Seeded(1L << 32).Next());
        Assert.Equal(1361921809 / 4294967296.0, new Seeded(1).Next());
    }

    [Theory]
    [InlineData(new[] { 5 }, "")]
    [InlineData(new[] { 1, 2 }, "2<1")]
    [InlineData(new[] { 3, 1, 2, 4 }, "1<3 2<3 2<1 4<2 4<3")]
    public void TheSortComparesInItsFixedOrder(int[] items, string expected)
    {
        var asked = new List<string>();
        V8Sort.Sort(items, (a, b) =>
        {
            // Logs each question with its arguments in the order given. For 1, 2 the sort asks
            // 2<1, the later item first, and a single item is never compared.
            asked.Add($"{a}<{b}");
            return a - b;
        });
        Assert.Equal(expected, string.Join(' ', asked));
        Assert.Equal(items.Order(), items);
    }

    [Fact]
    public void TheSortTurnsADescendingRunRoundIsStableAndRefusesLongLists()
    {
        int calls = 0;
        int[] falling = [.. Enumerable.Range(0, 20).Reverse()];
        // Multiplying by 0 counts the calls without changing the comparison. Twenty falling items
        // need just 19 calls, one for each neighbouring pair.
        V8Sort.Sort(falling, (a, b) => a - b + 0 * calls++);
        Assert.Equal((19, 0, 19), (calls, falling[0], falling[^1]));

        // As 29 and 63 share no factor, this yields each number from 0 to 62 once in mixed order.
        // Comparing by remainder of 5 makes many ties, and OrderBy, which is stable, gives the
        // order they must keep.
        int[] items = [.. Enumerable.Range(0, 63).Select(i => (i * 29 + 8) % 63)];
        int[] expected = [.. items.OrderBy(item => item % 5)];
        V8Sort.Sort(items, (a, b) => a % 5 - b % 5);
        Assert.Equal(expected, items);
        Assert.Throws<NotSupportedException>(() => V8Sort.Sort(new int[64], (a, b) => a - b));
    }

    [Fact]
    public void GridsFitAndValuesPrint()
    {
        // A margin of 10 leaves 280 by 180, so the cell is the smaller of 280 / 5 = 56 and 180 / 4
        // = 45. The grid is then centred, at 47.5 and 30.
        Assert.Equal(new Board.Grid(45, 47.5f, 30), Board.FitGrid(5, 4, new Box(10, 20, 300, 200), 10));
        Assert.Equal(new Box(10, 180, 370, 513), Board.Below(Board.PANEL));
        Assert.Equal("(12.5,3) 3,4", $"{new Pt(12.5f, 3)} {new Cell(3, 4)}");
        Assert.Equal((2 * 73856093) ^ (3 * 19349663), new Cell(2, 3).GetHashCode());
    }

    [Fact]
    public void TextsFollowTheLanguage() => Rig.Run(() =>
    {
        Assert.Equal(("Skip", "two 2"), (L.T("Mini/Skip", "Skip"), L.Tr("hai {[p0]}", "two {[p0]}", 2)));
        L.Vi = true;
        Assert.Equal(("Bỏ qua", "hai 2", "Khó"), (L.T("Mini/Skip", "Skip"), L.Tr("hai {[p0]}", "two {[p0]}", 2), Tiers.Name(2)));
        // Without a Vietnamese text the English one is used, even though Vietnamese is on.
        Assert.Equal("two 2.5", L.Tr(null, "two {[p0]}", 2.5f));
        L.Id = "xx";
        Assert.Equal("two 2", L.Tr("hai {[p0]}", "two {[p0]}", 2));
        L.Id = "ar";
        Assert.Equal(Terms.FixRightToLeft("باب"), L.Words("None/Such", "{[p0]}", "باب"));
        // The argument has already been put in right-to-left form, and the result must equal
        // fixing the whole sentence once, not twice.
        Assert.Equal(Terms.FixRightToLeft("إلى المحرك!"), L.Words("None/Such", "إلى {[p0]}!", Terms.FixRightToLeft("المحرك")));
        Assert.Equal("[TAP] it", L.Words("None/Such", "[TAP] it"));
        // A null argument fills in as nothing, while a placeholder with no argument stays as
        // written.
        Assert.Equal("[] {[p1]}", L.Fill("[{[p0]}] {[p1]}", (object?)null));
    });

    [Theory]
    [InlineData("en", "[CLICK] to turn, connect every wire", "[TAP] to turn, connect every wire")]
    [InlineData("vi", "[BẤM] xoay, nối hết dây", "[CHẠM] xoay, nối hết dây")]
    public void AMouseIsAskedToClickAndAFingerToTap(string language, string forMouse, string forFinger) => Rig.Run(() =>
    {
        L.Id = language;
        Assert.Equal(forMouse, Words());
        // One reported touch is enough to switch the wording from clicking to tapping.
        Input.ReportTouch(1, Vector2.One, true);
        Rig.Frames();
        Assert.Equal(forFinger, Words());

        static string Words() => L.Tr("[CHẠM] xoay, nối hết dây", "[TAP] to turn, connect every wire");
    });

    /// <summary>
    /// Runs of other characters become one underscore, and the readable part stops at 40
    /// characters, which is why the last case breaks off inside a word. StartsWith leaves the rest
    /// of the suffix open.
    /// </summary>
    [Theory]
    [InlineData("abc", "Mini.Tr/abc_a9993e")]
    [InlineData("Don't do it: 2 or more", "Mini.Tr/Don_t_do_it_2_")]
    [InlineData("Extraordinarily uncharacteristically overcomplicated", "Mini.Tr/Extraordinarily_uncharacteristically_ove_")]
    public void InlineTextsGetTheirTerms(string english, string term) => Assert.StartsWith(term, L.TrTerm(english));
}
