namespace Velmora.Bench;

// A sticker that is on the device already: a drag takes it elsewhere or off the device, and a tap peels it.
public sealed partial class Sticking
{
    /// <summary>Under the finger; it comes along once that moves.</summary>
    Placed? touched;

    /// <summary>What the job's memory holds, the undermost first: one that is being moved is still where it was.</summary>
    public IEnumerable<Placed> Kept => (drag is { home: { } home } ? placed.Append(home) : placed).OrderBy(static sticker => sticker.mat.Queue);

    public bool StickerTouched => touched != null || drag is { home: not null };

    bool CanMoveStickers =>
        level.Styling is { InStep: true, styleTab: Styling.StickerTab, stylePart: { } part } && Styling.NeedsStickers(part) && !level.lost;

    /// <summary>The sticker whose picture a finger here touches: of those that lie over each other, the uppermost.</summary>
    public Placed? StickerAt(float x, float y)
    {
        if (!CanMoveStickers || StickerDragging || level.Lock.InputLocked)
            return null;
        var (upper, way) = ((Placed?)null, world.RayAt(x, y).Direction);
        world.PickShared(x, y, out var hits);
        foreach (var hit in hits)
        {
            if (StickerOf(hit) is { } sticker)
                upper = Shows(sticker, hit) && !(upper?.mat.Queue >= sticker.mat.Queue) ? sticker : upper;
            else if (PartOfCollider(hit.Collider) is { inDevice: true })
                break;
        }
        return upper;

        // From behind, what stands out over an edge isn't seen.
        bool Shows(Placed sticker, in RayHit hit) => Vector3.Dot(hit.Normal, way) < 0
            && (StickerArt.DieCut(sticker.id) is not { } picture || picture.Sample(hit.Uv).A > 0.5f);
    }

    public void StickerDown(float x, float y) => touched = StickerAt(x, y);

    /// <summary>Lifts the touched sticker off its place, and carries it.</summary>
    public void MoveTouched(float x, float y)
    {
        if (touched is { } sticker)
        {
            touched = null;
            Carry(sticker.id, sticker.r / StickerRadius, sticker);
            placed.Remove(sticker);
            sticker.decal.Active = false;
        }
        Dock.ui?.HoldSticker(drag!.id, new Vector2(x, y));
        StickerMove(x, y);
    }

    public void LetGoOfTouched(float x, float y)
    {
        if (touched is { } tapped && CanMoveStickers)
        {
            TakeOff(tapped);
            _ = Peel(tapped);
        }
        touched = null;
        Dock.ui?.HoldSticker(null, default);
        StickerEnd(x, y);
    }

    /// <summary>Nobody has let go of it, so it is where it was: on the device, or on the card.</summary>
    public void PutBack()
    {
        if (!StickerTouched && !StickerDragging)
            return;
        touched = null;
        Dock.ui?.HoldSticker(null, default);
        DropDrag();
    }

    /// <param name="to">None is off the device.</param>
    void Move(Placed sticker, RayHit? to)
    {
        if (to is { } hit)
        {
            placed.Remove(sticker);
            // It is no ground for itself.
            sticker.decal.Active = false;
            StickAt(hit, sticker.id, sticker.r / StickerRadius, sticker.onWant);
        }
        else
        {
            TakeOff(sticker);
        }
        Discard(sticker);
    }

    /// <summary>A sticker that is no longer on the device counts no more.</summary>
    void TakeOff(Placed sticker)
    {
        placed.Remove(sticker);
        if (sticker.onWant)
            level.Styling.stylePart!.style.stickerCount = Math.Max(level.Styling.stylePart.style.stickerCount - 1, 0);
        GameAudio.Play("tear", 1);
        level.Memory.NoteChange();
        level.Styling.ShowStylePanel();
    }

    async TweenTask Peel(Placed s)
    {
        var collider = s.decal.Get<MeshCollider>()!;
        level.colliderPart.Remove(collider);
        collider.DestroyNow();
        var (turn, place, size) = (s.decal.LocalRotation, s.decal.LocalPosition, s.decal.LocalScale.X);
        await tw.Run(0.38f, k =>
        {
            s.decal.LocalRotation = turn * Quaternion.CreateFromAxisAngle(Vector3.Right, -1.3f * k);
            s.decal.LocalPosition = place + turn * Vector3.Forward * 0.8f * size * k;
            s.decal.LocalScale = new Vector3(size * (1 - 0.75f * k));
            s.mat.Set(LookIds.BaseColor, Colour.White.WithAlpha(1 - k));
        }, Ease.InOutCubic);
        Discard(s);
    }

    void Discard(Placed sticker)
    {
        if (sticker.decal.Get<MeshCollider>() is { } collider)
            level.colliderPart.Remove(collider);
        Level.Kill(sticker.decal);
        Level.Kill(sticker.mat);
        Level.Kill(sticker.mesh);
    }
}
