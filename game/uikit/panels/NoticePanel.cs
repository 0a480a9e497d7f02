/*
 * Shows a paper note with the cat, a message and one button, and tells the caller when it has
 * gone. Open keeps the callback and presents the note; Teardown hands the callback over, whichever
 * way the note was closed.
 */
namespace Velmora.UIKit;

/// <summary>The cat's note that the shop shows a few adverts.</summary>
public sealed class NoticePanel(Node home) : PaperCard(home, "Shop notice", Order)
{
    public const int Order = 52;

    const float CatTop = 106, SignatureRoom = 128;

    readonly Floaters hearts = new("Panels/heart", [.. new[] { 0xF2777A, 0xF59BB0, 0xEF8A5A, 0xF6B3C2 }.Select(tone => Colour.Hex(tone))])
    {
        Every = new(0.4f, 0.65f),
        Size = new(12, 22),
        Speed = new(28, 44),
        Life = new(1.8f, 2.6f),
        Start = new(0.35f, 0.75f),
        Tilt = (age, sway) => 14 * MathF.Sin(2.4f * age + sway),
    };

    Action? done;

    /// <param name="done">Runs once, when the note has gone; at once when one is open already.</param>
    public void Open(Action? done)
    {
        if (IsOpen)
        {
            done?.Invoke();
            return;
        }
        this.done = done;
        Present();
    }

    public void Close()
    {
        if (IsOpen)
            Teardown();
    }

    public override void Tick(float dt)
    {
        base.Tick(dt);
        // The hearts tick even without a cat, so those in the air finish while no new ones start
        // during opening or leaving.
        hearts.Tick(dt, IsOpen && awayT < 0 && openT > 0.3f ? pic : null);
    }

    protected override float Compose()
    {
        string message = Lang.T("NoticePanel/Shop_Grows_Ads_Help", "We need a few ads to keep the shop open.\nThank you for being here!");
        var measure = Measure(message);
        float catW = MathF.Min(Pw - 60, 265), below = 16 + measure.Height + 10 + SignatureRoom + 106;
        Greeting(Title(18, Lang.T("NoticePanel/A_Note_From_The_Shop", "Meow Memo")), heart: true);
        // The "over" value is how far the note would exceed the layer's height less 70. A cat 265
        // wide is about 200.5 high.
        float y = Cat(CatTop, CatPictures.WithLetter, catW, over: CatTop + catW * 656 / 867 + below - (layer!.H - 70), least: 100);
        y = Message(y + 6, message, measure) + 2;

        string from = Lang.T("NoticePanel/With_Love_The_Shop_Cat", "The shop cat");
        var signature = PanelKit.Line("signature", page, from, 16, PanelKit.Sub, new Rect(30, y, Pw - 60, 22));
        // The paw's place depends on the signature's laid-out width, so the line must exist first.
        PanelKit.Sign("paw", page, UiKit.Load("Panels/paw"), (Pw + signature.Layout.Width) / 2 + 13, y + 11, 15, 15, PanelKit.Sub);
        return CreamButton(y + SignatureRoom, "play", Lang.T("NoticePanel/Keep_Playing", "Keep playing with ads"), Leave) + 62;
    }

    protected override void Teardown()
    {
        // The field is emptied before the call, so a callback that opens the note again keeps its
        // new one.
        base.Teardown();
        (var answer, done) = (done, null);
        answer?.Invoke();
    }
}
