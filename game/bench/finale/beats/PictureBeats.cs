/*
 * Puts pictures on a device: animations on its lit screens or on a sheet fixed to a part, and a
 * photo card that slides out and develops. Screen and Face both end in Play, which enters a
 * material and its animation in liveScreens. TickScreens has to run on each frame to move those
 * on, and Dispose releases them and empties the list. Eject keeps out of that list and drives its
 * photo through a tween.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>The beats that show a picture: on a screen, as a face, or on a photo that slides out.</summary>
public sealed class PictureBeats(Level level) : Beats(level)
{
    static readonly Colour Undeveloped = new(0.16f, 0.14f, 0.13f);

    readonly List<(Material material, ScreenAnim anim)> liveScreens = [];

    public void TickScreens(float dt)
    {
        foreach (var (material, anim) in liveScreens)
        {
            anim.Tick(dt);
            // Read after the tick, so the material gets the emission of this frame.
            material.Set(LookIds.EmissionColor, new Vector4(anim.Emission));
        }
    }

    public void SkipBoots() => liveScreens.ForEach(live => live.anim.SkipBoot());

    public void Dispose()
    {
        liveScreens.ForEach(live => live.anim.Dispose());
        // Emptied so that a later tick or a second Dispose does not reach a disposed animation.
        liveScreens.Clear();
    }

    /// <summary>Boots an animation on a part's lit screens. A screen belongs to the first beat that claims it.</summary>
    public void Screen(Beat b, bool skip)
    {
        var (kind, boot, tone) = (b.Text("anim"), b.F("boot", 0.45f), b.F("base", 0.45f));
        // The screen's own item is the fallback, so a beat without an item matches all the lit
        // screens of its part.
        foreach (var lit in Finale.Screens.litScreens.FindAll(lit => lit.Part == b.Text("part") && lit.Item == b.Whole("item", lit.Item)))
        {
            // Add returns false for a material that is already claimed. The set belongs to
            // Finale.Screens, so the claim also holds between beats.
            if (!lit.Material.Alive || !Finale.Screens.claimedScreens.Add(lit.Material))
                continue;
            Play(lit.Material, new ScreenAnim(kind, lit.Picture, boot), tone, skip);
            if (b.Json["planar"] is JObject planar)
                PlanarUv(lit, new Beat(planar));
            if (!skip)
                WorldFx.Halo(lit.Renderer.Bounds.Centre, b.F("halo", 0.5f) * DevR, new Colour(1, 0.98f, 0.9f), 0.45f, 0.5f, 0.3f);
        }
    }

    void Play(Material material, ScreenAnim anim, float tone, bool skip)
    {
        // Entered before the boot is skipped, so a skipped animation still runs on through
        // TickScreens.
        liveScreens.Add((material, anim));
        DeviceScreens.Show(material, anim.tex);
        material.Set(LookIds.BaseColor, Colour.White * tone);
        if (skip)
            anim.SkipBoot();
    }

    /// <summary>Lays the picture flat along two axes of the mesh, whatever coordinates the model has; v runs from its top.</summary>
    void PlanarUv(LitScreen lit, Beat planar)
    {
        if (lit.Renderer.Mesh is not { } mesh)
            return;
        var (u, v) = (Power.Axis(planar.Text("u") ?? "x").axis, Power.Axis(planar.Text("v") ?? "z").axis);
        var (flipU, flipV, box) = (planar.Flag("flipU"), planar.Flag("flipV"), mesh.Bounds);
        // Each position becomes a share of the bounding box: with x from -2 to 2, a vertex at 1
        // gets 0.75, or 0.25 when flipped. The lower bound on the size avoids a division by zero
        // on the thin side of a flat mesh.
        var shares = mesh.Positions.ToArray().Select(at => (at - box.Min) / Vector3.Max(box.Size, new Vector3(1e-5f)));
        // The new coordinates go on a copy, so other users of the same mesh keep theirs.
        var copy = Finale.Made(mesh.Copy());
        copy.Name = mesh.Name + " (screen uv)";
        copy.SetUvs(0, shares.Select(at => new Vector2(Flip(Vector3.Dot(at, u), flipU), Flip(Vector3.Dot(at, v), flipV))).ToArray());
        lit.Renderer.Mesh = copy;
        lit.Material.Set(DeviceScreens.DirtUvId, 0);
        // The shares already span 0 to 1, so any tiling left on the material would crop or repeat
        // the picture.
        lit.Material.SetTiling(LookIds.BaseMap, Vector2.One, Vector2.Zero);

        static float Flip(float share, bool flipped) => flipped ? 1 - share : share;
    }

    /// <summary>An animated face on a part that has no screen.</summary>
    public void Face(Beat b, bool skip)
    {
        if (PartOf(b) is not { } part)
            return;
        // The sheet's normal points back, so looking along the negated direction makes the picture
        // face the given way.
        var turn = Maths.LookRotation(-b.V3("face", Vector3.Down), b.V3("up", Vector3.Back));
        var (at, size, boot, tone) = (b.V3("pos"), new Vector3(b.F("w", 4), b.F("h", 3), 1), b.F("boot", 0.35f), b.F("base", 0.5f));
        var material = PictureMat();
        var face = Piece("finale face", part.obj, Sheet("finale face", Vector3.Back, new(-0.5f, 0.5f, 0)), material);
        (face.LocalPosition, face.LocalRotation, face.LocalScale) = (at, turn, size);
        Play(material, new ScreenAnim(b.Text("anim") ?? "face", null, boot), tone, skip);
    }

    /// <summary>A card slides out of a part, and its picture develops.</summary>
    public void Eject(Beat b, bool skip)
    {
        if (PartOf(b) is not { } part)
            return;
        var (start, way) = (b.V3("pos"), b.V3("out", Vector3.Back).Normalised);
        // Pose divides by dur, hence the lower bound.
        var (w, h, dist, dur) = (b.F("w", 2.4f), b.F("h", 2.9f), b.F("dist", 2.4f), MathF.Max(b.F("dur", 0.9f), 0.001f));
        var card = new Node("finale card", part.obj) { Layer = part.obj.Layer, LocalPosition = start };
        card.LocalRotation = Maths.LookRotation(b.V3("face", Vector3.Down), way);
        Piece("finale paper", card, Primitives.Cube, Finale.GlowMat(b.Col("color", "#fbf6ea"))).LocalScale = new Vector3(w, h, 0.06f);

        var photo = PictureMat();
        DeviceScreens.Show(photo, Finale.Made(PhotoTexture(b.Text("picture"))));
        // The paper is 0.06 thick, so 0.031 puts the picture just clear of its face. With w 2.4
        // and h 2.9 it sits 0.25 off centre: the margin is 0.19 at the sides and the leading edge,
        // and 0.69 at the trailing edge.
        var picture = Piece("finale picture", card, Sheet("finale picture", Vector3.Forward, new(0.5f, -0.5f, 0)), photo);
        (picture.LocalPosition, picture.LocalScale) = (new Vector3(0, (h - w) / 2, 0.031f), new Vector3(0.84f * w, 0.84f * w, 1));

        // Sets the first pose before the tween starts, or the finished one on a skip, which needs
        // no tween.
        Pose(skip ? 1 : 0);
        if (skip)
            return;
        Timeline.FinSfx("hum", 1, 2.2f);
        // Linear, because Pose does its own easing. The 2 extra seconds let the picture develop
        // after the card has stopped.
        Tween(dur + 2, Pose, Ease.Linear);

        void Pose(float share)
        {
            float t = (dur + 2) * share;
            // Developing starts a quarter into the slide and takes 1.2 s: with dur 0.9, from 0.23
            // s to 1.43 s.
            var (k, developed) = (Maths.Clamp01(t / dur), Maths.Clamp01((t - 0.25f * dur) / 1.2f));
            // The card comes in two pushes that meet at 55% of the way, and the second runs
            // slightly too far before it settles.
            card.LocalPosition = start + way * dist * (k < 0.5f ? 0.55f * Ease.OutCubic(2 * k) : 0.55f + 0.45f * Ease.OutBack(2 * k - 1));
            photo.Set(LookIds.BaseColor, Colour.Lerp(Undeveloped, Colour.White, developed));
            photo.Set(LookIds.EmissionColor, new Vector4(0.35f * developed));
        }
    }

    Material PictureMat()
    {
        var material = Finale.GlowMat(Colour.White);
        material.Set(LookIds.Comic, 0);
        material.Set(LookIds.Cull, 0);
        return material;
    }

    /// <summary>A square of side 1 whose picture begins at the given corner.</summary>
    Mesh Sheet(string name, Vector3 normal, Vector3 first)
    {
        var mesh = Finale.Made(new Mesh(name));
        // The other corners are mirrored from the first, so the choice of first decides which way
        // round the picture reads and which way the triangles wind.
        mesh.SetPositions([first, first with { X = -first.X }, -first, first with { Y = -first.Y }]);
        mesh.SetNormals([normal, normal, normal, normal]);
        mesh.SetUvs(0, [Vector2.Zero, Vector2.UnitX, Vector2.One, Vector2.UnitY]);
        mesh.SetIndices([0, 1, 2, 0, 2, 3]);
        return mesh;
    }

    /// <summary>Hills at sunset; of the kind "heart", with one over them.</summary>
    public static Texture PhotoTexture(string? kind)
    {
        const int Side = 64;
        var photo = new Texture(Side, Side, mips: true) { Name = "finale photo", Wrap = TextureWrap.Clamp };
        for (int i = 0; i < Side * Side; i++)
            photo.SetPixel(i % Side, i / Side, At((float)(i % Side) / Side, (float)(i / Side) / Side));
        return photo;

        // Painted from front to back, and the first match wins: heart, near hill, far hill, sun,
        // then a sky that changes with height. Without a heart, y = 0.1 is near hill at any x, as
        // that hill does not dip below 0.15.
        Colour At(float x, float y) =>
            kind == "heart" && PixelScreen.InHeart(2.4f * (x - 0.5f), 2.4f * (y - 0.5f) + 0.2f) ? new(1, 0.42f, 0.5f)
            : y < 0.22f + 0.07f * MathF.Sin(8 * x + 2.2f) ? new(0.38f, 0.5f, 0.42f)
            : y < 0.36f + 0.1f * MathF.Sin(5.5f * x + 0.6f) ? new(0.55f, 0.45f, 0.62f)
            : new Vector2(x - 0.62f, y - 0.5f).Length() < 0.13f ? new(1, 0.95f, 0.75f)
            : Colour.Lerp(new(1, 0.83f, 0.6f), new(0.98f, 0.62f, 0.55f), y);
    }
}
