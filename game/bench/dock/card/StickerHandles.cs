/*
 * Keeps two buttons and their hit areas beside a sticker. The constructor registers both hits
 * once, and Place later moves the buttons and rewrites the areas of those same hits, or hides the
 * root when there is no sticker. The callbacks are fetched anew at each event, so a replaced set
 * takes effect without a new registration.
 */
namespace Velmora.Bench;

/// <summary>Two round buttons beside a sticker on the device: one peels it off, the other turns it, dragged round it or clicked.</summary>
sealed class StickerHandles
{
    public const float Size = CardArt.HandleSize;

    /// <summary>A button is taken up to this far from its middle.</summary>
    const float Reach = 25;

    const float ClickSlop = 6;

    readonly CanvasRect root, peel, turn;
    readonly BenchUi.Hit peelHit, turnHit;
    Vector2 downAt;
    bool dragged;

    public StickerHandles(BenchUi dock, CanvasRect root, Func<StyleCallbacks> callbacks)
    {
        this.root = root;
        (peel, turn) = (Button("handle_peel"), Button("handle_turn"));
        peelHit = new BenchUi.Hit { kind = "stickerPeel", onStage = true, Tapped = () => callbacks().StickerPeel?.Invoke() };
        // Released reports true for a click: the finger never went beyond ClickSlop and did not
        // end at the far-off point of a broken-off drag. After a real turn it reports false.
        turnHit = new BenchUi.Hit
        {
            kind = "stickerTurn",
            onStage = true,
            Grabbed = finger => (downAt, dragged) = (finger, false),
            Dragged = finger =>
            {
                // Once set, this stays set until the next grab, so a finger that circles back to
                // its start still counts as a turn.
                dragged |= Vector2.Distance(finger, downAt) > ClickSlop;
                if (dragged)
                    callbacks().StickerTurn?.Invoke(finger);
            },
            Released = finger => callbacks().StickerTurned?.Invoke(!dragged && finger.X > BenchUi.Nowhere),
        };
        dock.AddHit(peelHit);
        dock.AddHit(turnHit);
        root.Node.Active = false;

        CanvasRect Button(string piece)
        {
            var holder = UiKit.NewRect(piece, root);
            dock.Pen.Piece(holder, piece, -Size / 2, -Size / 2);
            return holder;
        }
    }

    public bool Shown => root.Node.Active;

    static Rect AreaRound(Vector2 middle) => new(middle - new Vector2(Reach), new Vector2(2 * Reach));

    public void Place(Vector2? peelAt, Vector2 turnAt)
    {
        root.Node.Active = peelAt != null;
        if (peelAt is not { } at)
            return;
        // A size of zero puts the holder's origin on the wanted point; the art was hung half its
        // size up and left of that.
        UiKit.Place(peel, at.X, at.Y, 0, 0);
        UiKit.Place(turn, turnAt.X, turnAt.Y, 0, 0);
        (peelHit.r, turnHit.r) = (AreaRound(at), AreaRound(turnAt));
    }
}
