/*
 * Checks the shop: opening it, moving through its tabs and lists, buying with cash or adverts, and
 * what is new, locked or already owned. Most tests call Opened, which starts a level by hand, sets
 * the jobs done and the cash, and opens one tab; others play a job to its end first, to see how
 * the shop fits between two jobs. Cards are found by name, as a kind and an id such as "mat
 * slate", and the tests read their words and button positions and compare them with Economy,
 * Cosmetics and Save. Save.Data, Economy and Ads are static state, so a test sets the values it
 * depends on before the shop opens.
 */
using Xunit.Abstractions;

namespace GameTests;

public class ShopTests(ITestOutputHelper output)
{
    /// <summary>
    /// The level is started first, and the jobs done and the cash are set after it, so that the
    /// shop opens on these numbers. By default 60 jobs are done, which unlocks most things.
    /// </summary>
    static ShopPanel Opened(string tab, int cash, int jobsDone = 60)
    {
        var flow = Shop.ByHand();
        flow.StartLevel(0);
        Save.Data.job = jobsDone;
        Economy.Set(cash);
        flow.shop.Open(tab);
        Screens.Settle();
        return flow.shop;
    }

    /// <summary>
    /// Only names with a space count, which are cards such as "mat slate" but also headings such as
    /// "head screwdish".
    /// </summary>
    static string[] CardsShown() =>
        [.. Screens.Find("Shop", "content")!.Children.Select(card => card.Name).Where(name => name.Contains(' '))];

    static string[] WordsOn(string name) => Screens.Words(Screens.Find("Shop", name));

    [Fact]
    public void AMatIsEarnedBoughtWithTheMouseAndFoundOnTheDeskAtTheNextStart() => Rig.Run(() =>
    {
        Save.Data.job = 4;
        App.RunSteps(Startup.Steps);
        Economy.Set(40);
        Shop.ToTheBench();
        Shop.Win();
        Shop.Until(() => Shop.Flow.newIn.IsOpen);
        Rig.Seconds(1);
        Screens.Click("New in the shop", "btn shop");
        var shop = Shop.Flow.shop;
        Rig.Until(() => shop.IsOpen);
        Screens.Settle();
        Assert.Equal("packs", shop.View);
        Screens.Click(shop.TabCentre("mats")!.Value);
        Screens.Settle();

        // Winning the job has added to the 40, so the sum is read here, just before the purchase.
        // The mat costs 40.
        int earned = Economy.Cash;
        Screens.Click(shop.CardButton("slate")!.Value);
        Assert.Equal(["Slate mat bought!"], WordsOn("tip"));
        Assert.Equal([Hud.CashWords(earned - 40)], WordsOn("cash $"));
        // The mat lies on the desk at once, without another click to put it to use.
        Assert.Contains(MatPrints.Load("slate"), OnDesk());

        // After the restart the steps run again and must load the cash and the mat from the save.
        Rig.Restart();
        Save.Data.job = 0;
        App.RunSteps(Startup.Steps);
        Assert.Equal(earned - 40, Economy.Cash);
        Rig.Frames(3);
        Assert.Contains(MatPrints.Load("slate"), OnDesk());

        // The materials are looked up on each call, because the mat on the desk after the restart
        // is a new one.
        static IEnumerable<Texture?> OnDesk() =>
            LookUtil.MaterialsUnder(Shop.Flow.game.cuttingMat).Select(material => material.GetTexture("_BaseMap"));
    });

