/*
 * Checks the shop's catalogue and the rules for opening, buying, choosing and announcing its
 * items. Items joins the four kinds of item, while sticker packs are checked through calls of
 * their own. Most tests set the job and the cash, act through Cosmetics, and read back what is
 * owned, in use or marked as new. Purchases also involve Till, which keeps a sale open across a
 * restart until Till.Settle or the "open sale" startup step closes it. Changes counts how often
 * Cosmetics.Changed is raised by an action.
 */
namespace GameTests;

public class CosmeticsTests
{
    static IEnumerable<Cosmetics.Item> Items => [.. Cosmetics.Mats, .. Cosmetics.Paints, .. Cosmetics.PropSkins, .. Cosmetics.Kits];

    /// <summary>
    /// A price of 0 coins doesn't make an item free: sunset has one, but opens at job 55 and is
    /// earned with adverts. Free items are those that open at 0.
    /// </summary>
    [Theory]
    [InlineData("mat:blue", 0, 0), InlineData("mat:slate", 5, 40), InlineData("mat:green", 5, 75), InlineData("mat:orange", 10, 75)]
    [InlineData("mat:twotone", 15, 190), InlineData("mat:sunset", 55, 0), InlineData("mat:nightsky", 90, 0)]
    [InlineData("paint:coral", 10, 55), InlineData("paint:teal", 20, 90), InlineData("kit:pastel", 10, 130)]
    [InlineData("prop:screwdish:white", 145, 630), InlineData("prop:screwdriver:titanium", 145, 0)]
    public void AnItemOpensAndCostsAsPlanned(string id, int opens, int coins)
    {
        var item = Items.Single(each => each.Id == id);
        Assert.Equal((opens, coins), (item.opens, item.coins));
    }

    [Fact]
    public void TheCatalogueIsWholeAndSpeaksBothLanguages() => Rig.Run(() =>
    {
        // The counts follow the order in which Items joins the kinds: mats, paints, prop skins,
        // kits. A new catalogue item changes one of them.
        Assert.Equal([30, 23, 37, 6], Items.CountBy(item => item.Kind).Select(kind => kind.Value));
        Assert.All(Items, item => Assert.Equal(item.Free, item.opens == 0));
        Assert.Equal([(0, 0), (4, 30), (55, 230)], ((int[])[0, 1, 5]).Select(i => (Cosmetics.Packs[i].opens, Cosmetics.Packs[i].price)));
        // Every fifth job from 5 to 145 is a mark, the last being where the dearest prop skins
        // above open.
        Assert.Equal(Enumerable.Range(1, 29).Select(i => 5 * i), Cosmetics.Marks());
        Assert.Null(Cosmetics.PackOf("sodas"));
        Assert.Equal((0xD9A520, new Vector4(4, 1, 0, 0)), (Cosmetics.PaintOf("gold")!.Hex24, Cosmetics.PaintOf("gold")!.FxVector));
        // Text that can't be read as a colour gives magenta instead of an exception.
        Assert.Equal(new Colour(1, 0, 1), Cosmetics.Hex("no colour"));

        var (_, saturation, value) = Cosmetics.MatOf("blue")!.Colors[0].ToHsv();
        Assert.Equal((0.552, 0.443), (Math.Round(saturation, 3), Math.Round(value, 3)));
        Assert.All(Items, item => Assert.Equal(item.en, item.Name));
        Lang.Set("vi");
        Assert.All(Items, item => Assert.Equal(item.vi, item.Name));
    });

    /// <summary>The shop opens at the first of them.</summary>
    [Fact]
    public void WhatWasSeenInTheShopIsNoLongerNewInANote() => Rig.Run(() =>
    {
        Save.Data.job = 5;
        Cosmetics.MarkNewSeen([Cosmetics.PackId("gadgets")]);
        // The pack heads the list for job 5, but it has been seen, so the first line that is still
        // new is the second one.
        Assert.Equal("paint glitter_blue", Cosmetics.NoteItems(5).First(static line => line.StillNew).card);
    });

