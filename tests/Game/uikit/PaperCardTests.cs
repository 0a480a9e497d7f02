/*
 * Opens the paper cards of a running shop (news, notice, review, account) and the advert curtain,
 * and checks what each tells its caller. Begin starts the game; Press and Screens.Click then work
 * the cards by layer and node name, with waits where a card needs time to take presses or to
 * close. The account tests also run PlayerLogin against a FakeServer, so both the card's page and
 * the messages sent are checked. The common rule is that each caller gets one answer, however the
 * card goes away.
 */
using SdkTests;
using Tarvik.Services;
using Page = Velmora.Shop.AccountPanel.Page;

namespace GameTests;

public class PaperCardTests
{
    /// <summary>
    /// Has to be called inside Rig.Run. Level 0 is started because the tests use the cards of a
    /// flow in play.
    /// </summary>
    static GameFlow Begin()
    {
        var flow = Shop.ByHand();
        flow.StartLevel(0);
        return flow;
    }

    /// <summary>
    /// Waits a second first, since a card that has just opened doesn't take presses.
    /// </summary>
    static void Press(string layer, string name)
    {
        Rig.Seconds(1);
        Screens.Click(layer, name);
    }

    [Theory]
    [InlineData("btn shop", true)]
    [InlineData("x", false)]
    public void TheNewsAnswersOnceAndNotToAnEarlyTap(string button, bool toShop) => Rig.Run(() =>
    {
        var news = Begin().newIn;
        List<bool> answers = [];
        news.Open(5, [], answers.Add);
        news.Open(5, Cosmetics.NoteItems(5), answers.Add);
        Rig.Seconds(0.2);
        // Comes 0.2 seconds after opening and must be ignored; if it closed the card, the shop
        // button below could no longer bring true.
        Screens.Click("New in the shop", "x");
        Press("New in the shop", button);
        Rig.Seconds(0.3);
        // The card has answered by now, so this close may not add a third answer to those of the
        // two calls.
        news.Close();
        Assert.Equal([false, toShop], answers);
    });

    [Fact]
    public void TheNoticeAnswersEachCallerOnce() => Rig.Run(() =>
    {
        var notice = Begin().notice;
        List<string> heard = [];
        notice.Open(() => heard.Add("first"));
        notice.Open(() => heard.Add("second"));
        Press("Shop notice", "play");
        notice.Close();
        Rig.Seconds(0.5);
        // Both callers are told of the one press, the later one first, and Close adds nothing.
        Assert.Equal(["second", "first"], heard);
    });

    [Theory]
    [InlineData("five", 4, "Thank you!")]
    [InlineData("low", 3, "Sorry!")]
    [InlineData(null, -1, "How do you like the shop?")]
    public void TheRatingIsRecordedAndReported(string? answer, int vote, string title) => Rig.Run(() =>
    {
        List<int> votes = [];
        Begin().review.Open(votes.Add);
        // Pressed at once, without the wait in Press, so it must not count. The null row shows
        // this: the question still stands, and leaving by "x" reports -1.
        Screens.Click("Shop review", "low");
        if (answer != null)
            Press("Shop review", answer);
        Assert.Equal([title], Screens.Words(Screens.Find("Shop review", "title")));
        Press("Shop review", answer == null ? "x" : "ok");
        Rig.Seconds(0.3);
        Assert.Equal([vote], votes);
        Assert.Equal(vote, StoreReview.LastStar);
    });

