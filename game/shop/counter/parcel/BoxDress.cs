namespace Velmora.Shop;

/// <summary>Puts tape, the knife's line, three stickers and a picture of what is inside on a box. All measures are the model's own.</summary>
sealed class BoxDress(Parcel parcel, Node inst, float depth)
{
    const string Pictures = "Counter/Tex/box/";

    readonly float top = parcel.lidTop + 0.004f, wall = 0.3f * parcel.hh, wallX = parcel.w / 2 + 0.006f, tapeWidth = 0.2f * depth;

    public void Dress()
    {
        if (CounterArt.Load(Pictures + "tape") is not { } print
            || inst.FindDeep("flapL_n1") is not { } n1 || inst.FindDeep("flapL_p1") is not { } p1)
            return;
        ToneCardboard();
        var (near, far) = n1.LocalPosition.Z < p1.LocalPosition.Z ? (n1, p1) : (p1, n1);
        var tape = BoxMat(print, new Colour(0.9f, 0.86f, 0.8f), "box tape");
        var cut = BoxMat(Texture.White, new Colour(0.16f, 0.09f, 0.04f, 0.9f), "box cut");
        // Neither writes depth, and the line must lie on the tape from every side.
        cut.Queue++;

        var whole = new Node("seam tape", inst);
        var runs = Runs("tape", whole, tapeWidth, tape, printed: true, lift: 0);
        var slits = Runs("cut", inst, 0.05f * tapeWidth, cut, printed: false, lift: 0.003f);
        var wallsCut = new Node("tape cut walls", inst);
        Node[] cutPieces = [wallsCut, Half(-1, near, wallsCut, tape), Half(1, far, wallsCut, tape)];
        foreach (var hidden in cutPieces.Concat(slits))
            hidden.Active = false;
        parcel.tape = new ParcelTape(whole, runs, slits, cutPieces);

        Sticker("badge", near, 0.27f, -0.27f, 0.34f, 0.34f, turn: 12);
        Sticker("fragile", far, -0.22f, 0.27f, 0.42f, 0.21f, turn: -7);
        Sticker("ticket", far, 0.3f, 0.29f, 0.17f, 0.23f, turn: 16);
    }

    /// <summary>Puts the picture of what is inside on the label that is printed on the front.</summary>
    public void ShowContents(Texture picture)
    {
        // From the front's middle, x to the right, as one sees it; the printed label is turned by as much.
        const float X = -2.34f, Y = -0.84f, Width = 1.06f, Turn = 4;
        var down = Maths.Euler(0, 0, -Turn) * Vector3.Down;
        float length = Width * picture.Height / picture.Width;
        var top = new Vector3(-X, parcel.hh / 2 + Y, depth / 2 + 0.006f) - down * length / 2;
        Strip("contents", inst, top, down, Vector3.Forward, length, Width, BoxMat(picture, Colour.White, "box contents"), printed: false);
    }

    /// <summary>A little greyer, warmer and darker than the model, so that the tape stands out.</summary>
    void ToneCardboard()
    {
        foreach (var renderer in inst.AllUnder<MeshRenderer>(inactiveToo: true))
        {
            if (renderer.Node.Name != "blob" && renderer.Node.Parent?.Name != "blob")
                renderer.Materials = [.. renderer.Materials.Select(Toned)];
        }
    }

    Material? Toned(Material? source)
    {
        if (source?.Has(ShopLight.BaseColour) != true)
            return source;
        var own = Own(new Material(source));
        var colour = own.GetColour(ShopLight.BaseColour);
        var greyer = Vector3.Lerp(colour.Rgb, new Vector3((colour.R + colour.G + colour.B) / 3), 0.12f);
        own.Set(ShopLight.BaseColour, Colour.From(greyer * new Vector3(0.93f, 0.9f, 0.86f), colour.A));
        if (own.Has(ShopLight.Roughness))
            own.Set(ShopLight.Roughness, MathF.Min(1, own.GetFloat(ShopLight.Roughness) + 0.05f));
        return own;
    }

    Node[] Runs(string name, Node parent, float width, Material m, bool printed, float lift) =>
    [
        Strip(name + " left", parent, new(-wallX - lift, top - wall, 0), Vector3.Up, Vector3.Left, wall, width, m, printed),
        Strip(name + " lid", parent, new(-wallX, top + lift, 0), Vector3.Right, Vector3.Up, 2 * wallX, width, m, printed),
        Strip(name + " right", parent, new(wallX + lift, top, 0), Vector3.Down, Vector3.Right, wall, width, m, printed),
    ];

    /// <summary>One side of the split tape: its ends stay on the walls, and its middle, which is given back, rides on the flap.</summary>
    Node Half(int side, Node flap, Node walls, Material tape)
    {
        float z = 0.27f * tapeWidth * side, width = 0.46f * tapeWidth;
        Strip("tape left", walls, new(-wallX, top - wall, z), Vector3.Up, Vector3.Left, wall, width, tape, printed: true);
        Strip("tape right", walls, new(wallX, top, z), Vector3.Down, Vector3.Right, wall, width, tape, printed: true);
        var half = Strip("tape half", inst, new(-wallX, top, z), Vector3.Right, Vector3.Up, 2 * wallX, width, tape, printed: true);
        half.SetParent(flap, keepWorldPose: true);
        return half;
    }

    /// <summary>Its x is a share of the box's width; z, width and length are shares of its depth.</summary>
    void Sticker(string name, Node flap, float x, float z, float width, float length, float turn)
    {
        if (CounterArt.Load(Pictures + name) is not { } picture)
            return;
        var along = Maths.Euler(0, turn, 0) * Vector3.Forward;
        var from = new Vector3(x * parcel.w, top + 0.006f, z * depth) - along * length * depth / 2;
        var material = BoxMat(picture, Colour.White, "box " + name);
        Strip("sticker " + name, inst, from, along, Vector3.Up, length * depth, width * depth, material, printed: false)
            .SetParent(flap, keepWorldPose: true);
    }

    Node Strip(string name, Node parent, Vector3 from, Vector3 along, Vector3 normal, float length, float width, Material m, bool printed)
    {
        float repeats = length / (8 * tapeWidth);
        Vector2[] uvs = printed ? [new(repeats, 0), new(repeats, 1), new(0, 0), new(0, 1)] : [new(1, 1), new(0, 1), new(1, 0), new(0, 0)];
        var mesh = Own(new Mesh(name));
        mesh.SetPositions([new(-width / 2, 0, 0), new(width / 2, 0, 0), new(-width / 2, 0, length), new(width / 2, 0, length)]);
        mesh.SetUvs(0, uvs);
        mesh.SetIndices([0, 2, 1, 1, 2, 3]);
        mesh.ComputeNormals();
        var node = new Node(name, parent).Add(new MeshRenderer(mesh, m)).Node;
        (node.LocalPosition, node.LocalRotation) = (from, Maths.LookRotation(along, normal));
        return node;
    }

    Material BoxMat(Texture picture, Colour tint, string name)
    {
        var decal = Own(ShopLight.NewMaterial(name, tint, picture, roughness: 0.8f, dapple: 0));
        decal.MakeTransparent();
        decal.Set(ShopLight.Glow, 2 * ShopLight.ParcelGlow);
        // It lies a hair above the cardboard, which from the counter is less than the depth buffer tells apart.
        decal.DepthOffset = (-1, -2);
        return decal;
    }

    T Own<T>(T asset) where T : Asset
    {
        parcel.owned.Add(asset);
        return asset;
    }
}
