/*
 * Lays the photos out eight to a spread on two facing leaves, and animates the turn to the next or
 * former spread. The prints come from the AlbumPage, which also calls Tick and reads At to
 * remember the place. Keys, wheel and swipe all end in Turn, which refuses a step past either end.
 * Turn lays the new leaves at once and keeps the former pair in old until TickTurn has played the
 * animation; OpenAt changes the spread without one. Both first end a turn that is still running.
 */
using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>The album open at two pages, for a wide window. Its keys, the wheel and a swipe turn the leaves.</summary>
sealed class AlbumSpread
{
    public const int Photos = 2 * PerLeaf;

    const int PerLeaf = 4, Across = 2;
    const float Head = 62, Foot = 78, Side = 30, Apart = 26, TurnSeconds = 0.4f, LeastSwipe = 40;

    readonly UiLayer layer;
    readonly CanvasRect book, leaves;
    readonly AlbumPage album;
    readonly Action<int> view;
    readonly Picture prev, next;
    readonly List<UiInput.Target> taps = [];
    (CanvasRect Left, CanvasRect Right) open;

    /// <summary>The leaves of the spread before, while a turn goes on.</summary>
    (CanvasRect Left, CanvasRect Right)? old;

    float turnT;
    bool forward;
    /// <summary>
    /// The X where a press began; null when no swipe can come of it.
    /// </summary>
    float? pressX;

    /// <summary>Notches since the wheel last rested, and for how long it rests.</summary>
    float wheeled, rested;

    public AlbumSpread(UiLayer layer, CanvasRect book, AlbumPage album, Action<int> view, int at)
    {
        (this.layer, this.book, this.album, this.view) = (layer, book, album, view);
        OpenBook.LayCover(book);
        leaves = Box("leaves", book, 0, 0, book.Size.X, book.Size.Y);
        // The book itself has no tap action. Prints are given Press as well, so a swipe can begin
        // on a photo.
        UiInput.Add(layer, book, null, Press, sub: 1);
        (prev, next) = (Key("prev", -1, 16), Key("next", +1, book.Size.X - 16 - 90));
        // Comes last, as laying the leaves needs their box and sets the pictures of both keys.
        OpenAt(at);
    }

    /// <summary>The index of the spread, from 0.</summary>
    public int At { get; private set; }

    /// <summary>
    /// Rounded up, and 1 for an empty album: 8 photos make 1 spread, 9 make 2.
    /// </summary>
    int Count => Math.Max(1, (album.Photos.Count + Photos - 1) / Photos);

    /// <summary>Without a turn.</summary>
    public void OpenAt(int spread)
    {
        EndTurn();
        // On the constructor's call nothing is open yet.
        if (open.Left != null)
            Remove(open);
        At = Math.Clamp(spread, 0, Count - 1);
        LayLeaves();
    }

    public void Turn(int step)
    {
        if (At + step < 0 || At + step >= Count)
            return;
        GameAudio.Play("whoosh", 0.6f);
        EndTurn();
        (old, At, forward, turnT) = (open, At + step, step > 0, 0);
        // Needs the new At, by which it picks the photos. It also removes the tap targets of the
        // going leaves, so only the new prints answer.
        LayLeaves();
        // The new page lies under the leaf that goes, and its other side comes over the page that stays.
        var (uncovered, coming) = forward ? (open.Right, open.Left) : (open.Left, open.Right);
        uncovered.Node.SiblingIndex = 0;
        coming.Scale = new Vector2(0, 1);
    }

    public void Tick(bool locked)
    {
        // Runs before the lock is looked at, so a turn plays to its end under the viewer.
        TickTurn();
        if (locked)
        {
            // A press from before the lock must not become a swipe after it.
            pressX = null;
            return;
        }
        if (pressX is { } from)
            Swipe(from);
        RollWheel();
    }

    /// <summary>One leaf for each roll or swipe: a touch pad sends that in many small pieces, and a few from a hand that only rests.</summary>
    void RollWheel()
    {
        const float Pause = 0.15f, LeastRoll = 0.5f;
        rested = Input.Wheel == 0 ? rested + Clock.UnscaledDelta : 0;
        // A turn comes only as the sum crosses 0.5. Pieces of 0.2 turn on the third, at 0.6;
        // further ones the same way find the sum already past it and do nothing, until a rest of
        // more than 0.15 seconds clears it.
        float before = rested > Pause ? 0 : wheeled;
        wheeled = before + Input.Wheel;
        if (MathF.Abs(before) < LeastRoll && MathF.Abs(wheeled) >= LeastRoll
            && UiInput.Contains(book, MetaKit.MouseStage()) && !UiInput.Claimed(Input.MousePosition))
            Turn(-MathF.Sign(wheeled));
    }

    void Press(Vector2 point) => pressX = point.X;

