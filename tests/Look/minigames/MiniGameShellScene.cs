/*
 * Pictures the frame around a small lamp game in several windows and languages. Open shows the
 * game and taps one lamp; Show takes single pictures, and Story collects a strip of its own about
 * paying to skip. Wallet, advert and skip permission are static members of MiniGames, which Story
 * changes step by step, so the order of its steps decides what each picture shows.
 */
using MiniGameTests;
using Testing;
using Velmora.MiniGames;

namespace Look;

/// <summary>What the session draws around a game: on a phone and a tablet, in Vietnamese, and through a bought skip.</summary>
sealed class MiniGameShellScene : Exhibit
{
    public override string Name => "minigame-shell";

    protected override int StripColumns => 4;

    protected override void Show()
    {
        MiniGames.CashSkipAllowed = () => true;
        Open("en", "Power board", pill: true);
        Shoot();
        Open("vi", "bo mạch nguồn", pill: true);
        Shoot("vi");
        Story();
        Screen.Resize((int)(1125 * Scale), Screen.Height);
        Open("en", "Power board", pill: true);
        Shoot("tablet");
    }

    static MiniGameView Open(string language, string part, bool pill)
    {
        L.Id = language;
        var view = MiniGameView.Show(
            pill ? new LampsWithPill() : new LampsGame(), 14, 14, () => L.T("Mini/Fix_Title", "Fix {[p0]}", part), null);
        Rig.Seconds(0.4);
        // The cast also holds for LampsWithPill, which derives from LampsGame.
        TouchScreen.Tap(view.ScreenPointOfGame(((LampsGame)view.Session.Game).Lamp(1)));
        Rig.Seconds(0.6);
        return view;
    }

    void Story()
    {
        Screen.Resize((int)(390 * Scale), Screen.Height);
        // With an empty wallet the tap on the cash box below cannot be paid for; the 250 set later
        // are there for PayToSkip.
        MiniGames.TestWallet = 0;
        var view = Open("en", "Power board of the left speaker, under the cover", pill: false);
        Action<bool> advertEnds = _ => { };
        // Keeps the answer instead of giving it, so the story itself decides when the advert ends.
        // Until one is asked for, advertEnds does nothing.
        MiniGames.ShowRewardedAd = answer => advertEnds = answer;

        TouchScreen.Tap(view.ScreenPoint(view.Session.CashBox.Centre));
        After(0.1);
        MiniGames.TestWallet = 250;
        var finger = TouchScreen.Press(view.ScreenPoint(view.Session.AdBox.Centre));
        After(2.5);
        finger.Lift();
        After(0.1);
        advertEnds(false);
        view.Session.Flash("This message is too long for one line, so the box grows upwards", true);
        After(0.4);
        view.Session.PayToSkip();
        After(0.12);
        // The length of the demo is not fixed, so the story waits for its end, and below for the
        // closing of the game, before it times the next pictures.
        Rig.Until(() => !view.Session.DemoRuns);
        After(0.3);
        After(1);
        Rig.Until(() => !MiniGames.IsOpen);
        After(0.08);
        SaveStrip("skip");

        void After(double seconds)
        {
            Rig.Seconds(seconds);
            AddToStrip();
        }
    }

    sealed class LampsWithPill : LampsGame
    {
        public override string BoardHint => L.Tr("[CHẠM] để thắp đèn", "[TAP] to light the lamps");

        public override string BoardStatus => "1/4";
    }
}
