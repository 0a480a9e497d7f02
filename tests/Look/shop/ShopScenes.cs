using Testing;

namespace Look;

/// <summary>
/// The shop, the album and the cat's cards on one sheet, for each window: "panels-phone", "panels-wide".
/// </summary>
sealed class PanelsScene((string Name, int Width, int Height) window) : Exhibit
{
    public PanelsScene() : this(ScreenStates.Windows[0]) { }

    public override string Name => $"panels-{window.Name}";
    public override (int Width, int Height) Size => (window.Width, window.Height);

    public override IEnumerable<Exhibit> Variants => ScreenStates.Windows.Select(shape => new PanelsScene(shape));

    protected override int StripColumns => 7;

    protected override void Show()
    {
        foreach (string _ in ShopStates.All(ShopStates.Boot(Lang.Id)))
            AddToStrip();
    }
}

/// <summary>Each state of the shop, the album and the cat's cards as a picture of its own.</summary>
sealed class PanelsApartScene : Exhibit
{
    protected override void Show()
    {
        var flow = ShopStates.Boot(Lang.Id);
        foreach (string state in ShopStates.Shop(flow).Concat(ShopStates.Album(flow)).Concat(ShopStates.Cards(flow)))
            Shoot(state);
    }
}

/// <summary>Every item on its card, a sheet for each tab; and the locked ones.</summary>
sealed class ShopCardsScene : Exhibit
{
    protected override int StripColumns => 4;

    protected override void Show()
    {
        var flow = ShopStates.Boot("en", jobsDone: 150);
        foreach (string tab in ShopStates.Tabs)
        {
            flow.shop.Open(tab);
            ScrollThrough(flow.shop);
            SaveStrip(tab);
            flow.shop.Close();
        }

        Cosmetics.SetPreview(0);
        foreach (string tab in ShopStates.Tabs.Skip(1))
        {
            flow.shop.Open(tab);
            Rig.Seconds(0.7);
            AddToStrip();
            flow.shop.Close();
        }
        SaveStrip("locked");
    }

    void ScrollThrough(ShopPanel shop)
    {
        Input.ReportMouseMove(Screen.Size / 2);
        while (true)
        {
            Rig.Seconds(0.7);
            AddToStrip();
            if (shop.ScrollNow >= shop.ScrollMax)
                return;
            Input.ReportWheel(-5);
        }
    }
}

/// <summary>What waits for a later job, with its price, in every language.</summary>
sealed class ShopLockedScene : Exhibit
{
    protected override int StripColumns => 8;

    protected override void Show()
    {
        var flow = ShopStates.Boot("en", jobsDone: 1);
        foreach (string language in Lang.Open)
        {
            Lang.Set(language);
            flow.shop.Open("mats");
            Rig.Seconds(0.7);
            AddToStrip();
            flow.shop.Close();
            Rig.Seconds(0.5);
        }
    }
}

/// <summary>What a beginner finds on every tab after each of the first jobs, with the pay of all of them in hand.</summary>
sealed class ShopEarlyScene : Exhibit
{
    protected override int StripColumns => ShopStates.Tabs.Length;

    protected override void Show()
    {
        var flow = ShopStates.Boot("en", jobsDone: 1, cash: 0);
        foreach (var (jobs, cash) in new[] { (1, 15), (2, 32), (3, 46), (4, 62), (5, 80) })
        {
            Cosmetics.SetPreview(jobs);
            Economy.Set(cash);
            foreach (string tab in ShopStates.Tabs)
            {
                flow.shop.Open(tab);
                Rig.Seconds(0.7);
                AddToStrip();
                flow.shop.Close();
            }
        }
    }
}

/// <summary>Every mat on the bench, and with each a screwdriver, a dish and a magnifier, until all have been seen.</summary>
sealed class ShopBenchScene : Exhibit
{
    protected override int StripColumns => 10;

    protected override void Show()
    {
        // The first jobs have no hint button.
        var flow = ShopStates.Boot("en");
        flow.StartLevel(5);
        Rig.Seconds(5);
        foreach (var (i, mat) in Cosmetics.Mats.Index())
        {
            foreach (var skins in Cosmetics.PropSkins.GroupBy(skin => skin.prop))
                Cosmetics.Grant(skins.ElementAt(i % skins.Count()));
            Cosmetics.Grant(mat);
            Rig.Seconds(0.2);
            AddToStrip();
        }
    }
}

/// <summary>Every job won one after the other: the first photo's flight, each photo, and the album with them.</summary>
sealed class AlbumPhotosScene : Exhibit
{
    protected override void Show()
    {
        var flow = ShopStates.Boot("en");
        int[] jobs = [.. Enumerable.Range(0, GameFlow.JobCount).Where(GameLevels.Playable)];
        foreach (int job in jobs)
        {
            flow.StartLevel(job);
            Rig.Until(() => flow.StepReady);
            flow.Level!.Shortcuts.CheatWin();
            Rig.Until(() => flow.extras.DoneShown);
            if (job == 0)
                FilmFlight();
            Rig.Frames(2);
        }
        foreach (int job in jobs)
            AddToStrip(Texture.Decode(File.ReadAllBytes(AlbumStore.PicPath(job + 1)), "photo"));
        SaveStrip("photos");

        flow.album.Open();
        Rig.Seconds(1);
        Shoot();
    }

    void FilmFlight()
    {
        foreach (double seconds in new[] { 0.05, 0.4, 0.65, 0.2, 0.15, 0.45 })
        {
            Rig.Seconds(seconds);
            AddToStrip();
        }
        SaveStrip("flight");
    }
}
