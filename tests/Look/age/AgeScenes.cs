/*
 * Shows how parts age, break, are renewed and refinished, in scenes that share one pattern:
 * Sample.SetUpDesk once, then a Sample is built, dressed, changed and added to the strip. Wear
 * goes into the record before Dress, which applies it; damage, reveal, coat and paint go onto the
 * dressed part afterwards. Scenes with several samples destroy the stands of one step before they
 * build those of the next, so that old parts stay out of the picture.
 */
using Testing;

namespace Look;

/// <summary>"wear-kinds": for each kind of wear a part that suits it, new, with a little and with much of it.</summary>
sealed class WearKindsScene : Exhibit
{
    static readonly Quaternion FaceUp = Maths.Euler(0, 0, 180), Tipped = Maths.Euler(-50, 20, 0);

    static readonly (WearKind Kind, string Key, string Part, Quaternion Turn, string? On)[] Samples =
    [
        (WearKind.Rust, "toaster2", "top", Maths.Euler(0, 20, 0), null),
        (WearKind.Chipped, "bellclock", "cover", Quaternion.Identity, "paint"),
        (WearKind.Faded, "toaster2", "shell", Tipped, null),
        (WearKind.Yellowed, "brickgame", "front", FaceUp, null),
        (WearKind.Scratched, "brickgame", "back", Quaternion.Identity, null),
        (WearKind.Cracked, "yellowphone", "shell", Quaternion.Identity, null),
        (WearKind.Burnt, "brickgame", "front", FaceUp, null),
        (WearKind.Water, "toaster2", "shell", Tipped, null),
        (WearKind.Verdigris, "yellowphone", "bells", Quaternion.Identity, null),
        (WearKind.Grime, "bellclock", "cover", Quaternion.Identity, null),
        (WearKind.Dust, "brickgame", "back", Quaternion.Identity, null),
    ];

    public override (int Width, int Height) Size => (320, 300);

    protected override void Show()
    {
        Sample.SetUpDesk();
        foreach (var (kind, key, part, turn, on) in Samples)
        {
            foreach (float amount in (float[])[0, 0.35f, 1])
            {
                var sample = new Sample(key, part, turn);
                // Has to come before Dress, which reads the record. The list is not null even for
                // an amount of 0, so Dress sets OldLook.Tasks to null.
                sample.Record.wear = [new WearData { kind = kind.ToString(), amount = amount, on = on }];
                // The strength comes from the record's amount: 0.35 and 1 are both shown with wear
                // at 1, and only the new part gets 0.
                DeviceLook.SetWear(sample.Dress(job: 0).Part, amount == 0 ? 0 : 1);
                AddToStrip();
                sample.Stand.DestroyNow();
            }
        }
    }
}

/// <summary>"damage-kinds": every kind on a pale part, on a dark one, and the pale one mended.</summary>
sealed class DamageKindsScene : Exhibit
{
    public override (int Width, int Height) Size => (220, 220);

    /// <summary>
    /// Each kind adds three pictures, so a row holds three kinds.
    /// </summary>
    protected override int StripColumns => 9;

    protected override void Show()
    {
        Sample.SetUpDesk();
        foreach (string kind in DamageTex.Kinds)
        {
            Sample pale = Broken(kind, "toaster2", "heater"), dark = Broken(kind, "brickgame", "back");
            ShowOnly(pale, dark);
            ShowOnly(dark, pale);
            DeviceLook.Renew(pale.Part);
            Damage.Remove(pale.Part);
            ShowOnly(pale, dark);
            pale.Stand.DestroyNow();
            dark.Stand.DestroyNow();
        }
    }

    static Sample Broken(string kind, string key, string part)
    {
        var sample = new Sample(key, part, key == "toaster2" ? Maths.Euler(-90, 0, 0) : Maths.Euler(0, 90, 0), width: 8.4f).Dress();
        Damage.Show("", new() { [part] = sample.Part }, new() { [part] = new Damage.Pick(kind) }, []);
        return sample;
    }

