namespace Velmora.Shop;

/// <summary>The cats that a mended lamp throws on the shop's wall while it stands on the ledge. The shop is dimmed for them.</summary>
sealed class WallCats
{
    /// <summary>Before all that hangs on the wall, which they fall on, too.</summary>
    const float Z = -22.2f;

    /// <summary>As the lamp is carried off, they go along the wall with it, and are gone after so far.</summary>
    const float GoneAfter = 15;

    const float Strength = 0.6f;

    /// <summary>On the wall's bare places, as seen from the bench.</summary>
    static readonly CatLight.Cat[] OnWide =
    [
        new(11.2f, 9.5f, -6.2f, 4), new(-9.8f, 10, 5.6f, -3), new(-19.5f, 9, 6, -6), new(10.4f, 20.9f, -4, 3), new(-10.3f, 20.9f, 4, -3),
    ];

    static readonly CatLight.Cat[] OnTall =
    [
        new(8.3f, 6.6f, -4.8f, 4), new(-3.4f, 22.1f, 3.6f, -3), new(8, 22, -3.6f, 4),
    ];

    readonly Counter counter;
    readonly Vector3 place;
    readonly Colour colour;
    CatLight light;
    bool onWide;
    float lit;
    float? stoodAt;

    public WallCats(Counter counter, Vector3 lamp, Colour colour)
    {
        (this.counter, place, this.colour) = (counter, lamp with { Z = Z }, colour);
        light = Cats();
    }

    public void Shine(float by) => Show(lit = by);

    /// <summary>The lamp has another place, and hasn't been carried off.</summary>
    public void StandAnew() => stoodAt = null;

    public void Follow(Node lamp, float dt)
    {
        if (onWide != counter.W.Wide)
        {
            light.Destroy();
            light = Cats();
        }
        float moved = lamp.Position.X - (stoodAt ??= lamp.Position.X);
        light.Node.Position = place + moved * Vector3.UnitX;
        Show(lit * (1 - Maths.Smooth(MathF.Abs(moved) / GoneAfter)));
        // Without a card, what stands still is drawn much finer.
        if (!Quality.WithoutCard)
            light.Sway(dt);
    }

    public void End()
    {
        Show(0);
        light.Destroy();
    }

    CatLight Cats()
    {
        onWide = counter.W.Wide;
        var thrown = new CatLight(counter.root, [.. (onWide ? OnWide : OnTall).Select(cat =>
            cat with { Right = cat.Right + place.X, Up = cat.Up - place.Y })], colour);
        thrown.Node.Position = place;
        return thrown;
    }

    void Show(float by)
    {
        light.Shine(Strength * by);
        counter.Room.Dim(by);
    }
}
