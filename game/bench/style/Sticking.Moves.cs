namespace Velmora.Bench;

// A sticker that is on the device already: it is dragged elsewhere or off the device, and has two handles, which peel and turn it.
public sealed partial class Sticking
{
    /// <summary>From a sticker's top to its turning handle and back to its peeling one, seen from its middle, in degrees.</summary>
    const float HandleAngle = 48;

    /// <summary>From a sticker's edge to the middles of its handles, in stage units: a small one can still be taken between them.</summary>
    const float HandleGap = 20;

    /// <summary>What one click on the turning handle turns it by, in degrees.</summary>
    const float TurnStep = 30;

    /// <summary>The slider's ends.</summary>
    const float LeastScale = 0.5f, MostScale = 2.5f;

    /// <summary>How far beside a sticker a press is still meant for it, in stage units.</summary>
    const float NearMiss = 18;

    /// <summary>Under the finger; it comes along once that moves.</summary>
    Placed? touched;

    /// <summary>What kept the sticker from growing as far as the slider is pulled.</summary>
    StickerSpot? tooLarge;

    /// <summary>The sticker whose handles show, and whose size the slider has.</summary>
    public Placed? chosen
    {
        get;
        private set
        {
            field = value;
            if (value != null)
                stickerScale = Math.Clamp(value.r / StickerRadius / UsualSize(level.Styling.stylePart!), LeastScale, MostScale);
        }
    }

    public bool StickerTouched => touched != null || drag is { home: not null };

    bool CanMoveStickers =>
        level.Styling.stylePart is { } p && Styling.NeedsStickers(p) && level.Styling.styleTab == Styling.StickerTab
        && level.Styling.InStep && !level.lost;

    /// <summary>True when the finger has landed on a sticker or just beside one. Anywhere else, it puts the handles away.</summary>
    public bool StickerDown(float x, float y)
    {
        if (!CanMoveStickers || StickerDragging || level.Lock.InputLocked)
            return false;
        touched = StickerAt(new Vector2(x, y));
        chosen = touched;
        return touched != null;
    }

    /// <summary>The one at that stage point, else the nearest in sight that it just misses.</summary>
    Placed? StickerAt(Vector2 point)
    {
        if (Under(point) is { } hit)
            return hit;
        var near = placed.Select(sticker => (sticker, gap: GapTo(sticker))).Where(static near => near.gap < NearMiss);
        return near.OrderBy(static near => near.gap).Select(static near => near.sticker).FirstOrDefault(InSight);

        Placed? Under(Vector2 at) => DevicePick(at.X, at.Y) is { } met ? placed.Find(sticker => sticker.decal == met.Node) : null;

        float GapTo(Placed sticker) => Vector2.Distance(world.Project(sticker.decal.Position), point) - RadiusOnStage(sticker);

        bool InSight(Placed sticker) => Under(world.Project(sticker.decal.Position)) == sticker;
    }

    float RadiusOnStage(Placed sticker) => Vector2.Distance(
        world.Project(sticker.decal.Position), world.Project(sticker.decal.Position + world.cam.Node.Right * sticker.r));

    /// <summary>Lifts the touched sticker off its place, and carries it.</summary>
    public void MoveTouched(float x, float y)
    {
        if (touched is { } sticker)
        {
            (touched, chosen) = (null, null);
            Carry(sticker.id, sticker.r / StickerRadius, sticker);
            placed.Remove(sticker);
            sticker.decal.Active = false;
        }
        Dock.ui?.HoldSticker(drag!.id, new Vector2(x, y));
        StickerMove(x, y);
    }

    public void LetGoOfTouched(float x, float y)
    {
        if (touched is { } sticker)
            WiggleSticker(sticker);
        touched = null;
        Dock.ui?.HoldSticker(null, default);
        StickerEnd(x, y);
    }

    public void PeelChosen()
    {
        if (chosen is not { } sticker || !CanMoveStickers)
            return;
        placed.Remove(sticker);
        Forget(sticker);
        _ = Peel(sticker);
    }

    /// <summary>Turns it so that its handle points to the finger.</summary>
    public void TurnChosen(Vector2 finger)
    {
        if (chosen is not { decal: { Alive: true } decal } sticker || !CanMoveStickers)
            return;
        PointTop(decal, Turned(finger - world.Project(decal.Position), -HandleAngle));
        DrapeAnew(sticker);
    }

    /// <param name="step">The handle was only clicked: it turns by a step.</param>
    public void EndTurn(bool step)
    {
        if (chosen is not { decal: { Alive: true } decal } sticker || !CanMoveStickers)
            return;
        GameAudio.Play("tap", 1);
        if (!step)
            return;
        PointTop(decal, Turned(TopOf(decal), TurnStep));
        DrapeAnew(sticker);
    }