    [Fact]
    public void ANoteListsWhatOpensAndIsNotOwned() => Rig.Run(() =>
    {
        // Notes come at every tenth job counted from 5, so 10 and 20 have none, and neither has a
        // job below 5.
        Assert.Equal([5, 15, 25], Enumerable.Range(-10, 40).Where(Cosmetics.NoteAt));
        // The gadgets pack opens at 4, yet it is listed at 5, since no note comes at 4 itself.
        Assert.Equal(["pack gadgets", "paint glitter_blue", "mat slate", "mat green"], Cosmetics.NoteItems(5).Select(line => line.card));
        Assert.Equal("Sticker Cute Gadgets", Cosmetics.NoteItems(5)[0].name);
        // Coral opens at 10 as well; once owned, it must be missing from what OpeningAt(10) lists.
        Cosmetics.Grant(Cosmetics.PaintOf("coral")!);
        Assert.Equal(
            ["paint glitter_pink", "mat orange", "prop screwdriver:candy", "kit pastel"],
            Cosmetics.OpeningAt(10).Select(line => line.card));

        Save.Data.job = 3;
        // A preview replaces the job count that the shop goes by, while the save keeps job 3. What
        // is seen during it leaves newSeen empty, and a negative number ends it.
        Cosmetics.SetPreview(40);
        Cosmetics.MarkNewSeen(["mat:slate"]);
        Assert.Equal((40, false, 0), (Cosmetics.JobsDone, Cosmetics.IsNew(Cosmetics.MatOf("slate")), Save.Data.newSeen.Count));
        Cosmetics.SetPreview(-2);
        Assert.Equal(3, Cosmetics.JobsDone);
    });

    [Fact]
    public void WhoBeginsAtALaterJobFindsOnlyTheLatestMarkedAsNew() => Rig.Run(() =>
    {
        // Slate opens at 5 and is passed over, while orange opens at 10 itself and stays new. A
        // second call with the same job must not pass over orange too.
        Cosmetics.PassOver(10);
        Save.Data.job = 10;
        Assert.Equal((false, true), (Cosmetics.IsNew(Cosmetics.MatOf("slate")), Cosmetics.IsNew(Cosmetics.MatOf("orange"))));
        Cosmetics.PassOver(10);
        Assert.True(Cosmetics.IsNew(Cosmetics.MatOf("orange")));
    });

    [Fact]
    public void BuyingTakesTheCashOnceAndOutlivesARestart() => Rig.Run(() =>
    {
        Economy.Set(39);
        Assert.False(Cosmetics.BuyMat("slate"));
        Economy.Set(100);
        Assert.Equal(1, Changes(() => Assert.True(Cosmetics.BuyMat("slate"))));
        // Each of these is refused for good: slate was just bought, sunset has no price in coins,
        // chat is owned from the start and sodas is no pack. The cash is therefore 100 - 40 - 30 =
        // 30 in the end.
        Assert.False(Cosmetics.BuyMat("slate") || Cosmetics.BuyMat("sunset") || Cosmetics.BuyPack("chat") || Cosmetics.BuyPack("sodas"));
        Assert.True(Cosmetics.BuyPack("gadgets"));

        Rig.Restart();
        Till.Settle();
        Assert.Equal((30, "slate"), (Economy.Cash, Cosmetics.MatColor));
        Assert.Equal(["chat", "gadgets"], Cosmetics.OwnedPacks());
    });

    [Theory]
    [InlineData(true), InlineData(false)]
    public void ASaleThatWasCutShortEndsWithBothOrNeither(bool paid) => Rig.Run(() =>
    {
        Economy.Set(100);
        // The sale is noted before the cash is taken, so a restart can find it half done. Settling
        // then looks whether the 75 was spent: if so the mat is handed over, otherwise the sale is
        // dropped.
        Till.Open("mat:green");
        if (paid)
            Economy.Spend(75, "shop", "mat:green");

        Rig.Restart();
        App.RunSteps(Startup.Steps.Where(step => step.Name == "open sale").ToArray());
        Assert.Equal((paid ? 25 : 100, paid), (Economy.Cash, Cosmetics.OwnsMat("green")));
        // The sale is closed by now, so a balance that falls afterwards must not pass for its
        // payment.
        Economy.Set(0);
        Till.Settle();
        Assert.Equal(paid, Cosmetics.OwnsMat("green"));
    });

