/*
 * Drives the paper cards and the advert curtain as a player would, with clicks by layer and button
 * name, and checks what their callers hear. Most tests start a real level through Begin, open a
 * panel with a callback that fills a list, and compare the whole list, so a missing answer and a
 * double one both fail. The account tests feed PlayerLogin with notes in place of a real sign-in.
 */
using Tarvik.Services;
using Page = Velmora.Meta.AccountPanel.Page;

namespace GameTests;

public class PaperCardTests
{
    static GameFlow Begin()
    {
        GameFlow flow = Shop.ByHand();
        flow.StartLevel(0);
        return flow;
    }

    /// <summary>
    /// Waits 0.6 seconds first, because a card ignores taps that come right after it opens. Use
    /// Screens.Click directly to test such an early tap.
    /// </summary>
    static void Press(string layer, string name)
    {
        Rig.Seconds(0.6);
        Screens.Click(layer, name);
    }

    [Theory]
    [InlineData("btn shop", true)]
    [InlineData("x", false)]
    public void TheNewsAnswersOnceAndNotToAnEarlyTap(string button, bool toShop) => Rig.Run(() =>
    {
        NewInShopPanel news = Begin().newIn;
        List<bool> answers = [];
        news.Open(5, [], answers.Add);
        news.Open(5, Cosmetics.NoteItems(5), answers.Add);
        // This tap comes too early and must not count. If it did, the shop row would get false as
        // its second answer.
        Screens.Click("New in the shop", "x");
        Press("New in the shop", button);
        Rig.Seconds(0.3);
        news.Close();
        // The leading false belongs to the first Open, whose list is empty. The Close after the
        // button adds nothing.
        Assert.Equal([false, toShop], answers);
    });

    [Fact]
    public void TheNoticeAnswersEachCallerOnce() => Rig.Run(() =>
    {
        NoticePanel notice = Begin().notice;
        List<string> heard = [];
        notice.Open(() => heard.Add("first"));
        notice.Open(() => heard.Add("second"));
        Press("Shop notice", "play");
        notice.Close();
        Rig.Seconds(0.5);
        // The later caller is heard first, and the extra Close must not bring a third answer.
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
        // Another tap that is too early. If it counted, the vote would be 3 in every row, and the
        // null row could not keep its opening title.
        Screens.Click("Shop review", "low");
        if (answer != null)
            Press("Shop review", answer);
        Assert.Equal([title], Screens.Words(Screens.Find("Shop review", "title")));
        Press("Shop review", answer == null ? "x" : "ok");
        Rig.Seconds(0.3);
        Assert.Equal([vote], votes);
        Assert.Equal(vote, StoreReview.LastStar);
    });

    [Theory]
    [InlineData("online", "yes", "in, choose True", Page.Loading)]
    [InlineData("phone", "yes", "in, choose False", Page.Done)]
    [InlineData("online", "x", "in, cancel", Page.Sure)]
    public void AConflictIsSettledOrDropped(string keep, string then, string steps, Page last) => Rig.Run(() =>
    {
        const string layer = "Save progress";
        AccountPanel account = Begin().account;
        List<string> asked = [];
        PlayerLogin.Module = new(() => asked.Add("in"), () => { }, server => asked.Add($"choose {server}"), () => asked.Add("cancel"));
        account.Open();
        Press(layer, "sign in");
        Assert.Equal(Page.Busy, account.Shown);

        PlayerLogin.Post(
            PlayerLogin.Note.Conflict, new ConflictInfo { conflict_level = 23, conflict_coin = 1250, conflict_last_played = "x" });
        Rig.Frames();
        // The last word is empty because "x" is not a time that TimeText can read.
        Assert.Equal(["Saved online", "Job 23", "$1,250", ""], Screens.Words(Screens.Find(layer, "online")));
        Press(layer, keep);
        Press(layer, then);
        if (then == "yes")
            PlayerLogin.Post(PlayerLogin.Note.SignedIn);
        Rig.Seconds(0.3);
        // Only a confirmed choice reaches the module. Leaving at the Sure page cancels the sign-in
        // and closes the panel, while Shown keeps the last page.
        Assert.Equal((steps, last, then == "yes"), (string.Join(", ", asked), account.Shown, account.IsOpen));
    });

    [Fact]
    public void AResultWaitsUntilTheGameIsCalm() => Rig.Run(() =>
    {
        GameFlow flow = Begin();
        flow.shop.Open(null);
        PlayerLogin.SignIn();
        Rig.Seconds(0.5);
        // The result is held back as long as the shop is open, and the panel appears within frames
        // of its closing.
        Assert.False(flow.account.IsOpen);
        flow.shop.Close();
        Rig.Frames();
        Assert.Equal((true, Page.Fail), (flow.account.IsOpen, flow.account.Shown));
    });

    [Fact]
    public void AnOnlineSavesTimeIsSecondsOrMillisecondsOrNothing()
    {
        // The last digit of the day and the clock are left open, so the test holds in any time
        // zone. The same moment in milliseconds must give the same text, and an overflowing number
        // an empty one.
        Assert.Matches(@"^2\d/09/2026 \d\d:\d\d$", AccountPanel.TimeText("1790000000"));
        Assert.Equal(AccountPanel.TimeText("1790000000"), AccountPanel.TimeText("1790000000000"));
        Assert.All([null, "-5", "soon", $"{long.MaxValue}"], text => Assert.Equal("", AccountPanel.TimeText(text)));
    }

    /// <summary>
    /// Without a reported end the curtain is still there after 90 seconds but goes by itself within
    /// the next 0.4. With one it needs more than 0.2 seconds to go.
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
        // The advert waits behind the curtain, which already takes the touches; it starts between
        // 1.4 and 1.6 seconds.
        Assert.Equal((0, "Ad curtain"), (started, UiInput.Hit(Vector2.One)!.layer.root.Name));
        Rig.Seconds(0.2);
        Ads.Curtain(() => started++);
        // A second call while the curtain is up starts its advert at once and adds no second
        // layer.
        Assert.Equal((2, 1), (started, UiLayer.all.Count));
        if (endReported)
            Ads.CurtainOff!();
        Rig.Seconds(seconds);
        Assert.Single(UiLayer.all);
        Rig.Seconds(0.4);
        Assert.Empty(UiLayer.all);
    });
}
