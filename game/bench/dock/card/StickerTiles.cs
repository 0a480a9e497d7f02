/*
 * Lays out the sticker tiles and runs the drag that starts on one. A grab lifts the tile and shows
 * the ghost, a move carries the ghost along, and a release hides it; each step is then reported
 * through the callbacks. Tick animates the scale of one lifted tile, sharing Dragging and
 * sinceChange with the drag. Hold can also show the ghost without a tile, for a sticker held from
 * elsewhere.
 */
namespace Velmora.Bench;

/// <summary>The stickers on the style card, and the picture of the one that is dragged while it is off the device.</summary>
sealed class StickerTiles(BenchUi dock, CanvasRect card)
{
    const int Columns = 5, MostShown = 10;
    const float Size = 52, RowStep = 58, GhostSize = 54, GhostArt = 84, LiftSeconds = 0.12f;

    Picture? ghostSticker;
    CanvasRect? lifted;
    float sinceChange;

    public bool Dragging { get; private set; }

    /// <returns>The y below the last row.</returns>
    public float Build(List<string> ids, float y, Func<StyleCallbacks> callbacks)
    {
        float pitch = MathF.Min(64, (dock.DockW + 12) / Columns);
        StickerArt.PaintAhead(ids.Take(MostShown));
        var rows = ids.Take(MostShown).Index().Chunk(Columns).ToList();
        foreach (var (r, row) in rows.Index())
        {
            // Each row is centred by its own length. With DockW 300 the pitch is 62.4, so five
            // tiles span 52 + 4 * 62.4 = 301.6 and start 0.8 left of the content edge, while two
            // tiles start 92.8 right of it.
            float left = StyleCard.Left + (dock.DockW - Size - pitch * (row.Length - 1)) / 2;
            foreach (var (i, id) in row)
                PutTile(i, id, new Rect(left + pitch * (i % Columns), y + RowStep * r, Size, Size), callbacks);
        }
        // The last row needs no gap of 6 below it: seven stickers make two rows and end at y +
        // 110. Without stickers, Max keeps y as it was.
        return y + MathF.Max(0, rows.Count * RowStep - 6);
    }

    public void Tick(float dt)
    {
        if (lifted == null)
            return;
        sinceChange += dt;
        // A held tile grows to 1.12; after the release, which restarts sinceChange, the same curve
        // runs backwards. The tile is let go only when that is over, since Tick stops once lifted
        // is null.
        var (eased, over) = (StyleKit.Ease(sinceChange / LiftSeconds), !Dragging && sinceChange > LiftSeconds);
        lifted.Scale = new Vector2(over ? 1 : 1 + 0.12f * (Dragging ? eased : 1 - eased));
        lifted = over ? null : lifted;
    }

    void PutTile(int i, string id, Rect area, Func<StyleCallbacks> callbacks)
    {
        var tile = UiKit.PlaceCentre(UiKit.NewRect("sticker " + id, card), area.Centre.X, area.Centre.Y, Size, Size);
        Show(UiKit.Img("art", tile, null, 0, 0, Size, Size), id);
        // Released clears the drag state before it calls StickerEnd, so the callback already finds
        // Dragging false. A finger let go within 26 of the tile's own middle was a click or a drag
        // given up, and gets the hint to drag.
        dock.AddHit(new BenchUi.Hit
        {
            kind = "sticker",
            i = i,
            key = id,
            r = area,
            inCard = true,
            Grabbed = finger =>
            {
                Lift(tile, id, finger);
                callbacks().StickerStart?.Invoke(id, finger.X, finger.Y);
            },
            Dragged = finger =>
            {
                MoveGhost(finger);
                callbacks().StickerMove?.Invoke(finger.X, finger.Y);
            },
            Released = finger =>
            {
                (Dragging, sinceChange, dock.Ghost.Node.Active) = (false, 0, false);
                callbacks().StickerEnd?.Invoke(finger.X, finger.Y);
                if (dock.StickerCentre(id) is { } home && Vector2.Distance(home, finger) < Size / 2)
                    Styling.Refuse(Lang.T("Lesson/DRAG_A_Sticker_Onto_It", "DRAG a sticker onto it"), 2200);
            },
        });
    }

    static void Show(Picture picture, string id)
    {
        (picture.Sprite, picture.KeepAspect) = (StickerArt.Icon(id), true);
        picture.Enabled = picture.Sprite != null;
        UiKit.PictureShadow(picture, Colour.Hex(0x462A10, 0.4f), 0.6f, 1.4f);
    }

    void Lift(CanvasRect tile, string id, Vector2 finger)
    {
        // Tick follows a single tile, so one still shrinking from the drag before is set to full
        // size here, or it would stay enlarged.
        lifted?.Scale = Vector2.One;
        (lifted, sinceChange) = (tile, 0);
        Hold(id, finger);
    }

    /// <summary>Shows a sticker in the air; null for none.</summary>
    public void Hold(string? id, Vector2 finger)
    {
        Dragging = dock.Ghost.Node.Active = id != null;
        if (id == null)
            return;
        // The ghost's picture is made once, at the first hold, and after that just gets another
        // sprite.
        ghostSticker ??= UiKit.Img("sticker", dock.Pen.Piece(dock.Ghost, "ghost", 0, 0), null, 0, 0, GhostArt, GhostArt);
        Show(ghostSticker, id);
        MoveGhost(finger);
    }

    void MoveGhost(Vector2 finger)
    {
        // Centres the ghost on the finger plus the sticker's offset, not on the finger itself.
        var corner = finger + Sticking.StickerOffset - new Vector2(GhostSize / 2);
        UiKit.Place(dock.Ghost, corner.X, corner.Y, GhostSize, GhostSize);
    }
}
