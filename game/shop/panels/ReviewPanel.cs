/*
 * Asks for a rating on a card that turns from a question to thanks or regret. Open stores the
 * caller's callback and presents the card; a tapped answer goes to Pick, which records the vote,
 * presents the card again and tells StoreReview. Compose chooses words, picture and buttons by the
 * vote alone. The callback waits until Teardown, which hands it the vote, or NoVote if the card
 * went unanswered.
 */
namespace Velmora.Shop;

/// <summary>The request for a rating: a glum answer, which is only noted, and a happy one, which leads to the store.</summary>
public sealed class ReviewPanel(BenchGame game) : PaperCard(game.Node, "Shop review", Order)
{
    public const int Order = 52, NoVote = -1, LowIndex = 3, FiveIndex = 4;

    const float CatTop = 102, CardH = 118;

    readonly Floaters sparks = new("Panels/star", [Gold, PaleGold])
    {
        Every = new(0.35f, 0.6f),
        Size = new(9, 17),
        Speed = new(26, 40),
        Life = new(1.4f, 2.2f),
        Start = new(0.3f, 0.7f),
        Tilt = (age, sway) => 90 * age + 57 * sway,
    };

    Action<int>? done;
    int vote = NoVote;

    /// <param name="done">Hears the vote once, when the card has gone; at once none, when one is open already.</param>
    public void Open(Action<int>? done)
    {
        if (IsOpen)
        {
            done?.Invoke(NoVote);
            return;
        }
        (this.done, vote) = (done, NoVote);
        Present();
    }

    public override void Tick(float dt)
    {
        base.Tick(dt);
        // The floaters get the picture only while the card stands open, and null before and during
        // its leaving.
        sparks.Tick(dt, IsOpen && awayT < 0 && openT > 0.3f ? pic : null);
    }

    protected override float Compose()
    {
        string ask = Lang.T("ReviewPanel/Ask_Message", "Give the shop a few stars!");
        string thanks = Lang.T("ReviewPanel/Thanks_Message", "Your stars help\nour little shop grow!");
        string sorry = Lang.T("ReviewPanel/Sorry_Message", "We will make the shop better\nin the next version.");
        var (title, message) = vote switch
        {
            FiveIndex => (Lang.T("ReviewPanel/Thanks_Title", "Thank you!"), thanks),
            LowIndex => (Lang.T("ReviewPanel/Sorry_Title", "Sorry!"), sorry),
            _ => (Lang.T("ReviewPanel/Ask_Title", "How do you like the shop?"), ask),
        };

        // One measure for all three, so that the card keeps its size when the page turns.
        var measure = Measure(ask, thanks, sorry);
        // Everything under the picture: a gap of 10, the message, 10 + 8 more, the answers and the
        // foot of 46.
        float catW = MathF.Min(Pw - 90, 230), below = 10 + measure.Height + 18 + CardH + 46;
        Greeting(Title(18, title));
        string cat = vote == LowIndex ? CatPictures.Hugging : CatPictures.Sitting;
        // The value for over is how far the card would pass the stage's height less 70. With catW
        // 230, below 232 and a stage of 600 it is 102 + 207.7 + 232 - 530 = 11.7.
        float y = Cat(CatTop, cat, catW, over: CatTop + catW * 0.903f + below - (layer!.H - 70), least: 90);
        y = Message(y, message, measure) + 10;

        if (vote == NoVote)
        {
            // Margins of 20 and a gap of 14 make the 54. With Pw at 300 the answers lie at 20 to
            // 143 and 157 to 280.
            float width = (Pw - 54) / 2;
            Answer(LowIndex, new Rect(20, y, width, CardH));
            Answer(FiveIndex, new Rect(34 + width, y, width, CardH));
        }
        else
        {
            GreenButton(y + 32, "ok", Lang.T("ReviewPanel/Ok", "OK"), Leave, MathF.Min(Pw - 52, 260), css: 24);
        }
        // Counts the answers' height even when only the OK button is there, so both pages end
        // alike.
        return y + CardH + 46;
    }

    protected override void Teardown()
    {
        base.Teardown();
        (var answer, done) = (done, null);
        // done is cleared before the call, so the callback may open the card again without losing
        // its new callback, and a second teardown reports nothing.
        answer?.Invoke(vote);
    }

    void Answer(int index, Rect box)
    {
        bool five = index == FiveIndex;
        var card = Choice(five ? "five" : "low", box, green: five, () => Pick(index));
        PanelKit.Sign("face", card, UiKit.Load(five ? "Panels/face_happy" : "Panels/face_glum"), box.Width / 2, 39, 50, 50);
        var label = ChoiceLine(card, five, five ? "5" : "1 - 4", 24, 72, 36);
        // Moves the caption left to make room for the star on its right.
        label.Rect.Position -= new Vector2(16, 0);
        var star =
            PanelKit.Sign("star", card, UiKit.Load("Panels/big_star"), (box.Width + label.Layout.Width) / 2 + 3, 90, 26, 26, Gold);
        UiKit.PictureShadow(star, Colour.Hex(0xB9781A), 0, 2);
    }

    void Pick(int index)
    {
        // Only the first answer of a showing counts, and none before openT reaches 0.45 or while
        // the card leaves.
        if (vote != NoVote || awayT >= 0 || openT < 0.45f)
            return;
        vote = index;
        // The vote must be set by now, as Compose reads it.
        Present();
        // The OK button now lies where the answers were.
        UiInput.Settle(layer!);
        if (index != FiveIndex)
        {
            StoreReview.Low();
            return;
        }
        StoreReview.Five(game);
        GameAudio.Play("sparkle");
        for (int i = 0; i < 6; i++)
            sparks.Spawn(pic!);
    }
}