    /// <summary>
    /// Both samples stand at the middle of the desk, so one has to be hidden while the other is
    /// shot.
    /// </summary>
    void ShowOnly(Sample shown, Sample hidden)
    {
        (shown.Stand.Active, hidden.Stand.Active) = (true, false);
        AddToStrip();
    }
}

/// <summary>"damage-jobs": the broken parts of the game's own jobs as they come to the bench, each beside itself mended.</summary>
sealed class DamageJobsScene : Exhibit
{
    public override (int Width, int Height) Size => (320, 300);

    protected override void Show()
    {
        Sample.SetUpDesk();
        foreach (string key in GameLevels.Keys)
        {
            // A device for which PicksOf gives null adds no pictures.
            foreach (var (part, pick) in Damage.PicksOf(LevelPlan.For(key)) ?? [])
            {
                var sample = new Sample(key, part, Quaternion.Identity).Dress();
                Damage.Add(key, new() { [part] = sample.Part }, new() { [part] = pick });
                FaceTheMark(sample);
                AddToStrip();
                DeviceLook.Renew(sample.Part);
                Damage.Remove(sample.Part);
                AddToStrip();
                sample.Stand.DestroyNow();
            }
        }
    }

    /// <summary>
    /// Turns the stand until the damage mark faces up, then sets the part back on the desk. Without
    /// a mark the sample keeps the pose that its constructor gave it.
    /// </summary>
    static void FaceTheMark(Sample sample)
    {
        // A knot looks every way; the mark on the part's surface is cut last.
        if (sample.Part.Children.LastOrDefault(Damage.IsMark) is not { } mark)
            return;
        // The sum of the normals, scaled to length one, is the mark's average direction in its own
        // space.
        var facing = mark.Get<MeshRenderer>()!.Mesh!.Normals.ToArray().Aggregate(Vector3.Add).Normalised;
        // Multiplied from the left, the new turn acts in world space on top of the stand's
        // rotation, and the mark is carried along with the part.
        sample.Stand.Rotation = Maths.FromTo(mark.DirectionToWorld(facing), Vector3.Up) * sample.Stand.Rotation;
        // Read after the turn, which changes the box. If its lowest point is now 0.5 below the
        // desk top, the stand rises by 0.5.
        var box = sample.Box;
        sample.Stand.Position += new Vector3(-box.Centre.X, DeskLight.DeskTop - box.Min.Y, -box.Centre.Z);
    }
}

/// <summary>"reveal": the sweep that makes a part new, in its four kinds, and the shine of a finished thing.</summary>
sealed class RevealScene : Exhibit
{
    public override (int Width, int Height) Size => (320, 300);

    protected override void Show()
    {
        var camera = Sample.SetUpDesk();
        // Points right and somewhat down in the picture: about 0.91 right and 0.41 down once
        // normalised.
        var way = (camera.Node.Right - 0.45f * camera.Node.Up).Normalised;
        (string Key, string Part, Quaternion Turn)[] parts =
        [
            ("bellclock", "cover", Quaternion.Identity), ("yellowphone", "bells", Quaternion.Identity),
            ("bellclock", "face", Maths.Euler(0, 0, 180)), ("toaster2", "shell", Maths.Euler(-50, 20, 0)),
        ];
        // The part's index is also the kind of sweep, 0 to 3. Five steps of the sweep and one
        // picture of the shine fill a row of six per part.
        foreach (var (kind, (key, part, turn)) in parts.Index())
        {
            var sample = new Sample(key, part, turn).Dress(job: 6);
            var materials = OldLook.PartMaterials(sample.Part);
            foreach (var (position, glow) in new[] { (-6, 0), (-1.8f, 0.5f), (0, 0.9f), (1.8f, 1), (9, 0.7f) })
            {
                OldLook.SetReveal(materials, way, position, 1.5f, glow, kind, on: true);
                AddToStrip();
            }
            OldLook.SetReveal(materials, way, 0, 1.5f, 0, kind, on: false);
            DeviceLook.SetWear(sample.Part, 0);
            // SetShine is given no materials, so the shine is not tied to this sample; ShineOff
            // ends it before the next part is built.
            OldLook.SetShine(way, 0, 1.8f, 0.9f, 0);
            AddToStrip();
            OldLook.ShineOff();
            sample.Stand.DestroyNow();
        }
        Rig.Frames();
    }
}