    void Swipe(float from)
    {
        if (!MetaKit.PointerStage(out var point))
        {
            pressX = null;
            return;
        }
        float way = point.X - from;
        // The press is kept while the pointer is within 40, so a slow swipe counts too. Once past
        // that it is cleared, and one press turns one leaf.
        if (MathF.Abs(way) <= LeastSwipe)
            return;
        UiInput.LetGo();
        pressX = null;
        Turn(way < 0 ? 1 : -1);
    }

    void TickTurn()
    {
        if (old is not { } going)
            return;
        turnT += Clock.UnscaledDelta;
        float way = Maths.Smooth(Maths.Clamp01(turnT / TurnSeconds));
        var (falls, comes) = forward ? (going.Right, open.Left) : (going.Left, open.Right);
        // The going leaf narrows in the first half and the coming one widens in the second. At
        // 0.25 they are at 0.5 and 0, at 0.75 at 0 and 0.5.
        falls.Scale = new Vector2(MathF.Max(0, 1 - 2 * way), 1);
        comes.Scale = new Vector2(MathF.Max(0, 2 * way - 1), 1);
        if (turnT >= TurnSeconds)
            EndTurn();
    }

    void EndTurn()
    {
        if (old is not { } gone)
            return;
        Remove(gone);
        // A turn cut short would otherwise leave the coming leaf flat or narrowed.
        open.Left.Scale = open.Right.Scale = Vector2.One;
        old = null;
    }

    static void Remove((CanvasRect Left, CanvasRect Right) spread)
    {
        Level.Kill(spread.Left.Node);
        Level.Kill(spread.Right.Node);
    }

    void LayLeaves()
    {
        taps.ForEach(UiInput.Remove);
        taps.Clear();
        // The album keeps one print for each photo and chooses by them which picture to read next,
        // so those of the former leaves must go before new ones are laid.
        album.ForgetPrints();
        open = (OpenBook.Leaf(leaves, book.Size, right: false), OpenBook.Leaf(leaves, book.Size, right: true));
        LayPrints(open.Left, Photos * At);
        LayPrints(open.Right, Photos * At + PerLeaf);
        ShowKey(prev, "prev", At > 0);
        ShowKey(next, "next", At < Count - 1);
    }

    void LayPrints(CanvasRect leaf, int first)
    {
        const int rows = PerLeaf / Across;
        float roomW = (leaf.Size.X - 2 * Side - Apart) / Across, roomH = (leaf.Size.Y - Head - Foot - Apart / 2) / rows;
        // The tighter of width and height decides. A leaf of 540 by 640 has room for 227 by 243.5;
        // that height allows a width of 167.375, so the prints take that and the spare width is
        // shared out as three equal gaps.
        float w = MathF.Min(roomW, AlbumPage.WidthOf(roomH)), h = AlbumPage.HeightOf(w);
        float apart = (leaf.Size.X - Across * w) / (Across + 1);
        for (int place = 0; place < PerLeaf; place++)
        {
            // Declared inside the loop, so each tap keeps its own photo's index.
            int i = first + place;
            float x = apart + place % Across * (w + apart) + w / 2, y = Head + place / Across * (roomH + Apart / 2) + roomH / 2;
            if (i < album.Photos.Count)
                taps.Add(UiInput.Add(layer, Taped(album.Print(i, leaf, x, y, w)), () => view(i), Press, sub: 2));
            else if (album.Photos.Count > 0 && i < GameLevels.JobCount)
                Sign("place", leaf, UiKit.Load("Album/empty"), x, y, 0.6f * w, 0.6f * h, Colour.White.WithAlpha(0.55f));
        }
        // Numbered through the whole album: the right leaf of the second spread starts at index 12
        // and is page 4.
        if (album.Photos.Count > 0)
            Line("number", leaf, $"{first / PerLeaf + 1}", 15, Sub, new Rect(leaf.Size.X / 2 - 30, leaf.Size.Y - 40, 60, 22));

        CanvasRect Taped(CanvasRect print)
        {
            UiKit.Img("tape", print, UiKit.Load("Paper/tape"), w / 2 - 27, -11, 54, 22);
            return print;
        }
    }

    Picture Key(string name, int step, float x)
    {
        var key = UiKit.Img(name, book, null, x, book.Size.Y - 92, 90, 82);
        Sinking.With(key, UiInput.Add(layer, Face(key, 10), () => Turn(step), active: () => key.Node.Active, sub: 3));
        return key;
    }

    /// <summary>A book of one spread has no keys.</summary>
    void ShowKey(Picture key, string name, bool leads)
    {
        // At either end the key stays in place with its "_off" picture, and Turn ignores a tap on
        // it.
        key.Sprite = UiKit.Load($"Album/{name}{(leads ? "" : "_off")}");
        key.Node.Active = Count > 1;
    }
}
