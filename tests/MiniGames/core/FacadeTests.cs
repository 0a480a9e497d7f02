/*
 * Tests the static MiniGames entry points: which game and puzzle a request gets, how callers are
 * answered, when the web host is asked, what is remembered of used puzzles, and how warming up and
 * the test board behave. The constructor swaps the factories of five games for ones that note
 * their key in the made list and return a SpyGame, so a test can tell which game was really built.
 * The Kinds table is shared by the whole process, so Dispose puts back the copy taken before the
 * swap.
 */
namespace MiniGameTests;

/// <summary>Runs with spies in place of the real games.</summary>
public sealed class FacadeTests : IDisposable
{
    /// <summary>
    /// Field initialisers run before the constructor's body, so this copy still holds the real
    /// games.
    /// </summary>
    readonly Dictionary<string, GameKind> real = new(MiniGames.Kinds);
    readonly List<string> made = [];

    public FacadeTests()
    {
        // Leaves one known key without a game, for the case where a request has to fall back to
        // tape.
        MiniGames.Kinds.Remove("laser");
        foreach (string key in new[] { "tape", "solder", "traces", "rotate", "radio" })
        {
            // Only the factory is replaced; whatever else the kind holds stays as it is in the
            // real game.
            MiniGames.Kinds[key] = real[key] with
            {
                Make = () =>
                {
                    made.Add(key);
                    return new SpyGame();
                },
            };
        }
    }

    public void Dispose()
    {
        // Emptied first, so that an entry added by a test doesn't outlive it.
        MiniGames.Kinds.Clear();
        foreach (var (key, kind) in real)
            MiniGames.Kinds[key] = kind;
    }

    /// <summary>
    /// A puzzle number above zero is played as it stands, and job 1 stays on board 1 even at tier
    /// 3. Otherwise a board is picked: job 14 without a tier plays 13, while the price still
    /// follows job 14. A key without a game takes its fallback, and tape when that is missing or
    /// unknown.
    /// </summary>
    [Theory]
    [InlineData("tape", null, 40, -1, 7, "tape", 7)]
    [InlineData("tape", null, 1, 3, 0, "tape", 1)]
    [InlineData("tape", null, 4, 2, 0, "tape", 5)]
    [InlineData("tape", null, 14, -1, 0, "tape", 13)]
    [InlineData("solder", null, 12, 0, 0, "solder", 6)]
    [InlineData("laser", null, 1, -1, 0, "tape", 1)]
    [InlineData("webonly", "radio", 14, -1, 7, "radio", 13)]
    [InlineData("webonly", "other", 1, -1, 0, "tape", 1)]
    public void ARequestFindsItsGameAndPuzzle(string game, string? fallback, int job, int tier, int puzzle, string played, int expected) =>
        Rig.Run(() =>
        {
            MiniGames.Open(new MiniGameRequest { Game = game, Fallback = fallback, Job = job, Tier = tier, Puzzle = puzzle });
            var session = MiniGameView.Current!.Session;
            Assert.Equal((played, expected, job), (made.Single(), session.Job, session.PriceJob));
        });

    [Fact]
    public void AGameFindsItsRequestWhenItStarts() => Rig.Run(() =>
    {
        string? seen = null;
        MiniGames.HostLanguage = () => "vi";
        // The values are read inside the callback, which shows that they are already set when the
        // host hears of the opening.
        MiniGames.Opened = () => seen = $"{L.Id} {MiniGames.Board} {MiniGames.Tier} {MiniGames.Meeting} {MiniGames.RuleLesson}";
        MiniGames.Open(new MiniGameRequest { Board = 9, Tier = 4, Meeting = 2, RuleLesson = "holes", MaxSolderLines = 6 });
        Assert.Equal(("vi 9 4 2 holes", 6), (seen, MiniGames.MaxSolderLines));
    });