    /// <summary>
    /// Keeping the online save sends choice 1 and keeping the phone's sends 0. Leaving the question
    /// by "x" sends no choice and closes the card on the Sure page.
    /// </summary>
    [Theory]
    [InlineData("online", "yes", 1, Page.Loading)]
    [InlineData("phone", "yes", 0, Page.Done)]
    [InlineData("online", "x", null, Page.Sure)]
    public void AConflictIsSettledOrDropped(string keep, string then, int? choice, Page last) => Rig.Run(() =>
    {
        const string layer = "Save progress";
        var server = new FakeServer();
        var account = Begin().account;
        GamesServices.Current = new LocalGamesServices("me");
        PlayerLogin.Start();
        server.LogIn();
        account.Open();
        Press(layer, "sign in");
        Rig.Frames();
        Assert.Equal((Page.Busy, "me"), (account.Shown, (string?)server.Of("cs_save_progress_update_platform_id")[0]["platform_id"]));

        server.Say("sc_save_progress_update_platform_id_rsp", """
            {status: 1, updated_account: {code: 8, token: "t"}, conflict_platform_type: 1, conflict_platform_id: "me",
             conflict_level: 23, conflict_coin: 1250, conflict_last_played: "x"}
            """);
        Rig.Frames();
        Assert.Equal(["Saved online", "Job 23", "$1,250", ""], Screens.Words(Screens.Find(layer, "online")));
        Press(layer, keep);
        Press(layer, then);
        Rig.Seconds(0.3);
        Assert.Equal((last, then == "yes"), (account.Shown, account.IsOpen));
        // SingleOrDefault throws on a second message, so this also proves that the choice isn't
        // sent twice.
        Assert.Equal(choice, (int?)server.Of("cs_save_progress_select_account").SingleOrDefault()?["choice"]);
        // Code 8 is that of the account in the server's reply; it is taken over just when the
        // online save is kept.
        Assert.Equal((choice == 1, choice == 1 ? 8 : 0), (PlayerLogin.Switching, PlayerLogin.Code));
        Rig.Seconds(4);
        // Switching accounts opens a second connection within these four seconds; the other two
        // ways keep the first.
        Assert.Equal(choice == 1 ? 2 : 1, server.Opened);
    });

    [Fact]
    public void AResultWaitsUntilTheGameIsCalm() => Rig.Run(() =>
    {
        var flow = Begin();
        flow.shop.Open(null);
        PlayerLogin.SignIn();
        Rig.Seconds(0.5);
        // The sign-in has its result by now, but the open shop holds the card back. Closing the
        // shop lets it appear within a frame.
        Assert.False(flow.account.IsOpen);
        flow.shop.Close();
        Rig.Frames();
        Assert.Equal((true, Page.Fail), (flow.account.IsOpen, flow.account.Shown));
    });

    [Fact]
    public void AConflictThatWaitsIsShownToWhoeverOpensTheCard() => Rig.Run(() =>
    {
        var flow = Begin();
        flow.settings.Open();
        PlayerLogin.Hear(PlayerLogin.Note.Conflict);
        Rig.Frames();
        Assert.False(flow.account.IsOpen);
        // The settings are still open, so the conflict hasn't shown itself; opening the card by
        // hand goes straight to it instead of the usual first page.
        flow.account.Open();
        Assert.Equal(Page.Conflict, flow.account.Shown);
    });

    [Fact]
    public void AnOnlineSavesTimeIsSecondsOrMillisecondsOrNothing()
    {
        // The day's last digit and the hour are left open, so the check holds in any time zone.
        Assert.Matches(@"^2\d/09/2026 \d\d:\d\d$", AccountPanel.TimeText("1790000000"));
        Assert.Equal(AccountPanel.TimeText("1790000000"), AccountPanel.TimeText("1790000000000"));
        // Missing, negative, unreadable and far too large values all give an empty text rather
        // than an exception.
        Assert.All([null, "-5", "soon", $"{long.MaxValue}"], text => Assert.Equal("", AccountPanel.TimeText(text)));
    }

    /// <summary>
    /// With the end reported, the curtain is still there after 0.2 seconds and gone 0.4 later.
    /// Without a report it stays for 90 seconds and then goes by itself, so a lost report can't
    /// block the game for good.
    /// </summary>
    [Theory]
    [InlineData(true, 0.2)]
    [InlineData(false, 90)]
    public void TheCurtainStartsTheAdvertAndGoesAfterIt(bool endReported, double seconds) => Rig.Run(() =>
    {
        int started = 0;
        AdCurtain.Install(new Node("Shop"));
        Ads.Curtain!(() => started++);
        Rig.Seconds(1.4);
        // The advert waits until some time between 1.4 and 1.6 seconds, and meanwhile the curtain
        // already takes presses, even in the corner.
        Assert.Equal((0, "Ad curtain"), (started, UiInput.Hit(Vector2.One)!.layer.root.Name));
        Rig.Seconds(0.2);
        // With the curtain up, a second advert starts within the call itself and uses the same
        // layer.
        Ads.Curtain(() => started++);
        Assert.Equal((2, 1), (started, UiLayer.all.Count));
        if (endReported)
            Ads.CurtainOff!();
        Rig.Seconds(seconds);
        Assert.Single(UiLayer.all);
        Rig.Seconds(0.4);
        Assert.Empty(UiLayer.all);
    });
}
