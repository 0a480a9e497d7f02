/*
 * Lets a developer try the mediation by hand. The buttons call straight into a DemoTestMediation
 * on the same node, and what that prints comes back through Tell, which keeps the latest lines and
 * shows them under the buttons.
 */
using Tarvik.Ads;

namespace Velmora.Player;

/// <summary>A developer's screen over the game, with a button for each kind of advert.</summary>
sealed class MediationBoard : AdSheet
{
    const int LinesKept = 5;
    const float RowStep = 62;

    readonly List<string> told = [];
    DemoTestMediation demo = null!;
    Label page = null!;

    /// <summary>The break before an interstitial must be seen over it.</summary>
    protected override int LayerOrder => ComponentHost.PopupOrder - 50;

    /// <summary>"-adverts" opens it.</summary>
    public static void AtStart()
    {
        if (Switches.Has("-adverts"))
            new Node(nameof(MediationBoard)).Add<MediationBoard>();
    }

    protected override void OnCreated()
    {
        // Must come before the base call, which builds the card: Compose takes its button actions
        // from demo.
        demo = Node.Add(new DemoTestMediation { Printed = Tell });
        base.OnCreated();
    }

    protected override float Compose()
    {
        PanelKit.CloseButton(Layer, Card, Width - 48, -20, Node.Destroy);
        PanelKit.Heavy(Words("title", "Mediation", 26, PanelKit.Ink, 24, 34));
        (string Words, Action Click)[] rows =
        [
            ("Show banner", demo.ButtonShowBanner), ("Hide banner", demo.ButtonHideBanner),
            ("Show interstitial", demo.ButtonShowInterstitial), ("Show rewarded", demo.ButtonShowRewarded),
        ];
        float y = 74;
        foreach (var (words, click) in rows)
        {
            Button(words, words, ButtonTones.Choose, 28, y, Width - 56, click);
            y += RowStep;
        }
        // A rebuild makes a new label, so it is filled from the lines kept in told.
        page = Words("told", string.Join('\n', told), 13, Paper.BodyInk, y + 6, 18);
        // Leaves room for five lines even while there are fewer: 322 + 6 + 90 + 24 = 442.
        return y + 6 + LinesKept * 18 + 24;
    }

    void Tell(string line)
    {
        told.Add(line);
        // A sixth line pushes out the first; up to five, nothing is removed.
        told.RemoveRange(0, Math.Max(0, told.Count - LinesKept));
        TextKit.Words(page, string.Join('\n', told));
    }
}
