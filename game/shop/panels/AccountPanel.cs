/*
 * Draws the online save's card one page at a time: Shown names the page, Compose builds it from
 * the top down, and Show changes it. Reports from the sign-in reach OnHeard, which stores the page
 * and the conflict's data; an open card shows them at once, a closed one through Tick when Calm
 * agrees. Signing in or out goes through Begin to the Busy page, where Tick moves the dots and
 * waits for the end. In a conflict, a tapped SaveCard leads to Sure, whose Yes calls
 * PlayerLogin.Choose.
 */
using System.Globalization;
using Tarvik.Services;

namespace Velmora.Shop;

/// <summary>
/// The online save: signing in and out, and choosing between two shops. It answers whatever the sign-in reports, and opens by itself for
/// that as soon as the game is calm.
/// </summary>
public sealed class AccountPanel : PaperCard
{
    public enum Page { Hub, Busy, Conflict, Sure, SignOutAsk, Done, Loading, Fail, Out, Kicked }

    public const int Order = 53;

    const float Top = 18;
    const string CatAsk = CatPictures.Sitting, CatSorry = CatPictures.Hugging;

    /// <summary>Nothing else asks for the player's attention.</summary>
    public Func<bool> Calm = () => true;

    /// <summary>
    /// Replaced by each conflict report, by an empty one if the report brings no data, so the
    /// Conflict page has no null to handle. Other reports leave it as it was.
    /// </summary>
    ConflictInfo conflict = new();
    /// <summary>
    /// Made by Busy() whenever that page is composed. Tick may use it only while Shown is Busy.
    /// </summary>
    Label? dots;
    int dotsShown;

    /// <summary>The online shop is the one to be confirmed; it has been chosen, and the answer is awaited.</summary>
    bool sureServer, tookServer;

    /// <summary>
    /// A report has set Shown but the card hasn't presented it yet. Until Show clears this, Shown
    /// can name a page that isn't on the screen.
    /// </summary>
    bool pending;

    public AccountPanel(Node home) : base(home, "Save progress", Order) => PlayerLogin.Heard += OnHeard;

    /// <summary>The page that is shown, or waits to be.</summary>
    public Page Shown { get; private set; }

    static string Platform => PlayerLogin.PlatformName;
    static string SaveTitle => Lang.T("AccountPanel/Title_Save", "Save your progress");
    static string SignOutWords => Lang.T("AccountPanel/Btn_Sign_Out", "Sign out");
    static string No => Lang.T("AccountPanel/No", "No");

    /// <summary>A Unix time in seconds or milliseconds as local time; empty when it is none.</summary>
    public static string TimeText(string? unix)
    {
        // Null, words, zero and negative numbers all end here as an empty text.
        if (!long.TryParse(unix, CultureInfo.InvariantCulture, out long time) || time <= 0)
            return "";
        // Anything above 100 billion is taken for milliseconds: 1,700,000,000,000 becomes
        // 1,700,000,000 seconds, a day in 2023. Read as seconds, the limit itself lies beyond the
        // year 5000, so real dates don't collide with it.
        long seconds = time > 100_000_000_000 ? time / 1000 : time;
        // A number still too large after the division, such as 10^15, gives an empty text;
        // FromUnixTimeSeconds would throw for years past 9999.
        return seconds > 100_000_000_000
            ? ""
            : DateTimeOffset.FromUnixTimeSeconds(seconds).ToLocalTime().ToString("dd/MM/yyyy HH:mm", CultureInfo.InvariantCulture);
    }

    /// <summary>A conflict that still waits is shown now: the sign-in stands still until it is settled.</summary>
    public void Open()
    {
        // The waiting conflict is tested before Busy, so it wins when both hold. Another waiting
        // report is dropped here, because Show overwrites Shown and clears pending.
        if (!IsOpen)
            Show(pending && Shown == Page.Conflict ? Page.Conflict : PlayerLogin.Busy ? Page.Busy : Page.Hub);
    }

    public void Show(Page shown)
    {
        (Shown, pending) = (shown, false);
        // Shown has to be set before this, as Compose picks the page by it.
        Present();
        if (shown is Page.Done or Page.Loading)
            GameAudio.Play("sparkle");
    }

    public override void Tick(float dt)
    {
        // Shown already holds the reported page, so showing it again only presents it and clears
        // pending.
        if (pending && Calm())
            Show(Shown);
        base.Tick(dt);
        if (!IsOpen || Shown != Page.Busy)
            return;
        // Goes 1, 2, 3 and round again, 2.5 steps for each unit of openT: 1.0 gives 2 % 3 + 1 = 3
        // dots, 1.3 gives 3 % 3 + 1 = 1.
        int count = (int)(2.5f * openT) % 3 + 1;
        // The words are set only when the count changes. Busy() resets dotsShown to 0, which the
        // count doesn't reach, so a fresh label gets its words on the first tick.
        if (count != dotsShown)
            TextKit.Words(dots!, RtlText.Fix(Lang.Word("AccountPanel/Signing_In", "Signing in") + new string('.', dotsShown = count)));
        // A sign-in that ends without a report would leave the card on this page; it goes back to
        // the hub instead, once openT has passed 1.
        if (!PlayerLogin.Busy && openT > 1 && awayT < 0)
            Show(Page.Hub);
    }