    /// <summary>Sets the size of the next sticker, and of the one whose handles show: that grows as far as it has room.</summary>
    public void ScaleStickers(float percent)
    {
        stickerScale = Math.Clamp(percent / 100, LeastScale, MostScale);
        tooLarge = null;
        if (chosen is not { decal: { Alive: true } decal } sticker || !CanMoveStickers || !FacesPlayer(decal))
            return;
        float size = StickerWorldSize(level.Styling.stylePart!), had = sticker.r / StickerRadius;
        placed.Remove(sticker);
        decal.Active = false;
        // What it covers already it may go on covering.
        if (size > had && GroundOf(decal) is { } ground)
        {
            var wanted = SpotOn(ground, size);
            tooLarge = wanted.Ok ? null : wanted;
            var spot = Shrunk(wanted, had);
            size = spot.Ok ? spot.Size : had;
            if (spot.Ok)
                LayOn(decal, spot.Hit, spot.Normal, size, decal.Up);
        }
        decal.Active = true;
        decal.LocalScale = new Vector3(size / decal.Parent!.WorldScale.X);
        sticker = sticker with { r = StickerRadius * size };
        DrapeAnew(sticker);
        placed.Add(chosen = sticker);
    }

    /// <summary>The slider is let go. If it was pulled further than it went, the player hears why.</summary>
    public void EndScaling()
    {
        if (tooLarge is { } refused)
            SayWhyNot(refused, grows: true);
        tooLarge = null;
    }

    RayHit? GroundOf(Node decal)
    {
        float reach = Give * decal.WorldScale.X;
        Rays.All(new Ray(decal.Position + reach * decal.Forward, -decal.Forward), groundHits, 2 * reach);
        return FirstOnDevice(groundHits);
    }

    void DrapeAnew(Placed sticker)
    {
        var (decal, old, fresh) = (sticker.decal, sticker.mesh, level.Own(Drape(sticker.decal)));
        (decal.Get<MeshRenderer>()!.Mesh, decal.Get<MeshCollider>()!.Mesh, sticker.mesh) = (fresh, fresh, fresh);
        level.owned.Remove(old);
        Level.Kill(old);
        level.Memory.NoteChange();
    }

    bool FacesPlayer(Node decal) => Vector3.Dot(decal.Forward, level.ToCamera(decal.Position)) > Facing;

    /// <summary>Keeps the handles at their sticker, and the slider at the size of the one in hand.</summary>
    public void TickStickers()
    {
        if (Dock.ui is not { } ui)
            return;
        if (level.Styling is { InStep: true, stylePart: { } part })
            ui.ShowStickerScale(100 * (drag?.spot is { } spot ? spot.Size / UsualSize(part) : stickerScale));
        bool shows = CanMoveStickers && !StickerDragging && touched == null && chosen is { decal.Alive: true } && FacesPlayer(chosen.decal);
        if (!shows)
        {
            ui.PlaceStickerHandles(null, default);
            return;
        }
        var (decal, middle) = (chosen!.decal, world.Project(chosen.decal.Position));
        float reach = RadiusOnStage(chosen) + HandleGap;
        var top = reach * TopOf(decal).Normalised;
        ui.PlaceStickerHandles(middle + Turned(top, -HandleAngle), middle + Turned(top, HandleAngle));
    }

    /// <summary>Clockwise on the stage, whose y points down.</summary>
    static Vector2 Turned(Vector2 way, float degrees) => Vector2.Transform(way, Matrix3x2.CreateRotation(float.DegreesToRadians(degrees)));

    Vector2 TopOf(Node decal) => world.Project(decal.Position + decal.Up * 0.1f * world.radius) - world.Project(decal.Position);

    /// <summary>Turns a sticker until its top points that way on the stage, however aslant its ground is seen.</summary>
    void PointTop(Node decal, Vector2 way)
    {
        var (eye, normal, toCamera) = (world.cam.Node, decal.Forward, level.ToCamera(decal.Position));
        var top = eye.Right * way.X - eye.Up * way.Y;
        decal.Rotation = StickerQuat(normal, top - toCamera * Vector3.Dot(top, normal) / Vector3.Dot(toCamera, normal));
    }

    /// <summary>It sticks where it was let go; off the device it is gone, and where it can't go it returns to its place.</summary>
    void EndMove(StickerDragState ended, Placed home)
    {
        if (ended.spot is { Ok: true } spot && CanMoveStickers)
        {
            drag = null;
            Kill(ended);
            StickAt(spot.Hit, spot.Normal, home.id, spot.Size, home.decal.Up, home.onWant);
            Discard(home);
            return;
        }
        if (ended.spot == null && CanMoveStickers)
        {
            drag = null;
            Kill(ended);
            Forget(home);
            Discard(home);
            return;
        }
        DropDrag();
        if (ended.spot is { } refused)
            SayWhyNot(refused);
    }

    /// <summary>A sticker that is no longer on the device counts no more.</summary>
    void Forget(Placed sticker)
    {
        chosen = null;
        if (sticker.onWant)
            level.Styling.stylePart!.style.stickerCount = Math.Max(level.Styling.stylePart.style.stickerCount - 1, 0);
        GameAudio.Play("tear", 1);
        level.Memory.NoteChange();
        level.Styling.ShowStylePanel();
    }

    void Discard(Placed sticker)
    {
        level.colliderPart.Remove(sticker.decal.Get<MeshCollider>()!);
        Level.Kill(sticker.decal);
        Level.Kill(sticker.mat);
        Level.Kill(sticker.mesh);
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
        Level.Kill(s.decal);
        Level.Kill(s.mat);
        Level.Kill(s.mesh);
    }
}