/// <summary>"finishes": a refinish from worn over sanded and wet to dry, and a stripe of paint in each of its finishes.</summary>
sealed class FinishesScene : Exhibit
{
    public override (int Width, int Height) Size => (320, 300);

    protected override void Show()
    {
        Sample.SetUpDesk();
        var sample = new Sample("bellclock", "cover", Quaternion.Identity).Dress(job: 6);
        var materials = OldLook.PartMaterials(sample.Part);
        // Left and right are the coat levels of the map's two halves. The last entry has state 2,
        // for which Coat passes no map, and the paint below goes on over that state.
        foreach (var (left, right, state) in new (byte, byte, float)[] { (0, 0, 1), (128, 0, 1), (255, 128, 1), (255, 255, 1), (0, 0, 2) })
        {
            Coat(sample, materials, left, right, state);
            AddToStrip();
        }
        foreach (var finish in Enum.GetValues<Cosmetics.PaintFx>())
        {
            Paint(sample, materials, finish);
            AddToStrip();
        }
    }

    static void Coat(Sample sample, List<Material> materials, byte left, byte right, float state)
    {
        // The places are the xyz of UV set 1. One box round all pieces of the part lets them share
        // one map.
        Vector3[] places =
            [.. sample.Part.AllUnder<MeshRenderer>().SelectMany(each => each.Mesh!.Uvs<Vector4>(1).ToArray()).Select(PlaceOf)];
        var box = Bounds.Of(places);
        var levels = new Texture(TextureShape.Volume, 8, 1, 1, TextureFormat.Rgba8) { Wrap = TextureWrap.Clamp };
        // Eight texels of four bytes make 32 bytes: the first 16 are four texels of the left
        // level, the rest four of the right.
        levels.Write<byte>([.. Enumerable.Range(0, 32).Select(i => i < 16 ? left : right)]);
        foreach (var material in materials)
        {
            material.Set("_CoatMap", state < 2 ? levels : null);
            material.Set("_CoatBox", new Vector4(box.Min, state));
            // One over the size scales a distance from the box's lowest corner to the range 0 to
            // 1: in a box 4 long, a distance of 1 gives 0.25.
            material.Set("_CoatInv", new Vector4(Vector3.One / box.Size, 1));
            material.Set("_CoatK", new Vector4(1, 0, 0.2f, left == 128 ? 1 : 0));
        }

        static Vector3 PlaceOf(Vector4 place) => place.AsVector3();
    }

    // The stripe lies on the tile of "+y" alone, nearer to the player than the middle.
    static void Paint(Sample sample, List<Material> materials, Cosmetics.PaintFx finish)
    {
        const int tile = 32;
        var picture = new Texture(3 * tile, 6 * tile, TextureFormat.Rgba8) { Wrap = TextureWrap.Clamp };
        // The 512 steps fill a block 16 wide and 32 high: i / tile moves x from 12 to 27, and i %
        // tile runs y from 0 to 31 for each x.
        for (int i = 0; i < 16 * tile; i++)
            picture.SetPixel(12 + i / tile, i % tile, Colour.Hex(0x3B82F6));
        foreach (var mesh in sample.Part.AllUnder<MeshRenderer>().Select(renderer => renderer.Mesh!))
            mesh.SetUvs(3, Enumerable.Repeat(Vector4.UnitX, mesh.VertexCount).ToArray());
        foreach (var material in materials)
        {
            material.SetKeyword("_FLOOD", true);
            material.Set("_FloodMap", picture);
            material.Set("_FloodInv", Matrix4x4.CreateScale(-1, 1, 1));
            material.Set("_FloodS", new Vector3(1 / 6.8f));
            material.Set("_FloodTexel", 0.5f / tile);
            material.Set("_FloodEdge", 0.35f);
            material.Set("_FloodShine", new Vector4(-9, 0, 0, 0));
            material.Set("_FloodFx", new Vector4((float)finish, 1, 0, 0));
        }
    }
}