    public void OnHeard(PlayerLogin.Note note, ConflictInfo? info, string? why)
    {
        // A failed sign-out returns before Shown, conflict and pending are touched, so a report
        // that is still waiting survives it.
        if (note == PlayerLogin.Note.SignOutFailed)
        {
            // The hub is composed anew and asks PlayerLogin.Bound again, so a player who is still
            // bound sees the safe shop with its sign-out button.
            if (IsOpen && Shown == Page.Busy)
                Show(Page.Hub);
            return;
        }
        // tookServer is read here and cleared just below: a sign-in that follows the choice of the
        // online shop shows Loading, any other shows Done. Notes without a case of their own end
        // on Fail.
        Shown = note switch
        {
            PlayerLogin.Note.SignedIn => tookServer ? Page.Loading : Page.Done,
            PlayerLogin.Note.SignedOut => Page.Out,
            PlayerLogin.Note.Kicked => Page.Kicked,
            PlayerLogin.Note.Conflict => Page.Conflict,
            _ => Page.Fail,
        };
        (conflict, tookServer, pending) = (note == PlayerLogin.Note.Conflict ? info ?? new() : conflict, false, true);
        // An open card changes at once, without asking Calm. A closed one keeps pending for Tick.
        if (IsOpen)
            Show(Shown);
    }

    protected override void Tapped(Action action)
    {
        // Drops taps while the card is leaving, before openT reaches 0.3, and while bumpT is
        // between 0 and 0.15, so a tap meant for the page before doesn't hit a button of the new
        // one.
        if (awayT < 0 && openT >= 0.3f && bumpT is < 0 or >= 0.15f)
            action();
    }

    protected override void Leave()
    {
        // These two pages hold an unsettled conflict, so going away without a choice has to end
        // the sign-in. The test of awayT keeps a card that is already leaving from cancelling
        // again.
        if (awayT < 0 && openT >= 0.25f && Shown is Page.Conflict or Page.Sure)
            PlayerLogin.Cancel();
        base.Leave();
    }

    /// <summary>
    /// Each builder returns the lower edge of what it has placed, and 46 is added as the card's
    /// foot. A new page must keep to that, or the card gets the wrong height.
    /// </summary>
    protected override float Compose() => 46 + Shown switch
    {
        Page.Hub => PlayerLogin.Bound ? SafeHub() : Hub(),
        Page.Busy => Busy(),
        Page.Conflict => Conflict(),
        Page.Sure => Sure(),
        Page.SignOutAsk => SignOutAsk(),
        Page.Done => Answer(
            Lang.T("AccountPanel/Title_Done", "All set!"),
            Lang.T("AccountPanel/Msg_Done", "Your progress is saved online\nwith {[p0]}.", Platform), good: true),
        Page.Loading => Answer(
            Lang.T("AccountPanel/Title_Loading", "Welcome back!"),
            Lang.T("AccountPanel/Msg_Loading", "Your shop saved online\nis on its way to this phone."), good: true),
        Page.Out => Answer(
            Lang.T("AccountPanel/Title_Out", "Signed out"), Lang.T("AccountPanel/Msg_Out", "Your progress stays on this phone."),
            good: false),
        Page.Kicked => Answer(
            Lang.T("AccountPanel/Title_Kicked", "Signed in elsewhere"),
            Lang.T("AccountPanel/Msg_Kicked", "This account was opened on another phone.\nYour progress stays on this one."), good: false),
        _ => Fail(),
    };

    float SafeHub()
    {
        float y = Title(Top, Lang.T("AccountPanel/Title_Safe", "Your shop is safe"));
        // A player code below 1 counts as none, and the pill then names only the platform.
        y = Picture(Pill(y, PlayerLogin.Code < 1 ? Platform : $"{Platform} · #{PlayerLogin.Code}"), CatAsk, 190);
        y = Message(y, Lang.T("AccountPanel/Msg_Safe", "Your progress is saved online.\nSign in on a new phone to get it back."));
        return CreamButton(y + 6, "sign out", SignOutWords, () => Show(Page.SignOutAsk));
    }

    float Hub()
    {
        float y = Picture(Greeting(Title(Top, SaveTitle)), CatAsk, 190);
        y = Message(y, Lang.T("AccountPanel/Msg_Save", "Sign in to keep your shop safe\nand bring it to a new phone."));
        y = GreenButton(y + 4, "sign in", Lang.T("AccountPanel/Btn_Sign_In_With", "Sign in with {[p0]}", Platform), SignIn);
        return PlayerLogin.Code < 1 ? y : Small(y + 10, Lang.T("AccountPanel/Player_N", "Player #{[p0]}", PlayerLogin.Code), PanelKit.Sub);
    }

    float Busy()
    {
        float y = Picture(Title(Top, SaveTitle) + 8, CatAsk, 170);
        (dots, dotsShown) = (UiKit.Txt("dots", page, 20, PanelKit.Ink, TextAnchor.MiddleCentre, 0, y + 6, Pw, 34), 0);
        // The label starts at y + 6 and is 34 high, so 30 stay free below it.
        return y + 70;
    }

