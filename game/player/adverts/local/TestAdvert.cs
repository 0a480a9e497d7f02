/*
 * Shows a made-up shop's advert and times how long it has been up. The shop and the starting time
 * are fields, so a rebuild of the card changes neither. OnTick refreshes the countdown, and Close,
 * by button, by AdStage or by the automatic player, reports whether the time was served.
 */
using Tarvik.Ads;
using Tarvik.Devkit;

namespace Velmora.Player;

/// <summary>A full-screen advert for one of the street's other shops.</summary>
sealed class TestAdvert : AdSheet
{
    const float Well = 250;

    /// <summary>An automatic player watches to the end, and so long beyond it.</summary>
    const double PatienceOfAPlayer = 0.5;

    static readonly (string Sign, string Name, string Line)[] Shops =
    [
        ("brush", "Bristle & Sons", "Soft brushes for every corner."),
        ("palette", "The Paint Pot", "Thirty colours, mixed while you wait."),
        ("sun", "Café Morning", "Toast, tea and a seat in the window."),
        ("globe", "Far & Near Travel", "A weekend away, and back by Monday."),
        ("radio", "Dial Street Radio", "Old songs, good company."),
        ("screwdriver", "Turn & Tighten", "Screwdrivers that fit your hand."),
    ];

    static int next;

    public required LocalAdvert Advert { get; init; }
    public required double WatchSeconds { get; init; }
    public required Action Clicked { get; init; }
    public required Action<bool> Closed { get; init; }

    /// <summary>
    /// Takes the shops in turn; the seventh advert shows the first shop again.
    /// </summary>
    readonly (string Sign, string Name, string Line) shop = Shops[next++ % Shops.Length];
    readonly double since = Clock.Real;
    Label countdown = null!;

    static TestAdvert() => App.Stopped += () => next = 0;

    /// <summary>
    /// Falls below zero after the end, which is how OnTick measures the extra wait.
    /// </summary>
    double Left => WatchSeconds - (Clock.Real - since);

    protected override float Compose()
    {
        PanelKit.CloseButton(Layer, Card, Width - 48, -20, Close);
        countdown = Words("countdown", "", 16, PanelKit.Sub, 24, 22);
        float well = MathF.Min(Well, Width - 60);
        UiKit.Place(Paper.Well.Put("well", Card, 0, 0, well, well), (Width - well) / 2, 62, well, well);
        PanelKit.Sign("sign", Card, Signs.Picture(shop.Sign, well, well), Width / 2, 62 + well / 2, well * 0.8f, well * 0.8f);
        float y = 62 + well + 20;
        PanelKit.Heavy(Words("name", shop.Name, 26, PanelKit.Ink, y, 34));
        Words("line", shop.Line, 17, Paper.BodyInk, y + 38, 24);
        // A press only reports the click; the advert stays open.
        Button("visit", "Have a look", ButtonTones.Choose, (Width - 200) / 2, y + 84, 200, Clicked);
        Words("facts", $"{Kind(Advert.Format)} test advert · ${Advert.Cpm:0.00}\n{Advert.Unit}", 12, PanelKit.Sub, y + 146, 17);
        ShowTime();
        return y + 198;
    }

    protected override void OnTick()
    {
        // Comes first because it may rebuild the card, and ShowTime must then write to the new
        // countdown label.
        base.OnTick();
        ShowTime();
        if (Left < -PatienceOfAPlayer && WhoPlays.Program)
            Close();
    }

    static string Kind(AdType format) => format switch
    {
        AdType.Reward => "Rewarded",
        AdType.AppOpen => "App-open",
        AdType.Native => "Native",
        _ => "Interstitial",
    };

    void ShowTime()
    {
        // Rounds up, so 0.2 s left still reads 1, and the reward is called ready only when Close
        // would report true.
        int left = (int)Math.Ceiling(Left);
        string words = Advert.Format != AdType.Reward ? "Advert" : left > 0 ? $"Your reward comes in {left}" : "Your reward is ready";
        // This runs every tick, so the label is touched only when its words change.
        if (countdown.Text != words)
            countdown.Text = words;
    }

    public void Close()
    {
        Node.Destroy();
        // Closing early, with Left still above zero, answers false, whatever the format.
        Closed(Left <= 0);
    }
}