    [Fact]
    public void AGoneCallerAndABrokenGameAreAnsweredAtOnce() => Rig.Run(() =>
    {
        Rig.ExpectLog("radio could not open");
        MiniGames.Kinds["radio"] = new GameKind(() => throw new InvalidOperationException());
        var results = new List<MiniGameResult>();
        // No frame runs between these calls and the check, so both answers must come within Open
        // itself: one for a caller that is gone, one for a factory that throws.
        MiniGames.Open(new MiniGameRequest { Alive = () => false, Done = results.Add });
        MiniGames.Open(new MiniGameRequest { Game = "radio", Done = results.Add });
        Assert.Equal([MiniGameResult.Cancelled, MiniGameResult.Cancelled], results);
        Assert.False(MiniGames.IsOpen);
    });

    [Fact]
    public void OpeningByKeyCountsABoughtPartAsMended() => Rig.Run(() =>
    {
        bool? mended = null;
        MiniGames.Open("tape", -1, 0, null, result => mended = result);
        Assert.Equal(8, MiniGameView.Current!.Session.Price);
        MiniGameView.Current.Session.WatchAdToSkip();
        // The answer comes only after some frames, so the test has to wait for it.
        Rig.Until(() => mended != null);
        Assert.True(mended);
        // Jobs outside the range get the price at its ends, 8 at the bottom and 115 at the top.
        Assert.Equal((8, 115), (MiniGames.WebPrice(-5), MiniGames.WebPrice(400)));
    });

    [Fact]
    public void TheWebHostIsAskedOnceForARequest() => Rig.Run(() =>
    {
        var offered = new List<MiniGameRequest>();
        MiniGames.WebOpen = request =>
        {
            offered.Add(request);
            // True tells the facade that the host has taken the request, so no game is built here.
            return true;
        };
        MiniGames.Open(new MiniGameRequest { Game = "webonly" });
        // The first request went to the host because its game exists only there; radio has a game
        // of its own and is offered only because of this switch.
        MiniGames.WebFirst = true;
        MiniGames.Open(new MiniGameRequest { Game = "radio", Board = 4 });
        // The host receives a completed request: the game's own key as the fallback, and the
        // wanted board as the puzzle.
        Assert.Equal(("radio", 4), (offered[1].Fallback, offered[1].Puzzle));
        Assert.Empty(made);

        // Marks the request as refused by the web, so opening it again skips the host, leaves the
        // count at 2 and builds radio here.
        offered[1].WebFailed = true;
        MiniGames.Open(offered[1]);
        Assert.Equal((2, "radio"), (offered.Count, made.Single()));
    });

    [Fact]
    public void RandomBoardsComeRoundWithoutRepeats() => Rig.Run(() =>
    {
        // Ten draws must use up the tier's list. Comparing both in order shows that no board came
        // twice and none was left out.
        int[] met = [.. Enumerable.Range(0, 10).Select(_ => MiniGames.NextPuzzle("tape", 14, -1))];
        Assert.Equal(Tiers.BOARDS[1].Order(), met.Order());
        // After this the memory can only come from the stored text, not from anything still held
        // by the facade.
        Rig.Restart();
        int next = MiniGames.NextPuzzle("tape", 14, -1);
        Assert.NotEqual(met[^1], next);
        // A finished round shrinks to its last board, kept with a minus sign, followed by the new
        // round's first. That is how the same board is kept from coming twice in a row across the
        // border.
        Assert.Equal($"tape:-{met[^1]},{next}", Preferences.GetText(MiniGames.USED_KEY));

        bool forgotten = false;
        MiniGames.Kinds["solder"] = MiniGames.Kinds["solder"] with { Forget = () => forgotten = true };
        MiniGames.ResetProgress();
        Assert.True(forgotten);
        Assert.Empty(MiniGames.UsedPuzzles());
    });