    float Conflict()
    {
        float y = Title(Top, Lang.T("AccountPanel/Title_Conflict", "Another save found"));
        y = Message(
            y + 4, Lang.T("AccountPanel/Msg_Conflict", "This {[p0]} account already has a shop.\nWhich one do you keep?", Platform));
        // The 48 are two margins of 18 and a gap of 12. With Pw at 300 each box is 126 wide: 18 to
        // 144 and 156 to 282.
        var box = new Rect(18, y + 6, (Pw - 48) / 2, 172);
        // The phone's job is counted from 0 and needs the 1 added; the level from the conflict is
        // passed on as it comes.
        SaveCard(box, online: false, Save.Data.job + 1, Economy.Cash, Lang.T("AccountPanel/Now", "Now"));
        SaveCard(box with { X = box.XMax + 12 }, online: true, conflict.conflict_level, conflict.conflict_coin,
            TimeText(conflict.conflict_last_played));
        return box.YMax + 6;
    }

    float Sure()
    {
        float y = Regret(Lang.T("AccountPanel/Title_Sure", "Are you sure?"), sureServer
            ? Lang.T("AccountPanel/Msg_Take_Online", "This phone's progress will be replaced\nby the shop saved online.")
            : Lang.T("AccountPanel/Msg_Keep_Phone", "The shop saved online will be replaced\nby this phone's progress."));
        y = Small(y, Lang.T("AccountPanel/Cannot_Undo", "This can't be undone!"), Orange);
        // The argument is worked out before Choose runs, so tookServer is already right if the
        // report arrives during the call.
        y = GreenButton(y + 10, "yes", Lang.T("AccountPanel/Yes", "Yes"), () => PlayerLogin.Choose(tookServer = sureServer));
        // Only turns the page back; the sign-in goes on waiting, and the other shop can still be
        // chosen.
        return CreamButton(y + 14, "no", No, () => Show(Page.Conflict));
    }

    float SignOutAsk()
    {
        float y = Regret(
            Lang.T("AccountPanel/Title_Sign_Out", "Sign out?"),
            Lang.T("AccountPanel/Msg_Sign_Out", "Your progress stays on this phone,\nbut it will no longer be saved online."));
        y = GreenButton(y + 6, "sign out", SignOutWords, () => Begin(PlayerLogin.SignOut));
        return CreamButton(y + 14, "no", No, () => Show(Page.Hub));
    }

    float Fail()
    {
        float y = Regret(
            Lang.T("AccountPanel/Title_Fail", "Couldn't sign in"),
            Lang.T("AccountPanel/Msg_Fail", "Please check your connection\nand try again."));
        y = GreenButton(y + 6, "sign in", Lang.T("AccountPanel/Btn_Try_Again", "Try again"), SignIn);
        return CreamButton(y + 14, "close", Lang.T("AccountPanel/Btn_Close", "Close"), Leave);
    }

    float Regret(string title, string message) => Message(Picture(Title(Top, title) + 4, CatSorry, 150), message);

    float Answer(string title, string message, bool good)
    {
        float y = Picture(Title(Top, title) + 6, good ? CatAsk : CatSorry, good ? 180 : 160);
        return GreenButton(Message(y, message) + 6, "ok", Lang.T("ReviewPanel/Ok", "OK"), Leave);
    }

    float Picture(float y, string path, float widest) => Cat(y, path, MathF.Min(Pw - 100, widest));

    float Small(float y, string words, Colour ink)
    {
        PanelKit.Line("small", page, words, 15, ink, new Rect(10, y, Pw - 20, 22));
        return y + 22;
    }

    void SaveCard(Rect box, bool online, int job, int cash, string time)
    {
        // sureServer must be set before Show, because Sure() picks its warning by it.
        var card = Choice(online ? "online" : "phone", box, green: online, () =>
        {
            sureServer = online;
            Show(Page.Sure);
        });
        string heading = online ? Lang.T("AccountPanel/Saved_Online", "Saved online") : Lang.T("AccountPanel/This_Phone", "This phone");
        var ink = ChoiceLine(card, online, heading, 19, 12, 28).Colour;
        UiKit.Rect("rule", card, ink.WithAlpha(0.35f), 16, 46, box.Width - 32, 1.5f);
        // A job below 1, as from a conflict without data, is shown as job 1.
        ChoiceLine(card, online, Lang.T("AccountPanel/Job_N", "Job {[p0]}", Math.Max(1, job)), 24, 56, 34);
        ChoiceLine(card, online, Hud.CashWords(cash), 21, 94, 30);
        ChoiceLine(card, online, time, 14, 132, 24);
    }

    void SignIn() => Begin(PlayerLogin.SignIn);

    void Begin(Action step)
    {
        // The step runs first. If it is over by the time it returns, PlayerLogin isn't busy, and a
        // page already shown by its report isn't covered by Busy.
        step();
        if (PlayerLogin.Busy)
            Show(Page.Busy);
    }
}
