/*
 * Opens each full-screen page of the local network as an AdSheet on a new node, and keeps one
 * banner strip for reuse. Install does nothing where there is no current network.
 */
using Tarvik.Ads;
using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Player;

/// <summary>Shows the local network's adverts in the game's own window.</summary>
public sealed class AdStage : IAdStage
{
    BannerStrip? banner;
    TestAdvert? advert;

    public static void Install() => LocalAdNetwork.Current?.Stage = new AdStage();

    public void Show(LocalAdvert advert, double watchSeconds, Action clicked, Action<bool> closed)
    {
        Puzzles.Paused = true;
        Open(this.advert = new TestAdvert { Advert = advert, WatchSeconds = watchSeconds, Clicked = clicked, Closed = Over });

        void Over(bool watched)
        {
            // The mini-games run again before the network hears the result.
            Puzzles.Paused = false;
            closed(watched);
        }
    }

    /// <summary>
    /// Goes through the advert's own Close, so the network still gets its answer.
    /// </summary>
    public void TakeDown() => advert.IfAlive()?.Close();

    public void ShowBanner(LocalAdvert? advert, float height)
    {
        // The strip is made for the first banner; hiding before that makes none.
        if (advert != null)
            (banner ??= new BannerStrip()).Show(advert, height);
        else
            banner?.Hide();
    }

    public void AskConsent(Action<bool> answered) => Open(new ConsentSheet { Answered = answered });

    public void ShowPage(string title, IReadOnlyList<string> lines, Action closed) =>
        Open(new DeveloperPage { Title = title, Lines = lines, Closed = closed });

    static void Open(AdSheet sheet) => new Node(sheet.GetType().Name).Add(sheet);
}