    [Fact]
    public void ADamagedMemoryLosesOnlyWhatIsDamaged() => Rig.Run(() =>
    {
        // The later tape entry replaces the earlier one, and the parts without a key or a colon
        // are dropped, as are "x" and the empty number. The smallest int is kept, a value that
        // can't be negated within an int.
        Preferences.Set(MiniGames.USED_KEY, "tape:9;junk;:3;solder:1,x,-2147483648;tape:4,,12");
        MiniGames.SaveUsed(MiniGames.UsedPuzzles());
        Assert.Equal("tape:4,12;solder:1,-2147483648", Preferences.GetText(MiniGames.USED_KEY));
        Assert.Contains(MiniGames.NextPuzzle("solder", 6, 0), Tiers.SOLDER[0][1..]);
    });

    [Fact]
    public void OnlyNewerGamesListTheirBoards()
    {
        // Whole-number division gives board 1 tier 0 and board 150 tier 3. Boards 0 and 151 lie
        // outside the total and get null.
        var kind = new GameKind(() => new SpyGame()) { BoardTotal = 150, TierOfBoard = b => b / 40, NoteOf = b => $"note {b}" };
        // Both keys share one kind, so the null answers for tape below depend on its key and not
        // on its data.
        MiniGames.Kinds["laser"] = MiniGames.Kinds["tape"] = kind;
        Assert.Equal([null, 0, 3, null], new[] { 0, 1, 150, 151 }.Select(b => MiniGames.NewBoardTier("laser", b)));
        Assert.Equal(("note 3", null), (MiniGames.NewBoardNote("laser", 3), MiniGames.NewBoardNote("tape", 3)));
        Assert.Equal(("Lắp pin", null), (MiniGames.NewNameVi("battery"), MiniGames.NewNameVi("tape")));
    }

    [Fact]
    public void WarmingUpTakesTheCoreGamesInTurnAndWaitsForAnOpenOne() => Rig.Run(() =>
    {
        _ = new Table();
        Assert.False(MiniGameView.Prewarm());
        MiniGames.Close();
        // False means that there is still work to do. An open game also gives false, and opening
        // one halfway must not lose what is already warm.
        Assert.DoesNotContain(true, Enumerable.Range(0, 7).Select(_ => MiniGameView.Prewarm()));
        _ = new Table();
        Assert.False(MiniGameView.Prewarm());
        MiniGames.Close();
        // The second true shows that a finished warm-up stays finished; the list below shows that
        // no game was built twice.
        Assert.Equal((true, true), (MiniGameView.Prewarm(), MiniGameView.Prewarm()));
        Assert.Equal(MiniGames.Keys, made);
    });

    [Fact]
    public void TheTestBoardOpensGamesFillsTheWalletAndGoesBack() => Rig.Run(() =>
    {
        static void Tap(float x, float y)
        {
            // Places are measured from the middle and the top of the screen: screen y grows
            // upwards, so -710 is 710 below the upper edge.
            TouchScreen.Tap(new Vector2(Screen.Width / 2f + x, Screen.Height + y));
            Rig.Frames(3);
        }
        static IEnumerable<string> Shown() => Scene.All<Label>().Select(label => label.Text);

        MiniGameTestBoard.Open();
        Tap(60, -710);
        Tap(-60, -710);
        Tap(-120, -640);
        Assert.Superset(new HashSet<string> { "Cash: $100", "English" }, Shown().ToHashSet());
        Assert.DoesNotContain("← Quay lại", Shown());

        Tap(-26, -300);
        // The same point as in the first tap now belongs to the game: the wallet still shows 100,
        // and this is the one press counted at the end.
        Tap(60, -710);
        var session = MiniGameView.Current!.Session;
        Assert.Equal(("radio", 3, 20, 100), (made.Single(), MiniGames.Tier, session.PriceJob, MiniGames.Cash));
        Assert.Contains("← Quay lại", Shown());

        // This press closes the game and must not reach it, or the count of presses below would be
        // 2.
        Tap(-200, -810);
        Assert.False(MiniGames.IsOpen);
        Assert.Contains("Pick a game and a tier.", Shown());
        Assert.Equal(1, ((SpyGame)session.Game).Calls.Count(call => call.StartsWith("down")));
    });
}
