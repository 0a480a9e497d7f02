/*
 * Puts the game into one state after another and names each, so that a caller can draw or measure
 * it. Boot comes first and supplies the GameFlow that the other methods work on. Shop, Album,
 * Cards and Account are lazy: the code up to a yield runs when the caller asks for the next name,
 * and the state stands until it asks again. A caller must therefore do its work inside the loop,
 * and run the loop to its end so that the last panel is closed.
 */
using Tarvik.Services;
using Testing;

namespace Look;

/// <summary>The shop, the album and the cat's cards in each of their states. The pictures and the tests of fit share it.</summary>
static class ShopStates
{
    public static readonly string[] Tabs = ["mats", "paints", "props", "kits", "packs"];

    /// <summary>The game on its first job, for a player who has come a good way.</summary>
    public static GameFlow Boot(string language, int jobsDone = 35, int cash = 340)
    {
        Lang.Set(language);
        App.RunSteps(Startup.Steps);
        Rig.Until(() => GameFlow.Instance!.StepReady);
        // Set after the start-up has reached the bench, so that the preview and the cash given
        // here are what remains. The HUD gets its figure separately on the line after Economy.
        Cosmetics.SetPreview(jobsDone);
        Economy.Set(cash);
        GameFlow.Instance!.game.Hud.SetCash(cash);
        return GameFlow.Instance;
    }

    /// <summary>
    /// The order matters because the parts share one game: cash, purchases and photos left by one
    /// are still there for the next.
    /// </summary>
    public static IEnumerable<string> All(GameFlow flow) => Shop(flow).Concat(Album(flow)).Concat(Cards(flow)).Concat(Account(flow));

    public static IEnumerable<string> Shop(GameFlow flow)
    {
        Cosmetics.Grant(Cosmetics.PaintOf("coral")!);
        // Marks these mats as seen, so that they don't count as new when the tabs are opened.
        Cosmetics.MarkNewSeen(["mat:slate", "mat:green", "mat:orange", "mat:twotone", "mat:purple", "mat:mustard", "mat:ocean"]);
        foreach (string tab in Tabs)
        {
            // Offers ads on every tab but "props", so one pass shows cards with and without them.
            Ads.Offered = tab != "props";
            flow.shop.Open(tab);
            Rig.Seconds(0.7);
            yield return "shop-" + tab;
            flow.shop.Close();
        }

        // Without ads the two taps below depend on cash alone: the first is to buy, the second to
        // be refused.
        Ads.Offered = false;
        flow.shop.Open("mats");
        Rig.Seconds(0.5);
        UiInput.Tap(flow.shop.CardButton("gh_red")!.Value);
        Rig.Seconds(0.3);
        yield return "shop-bought";
        flow.shop.CardButton("olive");
        UiInput.Tap(flow.shop.CardButton("tt_pinewood")!.Value);
        Rig.Seconds(0.5);
        yield return "shop-refused";
        flow.shop.Close();
        Cosmetics.SetMatColor("blue");

        flow.newIn.Open(15, Cosmetics.NoteItems(15), null);
        Rig.Seconds(1.2);
        yield return "new-in";
        flow.newIn.Close();
    }

    public static IEnumerable<string> Album(GameFlow flow)
    {
        flow.album.Open();
        Rig.Seconds(0.5);
        yield return "album-empty";
        flow.album.Close();

        foreach (var job in JobInfo.All.Take(5))
        {
            flow.album.Snap(flow.Level, job.job, job.key, job.key, job.name?.Text ?? "");
            flow.album.FinishFly();
            Rig.Frames();
        }
        flow.album.Open();
        Rig.Seconds(0.5);
        yield return "album";
        flow.album.View(0);
        Rig.Seconds(0.5);
        yield return "album-photo";
        flow.album.Close();
    }

    public static IEnumerable<string> Cards(GameFlow flow)
    {
        flow.notice.Open(null);
        Rig.Seconds(2);
        yield return "notice";
        flow.notice.Close();

        // The untouched card looks the same both times, so it is yielded in the first round only:
        // "review", "review-five", "review-low".
        foreach (string answer in new[] { "five", "low" })
        {
            flow.review.Open(null);
            Rig.Seconds(1.5);
            if (answer == "five")
                yield return "review";
            Tap("Shop review", answer);
            yield return "review-" + answer;
            Tap("Shop review", "ok");
        }

        Ads.Curtain!(() => { });
        Rig.Seconds(1);
        yield return "curtain";
        Ads.CurtainOff!();
        Rig.Seconds(0.4);
    }

    public static IEnumerable<string> Account(GameFlow flow)
    {
        GamesServices.Current = new LocalGamesServices("a player");
        PlayerLogin.Start();
        PlayerLogin.SignIn();
        // Reports a conflict between saves, with sample figures for the page that shows it.
        PlayerLogin.Hear(
            PlayerLogin.Note.Conflict, new ConflictInfo { conflict_level = 23, conflict_coin = 1250, conflict_last_played = "1790000000" });
        Rig.Frames();
        // Hub is appended to the enum's own values and so comes up twice under the name
        // "account-Hub". The id below is set after the first page has been yielded, so the last
        // Hub is shown with it.
        foreach (var page in Enum.GetValues<AccountPanel.Page>().Append(AccountPanel.Page.Hub))
        {
            flow.account.Show(page);
            Rig.Seconds(0.5);
            yield return $"account-{page}";
            AccountManager.Instance.Google_id = "a player";
        }
    }

    /// <summary>
    /// The layer must be open and hold a node of that name. The wait lets the answer to the tap
    /// appear before the caller goes on.
    /// </summary>
    public static void Tap(string layerName, string name)
    {
        UiLayer layer = UiLayer.all.Find(layer => layer.root.Name == layerName)!;
        UiInput.Tap(UiInput.Centre(layer, layer.root.FindDeep(name)!.Get<CanvasRect>()!));
        Rig.Seconds(0.6);
    }
}