    /// <summary>Whatever the length of a frame: a wait that is over within one must not go on waiting in it.</summary>
    [Theory]
    [InlineData(1 / 60f), InlineData(0.1f)]
    public void TheNoteOfWhatIsNewWaitsUntilTheShopIsLeft(float frame) => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 4);
        Shop.Win();
        // The shop must be opened in the gap after the bill has gone and before the note comes up.
        Shop.Until(() => flow.JobEnd.jobWon && !flow.BillUp);
        // The frame length changes only now, so the job itself is played at the usual pace.
        Clock.FixedStep = frame;
        flow.shop.Open(null);
        Rig.Seconds(5);
        Assert.Equal((true, false), (flow.shop.IsOpen, flow.newIn.IsOpen));
        flow.shop.Close();
        Rig.Until(() => flow.newIn.IsOpen, seconds: 1);
        Rig.Seconds(1);

        Screens.Click("New in the shop", "btn shop");
        Rig.Until(() => flow.shop.IsOpen, seconds: 2);
        Rig.Seconds(2);
        // The shop was opened from the note, and the next job must wait until it is closed: the
        // index stays 4 and becomes 5 only afterwards.
        Assert.Equal((true, 4), (flow.shop.IsOpen, flow.JobIndex));
        flow.shop.Close();
        Shop.Until(() => flow.JobIndex == 5);
    });

    [Fact]
    public void AScriptedPlayerGetsPastTheNewsToTheNextJob() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 14);
        Shop.Win();
        var keeper = new ScriptedShopkeeper(flow);
        List<string> moments = [];
        keeper.Reached += moments.Add;
        var playing = Routines.Start(keeper.ToTheBench());
        Rig.Until(() => playing.Done, seconds: 200);
        // The player must end on job 15 without a failure and must have passed the news on the
        // way, or the test would prove nothing about it.
        Assert.Equal((null, 15, true), (keeper.Failure, flow.JobIndex, moments.Contains("news")));
    });

    /// <summary>
    /// SaleKiller does the whole run by itself and returns a number, of which zero is the pass. Its
    /// lines go to this test's output.
    /// </summary>
    [Fact]
    public void BetweenWhicheverWritesOfASaleTheGameIsKilled() => Assert.Equal(0, Kill.SaleKiller.Run(output.WriteLine));

    [Fact]
    public void TheHudOpensItAndADoubleClickNeitherClosesItNorBuysTwice() => Rig.Run(() =>
    {
        var shop = Opened("paints", cash: 5000);
        shop.Close();
        Rig.Seconds(0.4);
        Assert.True(Screens.Find("HUD", "shop dot")!.ActiveInScene);
        // Both the shop button and the cash lead into the shop. The second click lands on the shop
        // that has just opened and must neither close it nor change the tab.
        foreach (var button in new[] { Shop.Flow.album.ShopButtonCentre!.Value, Shop.Flow.album.CashCentre!.Value })
        {
            shop.Close();
            Screens.Click(button);
            Screens.Click(button);
            Assert.Equal((true, "paints"), (shop.IsOpen, shop.View));
        }

        Screens.Settle();
        var buy = shop.CardButton("coral")!.Value;
        Screens.Click(buy);
        Screens.Click(buy);
        // The price is taken once, although the button was clicked twice.
        Assert.Equal(5000 - Cosmetics.PaintOf("coral")!.coins, Economy.Cash);
        Screens.Settle();
        // This point is at the very edge of the stage, beside the shop, where a click closes it.
        Screens.Click(new Vector2(4, 400));
        Assert.False(shop.IsOpen);
    });

    [Fact]
    public void ACardShowsItsStickersAllAtOnce() => Rig.Run(() =>
    {
        var shop = Opened("mats", cash: 0);
        // Starting on another tab lets the test watch the pack cards from their first frame.
        Screens.Click(shop.TabCentre("packs")!.Value);
        List<int> shown = [];
        for (int frame = 0; frame < 30; frame++)
        {
            // For each pack card in each frame this counts the stickers that are not transparent.
            // Cutting off the first five letters, "pack ", leaves the id.
            shown.AddRange(Screens.Find("Shop", "content")!.Children.Where(card => card.Name.StartsWith("pack "))
                .Select(card => StickerArt.PackIds(card.Name[5..]).Count(id => card.Find(id)!.Get<Picture>()!.Colour.A > 0)));
            Rig.Frames();
        }
        // At least one pack must get all ten within the 30 frames, or the next check could pass on
        // zeros alone.
        Assert.Contains(10, shown);
        // Those further down may still wait, or have been painted for another test.
        Assert.DoesNotContain(shown, count => count is > 0 and < 10);
    });

    [Fact]
    public void ADragFromAButtonScrollsCoastsAndNeverBuys() => Rig.Run(() =>
    {
        var shop = Opened("mats", cash: 5000);
        Screens.Drag(shop.CardButton("slate")!.Value, -120);
        float released = shop.ScrollNow;
        Rig.Seconds(3);
        // The list follows the finger for its 120 units, with some room for the frame of the
        // release, and then coasts at least 50 further.
        Assert.InRange(released, 119, 150);
        Assert.True(shop.ScrollNow > released + 50);

        // Buttons that have been scrolled out lie over the tabs, unseen.
        for (int notch = 0; notch < 6; notch++)
        {
            float before = shop.ScrollNow;
            Input.ReportMouseMove(UiKit.World!.ToScreen(shop.ListStageRect!.Value.Centre));
            Input.ReportWheel(-0.5f);
            Rig.Seconds(0.5);
            // Half a notch down moves the list by 45, so a whole one is 90.
            Assert.Equal(before + 45, shop.ScrollNow, 0.1f);
            // A card's button may now lie under this point, but the hit must still find the tab.
            Assert.Equal("face", UiInput.Hit(shop.TabCentre("kits")!.Value)!.rect.Node.Name);
        }
        Assert.Equal(5000, Economy.Cash);
    });

    [Theory]
    [InlineData(false, "Not enough cash", "Orange|$75|NEW", "Sunset|Get it free|NEW", 1)]
    [InlineData(true, "Not enough cash · or watch an ad", "Orange|$75|0/1|NEW", "Rare|Sunset|Watch ad 0/3|NEW", 3)]
    public void AdvertsAreSpokenOfOnlyWithANetwork(bool network, string tip, string priced, string rare, int taps) => Rig.Run(() =>
    {
        (Ads.Offered, Ads.Provider) = (network, (_, done) => done(true));
        // At 74 the player is one coin short of the orange mat.
        var shop = Opened("mats", cash: 74);
        Assert.Equal((priced, rare), (string.Join('|', WordsOn("mat orange")), string.Join('|', WordsOn("mat sunset"))));

        var buy = shop.CardButton("orange")!.Value;
        Screens.Click(buy);
        Rig.Frames(3);
        // A second click three frames later must leave one tip and not add another.
        Screens.Click(buy);
        Assert.Equal([tip], WordsOn("tip"));
        Rig.Seconds(0.5);
        // Half a second later the button must be back in its place, and no cash may be gone.
        Assert.Equal((buy, 74), (shop.CardButton("orange")!.Value, Economy.Cash));

        for (int tap = 0; tap < taps; tap++)
        {
            // Before each tap the mat must still be missing, so it takes exactly the given number:
            // one where it is free, three where each tap is an advert.
            Assert.False(Cosmetics.OwnsMat("sunset"));
            Screens.Click(shop.CardButton("sunset")!.Value);
            Screens.Settle();
        }
        Assert.Equal("sunset", Cosmetics.MatColor);
    });

    [Theory]
    [InlineData(475, 844)]
    [InlineData(1280, 720)]
    public void WhatTheShopSaysCoversNoButtonAndStaysOnTheStage(int width, int height) => Rig.Run(width, height, () =>
    {
        var shop = Opened("mats", cash: 5000);
        foreach (string tab in Look.ShopStates.Tabs)
        {
            Screens.Click(shop.TabCentre(tab)!.Value);
            Screens.Settle();
            shop.Refuse("Not enough cash");
            var (said, list) = (Screens.BoxOf("Shop", "tip"), shop.ListStageRect!.Value);
            // The tip has to fit between the end of the list and the lower edge of the stage, in a
            // tall window as in a wide one.
            Assert.True(said.Y >= list.YMax && said.YMax <= BenchWorld.StageH, $"{tab}: {said} {list}");
        }
    });

    [Fact]
    public void AnAdvertThatIsCutShortOrOutlastsTheShopDoesNoHarm() => Rig.Run(() =>
    {
        // The provider only keeps the callback, so the test decides when the advert ends and how.
        Action<bool>? answer = null;
        (Ads.Offered, Ads.Provider) = (true, (_, done) => answer = done);
        var shop = Opened("mats", cash: 0);
        Screens.Click(shop.CardButton("sunset")!.Value);
        answer!(false);
        Assert.Equal(["The ad didn't finish, so it didn't count"], WordsOn("tip"));
        Screens.Click(shop.CardButton("sunset")!.Value);
        shop.Close();
        // This advert is finished after the shop was closed. It still counts, but it must not open
        // the shop again.
        answer(true);
        Assert.Equal((1, false), (Cosmetics.AdsSeen(Cosmetics.MatOf("sunset")), shop.IsOpen));
    });

    [Fact]
    public void NewThingsComeFirstWhileTheyAreNewAndWhatNobodyCouldEverHaveIsNotOffered() => Rig.Run(() =>
    {
        Cosmetics.MarkNewSeen(["mat:slate", "mat:green"]);
        var shop = Opened("mats", cash: 100, jobsDone: 10);
        string[] order = CardsShown();
        // Blue and orange have not been seen and come first; slate and green were marked as seen
        // and follow them.
        Assert.Equal(["mat blue", "mat orange", "mat slate", "mat green", "mat twotone", "mat purple"], order[..6]);
        // Nothing may open after the last job there is. Cutting off "mat " leaves the id to look
        // up.
        Assert.All(order, card => Assert.InRange(Cosmetics.MatOf(card[4..])!.opens, 0, GameLevels.JobCount));

        Screens.Click(shop.CardButton("orange")!.Value);
        Assert.Equal("orange", Cosmetics.MatColor);
        // The purchase must not move the cards under the player's mouse. Only the next opening
        // sorts them, and then orange falls behind green.
        Assert.Equal(order, CardsShown());
        Assert.Equal(["In use", "Orange", "On the bench"], WordsOn("mat orange"));
        shop.Close();
        shop.Open(null);
        Assert.Equal(["mat blue", "mat slate", "mat green", "mat orange"], CardsShown()[..4]);
    });

    [Fact]
    public void ItOpensWhereItWasLeftAndANewThingsTabShowsTheFirstOne() => Rig.Run(() =>
    {
        var shop = Opened("packs", cash: 0, jobsDone: 20);
        shop.Close();
        Screens.Click(Shop.Flow.album.ShopButtonCentre!.Value);
        Assert.Equal(("packs", 0), (shop.View, shop.ScrollNow));
        Screens.Settle();
        // Everything that opens in the first 20 jobs is marked as seen except the silver lens, so
        // it is the one card the tab has to scroll to.
        Cosmetics.MarkNewSeen(Cosmetics.OpeningIn(0, 20).Select(line => line.item?.Id).OfType<string>().Where(id => id != "prop:lens:silver"));
        Screens.Click(shop.TabCentre("props")!.Value);
        var card = Screens.BoxOf("Shop", "prop lens:silver");
        Assert.True(shop.ScrollNow > 0 && shop.ListStageRect!.Value.YMax >= card.YMax - 1);

        Cosmetics.MarkNewSeen(["prop:lens:silver"]);
        // Now the red dish is the only new thing. The visit to another tab is needed because the
        // list looks for it when its tab is entered.
        Save.Data.newSeen.Remove("prop:screwdish:red");
        Screens.Click(shop.TabCentre("mats")!.Value);
        Screens.Click(shop.TabCentre("props")!.Value);
        // The list stops with the heading of the group 10 units below its top, not with the card
        // itself at the edge.
        Assert.Equal(10, Screens.BoxOf("Shop", "head screwdish").Y - shop.ListStageRect!.Value.Y, 0.5f);
    });

    [Theory]
    [InlineData(false, "Blue glitter|Free|After job 5")]
    [InlineData(true, "Blue glitter|After job 5")]
    public void AGiftThatIsStillLockedSaysThatItIsOne(bool network, string words) => Rig.Run(() =>
    {
        // "Free" is said only where there is no network.
        Ads.Offered = network;
        Opened("paints", cash: 0, jobsDone: 1);
        Assert.Equal(words, string.Join('|', WordsOn("paint glitter_blue")));
    });

    [Fact]
    public void AClickOnALockedPriceSaysWhenItOpens() => Rig.Run(() =>
    {
        var shop = Opened("packs", cash: 5000, jobsDone: 10);
        Screens.Drag(shop.ListStageRect!.Value.Centre, -150);
        // The list must have come to rest, or the padlock would move away under the click.
        Rig.Seconds(3);
        Screens.Click("Shop", "padlock");
        // A locked card has no buy button, so CardButton gives null; the click brings up one tip
        // and costs nothing.
        Assert.Equal((1, 5000, null), (WordsOn("tip").Count(words => words == "After job 15"), Economy.Cash, shop.CardButton("kidmoods")));
    });

    [Theory]
    [InlineData("props", "screwdish:red", "prop screwdish:red")]
    [InlineData("kits", "pastel", "kit pastel")]
    [InlineData("packs", "gadgets", "pack gadgets")]
    public void WhatIsBoughtJoinsTheCollection(string tab, string key, string card) => Rig.Run(() =>
    {
        var shop = Opened(tab, cash: 5000);
        Screens.Click(shop.CardButton(key)!.Value);
        shop.Close();
        shop.OpenCollection();
        // The last piece of the name, split at spaces and colons, tells what is owned from the
        // start: "prop screwdish:red" ends in "red" and counts, while names ending in "base",
        // "original" or "chat" do not. Just one card may remain.
        Assert.Single(CardsShown(), name => !name.StartsWith("head") && name.Split(' ', ':')[^1] is not ("base" or "original" or "chat"));
        Assert.Contains(card, CardsShown());
    });

    [Fact]
    public void EveryColourwayHasItsOwnPictureAndTheRealPropKeepsItsColour() => Rig.Run(200, 360, () =>
    {
        // Before a bench has been built there is nothing to take a picture of, so the answer is
        // null.
        Assert.Null(PropThumbs.Get(Cosmetics.PropSkinOf("screwdriver:red")));
        var bench = BenchScene.Build();
        bench.externalStart = true;
        bench.Boot(Screen.Width, Screen.Height);
        Rig.Frames(3);
        Colour[] Real() => [.. bench.Driver.root.AllUnder<MeshRenderer>(true).Select(part => part.Material!.Colour)];
        var before = Real();

        // The number is the colour channel that must win: 0 is red, 1 is green and 2 is blue.
        foreach (var (key, channel) in new[] { ("screwdriver:red", 0), ("screwdish:green", 1), ("screwdish:blue", 2) })
        {
            var thumb = PropThumbs.Get(Cosmetics.PropSkinOf(key))!;
            // Adds up the colours of all pixels. The index i runs row by row, so the remainder is
            // the column and the quotient is the row.
            var sum = Enumerable.Range(0, thumb.Width * thumb.Height)
                .Aggregate(Vector3.Zero, (all, i) => all + thumb.GetPixel(i % thumb.Width, i / thumb.Width).Rgb);
            // The floor of 500 keeps out a picture that is nearly empty, where a few pixels could
            // decide which channel is largest.
            Assert.True(sum[channel] > 500 && sum[channel] == sum.Largest, $"{key}: {sum}");
            // A second request must return the same texture and not draw another.
            Assert.Same(thumb, PropThumbs.Get(Cosmetics.PropSkinOf(key)));
        }
        // The pictures must not recolour the real prop on the bench.
        Assert.Equal(before, Real());
    });

    [Fact]
    public void EachFinishShadesAPaintInItsOwnWay() => Rig.Run(() =>
    {
        // There is one stroke for each finish in the order of the enum, which lets a finish serve
        // as the index below.
        Texture[] strokes = [.. Enum.GetValues<ShopArt.Finish>().Select(finish => ShopArt.Ball("#e5484d", finish, disc: false))];
        Assert.Equal(strokes.Length, strokes.Select(stroke => Convert.ToBase64String(stroke.Pixels)).Distinct().Count());
        Assert.All(strokes, stroke => Assert.Equal(1, stroke.Sample(new Vector2(0.5f)).A));
        // All strokes are opaque in the middle, but only the glow reaches as far as 0.85 of the
        // height.
        Assert.Equal(strokes[(int)ShopArt.Finish.Glow], Assert.Single(strokes, stroke => stroke.Sample(new Vector2(0.5f, 0.85f)).A > 0));
        // A disc is opaque at that same point even without a finish, so it is the shape that
        // differs here.
        Assert.Equal(1, ShopArt.Ball("#e5484d", ShopArt.Finish.None, disc: true).Sample(new Vector2(0.5f, 0.85f)).A);
    });
}