    [Fact]
    public void AdvertsCountUpToAnItemOnceItIsOpen() => Rig.Run(() =>
    {
        (Ads.Offered, Ads.Provider) = (true, (_, done) => done(true));
        var sunset = Cosmetics.MatOf("sunset")!;
        List<(bool, bool, int)> answers = [];
        // The job is set to 55 only after the first pass, so that the first advert is refused. The
        // next three count 1, 2 and then the purchase, which clears the count; the fifth is
        // refused because the mat is owned.
        for (int watch = 0; watch < 5; watch++, Save.Data.job = sunset.opens)
            Cosmetics.WatchAd(sunset, (watched, owned) => answers.Add((watched, owned, Cosmetics.AdsSeen(sunset))));
        Assert.Equal([(false, false, 0), (true, false, 1), (true, false, 2), (true, true, 0), (false, true, 0)], answers);
        Assert.Equal(sunset, Cosmetics.MatNow);
    });

    [Fact]
    public void OnlyWhatIsOwnedCanBeChosen() => Rig.Run(() =>
    {
        (Save.Data.matColor, Save.Data.paints) = ("ink", ["coral", "nothing", "coral"]);
        // Neither call may raise Changed: pastel isn't owned yet, and no other lens has been
        // chosen over the base one.
        Assert.Equal(0, Changes(() => Cosmetics.SetKit("pastel")) + Changes(() => Cosmetics.SetPropSkin("lens:base")));
        Assert.Equal(("blue", "original", "Hud2d/hint_lens"), (Cosmetics.MatColor, Cosmetics.KitNow.key, Cosmetics.LensSprite()));
        Assert.Equal("coral", Assert.Single(Cosmetics.OwnedPaints()).key);

        Cosmetics.Grant(Cosmetics.PropSkinOf("lens:silver")!);
        Cosmetics.Grant(Cosmetics.KitOf("pastel")!);
        // A lens skin stored under the screwdish doesn't fit there, so the original is used.
        Save.Data.propSkin["screwdish"] = "lens:silver";
        Assert.Equal(("pastel", "Hud2d/lens/hint_lens_silver"), (Cosmetics.KitNow.key, Cosmetics.LensSprite()));
        Assert.True(Cosmetics.PropSkinNow("screwdish")!.Original);
        Assert.Equal(1, Changes(() => Cosmetics.SetKit("original")));
        Cosmetics.ResetShop();
        Assert.All(Items, item => Assert.Equal(item.Free, Cosmetics.Owns(item)));
    });

    [Fact]
    public void TheDotReturnsWhenSomethingIsAffordableAgain() => Rig.Run(() =>
    {
        Save.Data.job = 5;
        Economy.Set(40);
        // With 40 in cash, slate at 40 and the pack at 30 are within reach, but green at 75 is
        // not.
        Assert.Equal([("mats", "mat:slate"), ("packs", "pack:gadgets")], Cosmetics.AffordableAll());
        Assert.True(Cosmetics.ShopDot() && Cosmetics.TabDot("mats") && Cosmetics.TabNew("mats") && !Cosmetics.TabNew("kits"));
        Cosmetics.MarkSeen(["mat:slate", "pack:gadgets"]);
        Cosmetics.MarkNewSeen(["mat:slate", "mat:green"]);
        Assert.False(Cosmetics.ShopDot() || Cosmetics.TabNew("mats"));
        Economy.Set(0);
        // Seen marks last only while an item is affordable. After the fall to 0 the same 40 counts
        // as fresh news.
        Assert.False(Cosmetics.ShopDot());
        Economy.Set(40);
        Assert.True(Cosmetics.ShopDot());
    });

    static int Changes(Action act)
    {
        int count = 0;
        void Count() => count++;
        // The event is static, so the handler is taken off again to keep it from counting in later
        // calls.
        Cosmetics.Changed += Count;
        act();
        Cosmetics.Changed -= Count;
        return count;
    }
}
