namespace Velmora.Bench;

/// <summary>A lamp throws cats on the mat round the device, until that leaves the bench.</summary>
public sealed class ThrownCats(Level level) : Beats(level)
{
    const float Above = 0.015f;

    /// <summary>In device radii, where the device leaves room. The album's photo shows the upper two whole, and none in part.</summary>
    static readonly CatLight.Cat[] OnWide =
    [
        new(-0.88f, 0.95f, 0.62f, -10), new(0.88f, 0.95f, -0.62f, 10), new(-1.75f, -0.4f, 0.95f, -6), new(1.75f, -0.4f, -0.95f, 6),
    ];

    static readonly CatLight.Cat[] OnTall =
    [
        new(-0.84f, 0.87f, 0.62f, -9), new(0.84f, 0.87f, -0.62f, 9), new(-0.78f, -0.88f, 0.56f, -5), new(0.78f, -0.88f, -0.56f, 5),
    ];

    CatLight? cats;
    bool onWide;
    float lit;

    /// <summary>The colour of those that were thrown: the shop's wall gets some, too.</summary>
    public Colour? Thrown { get; private set; }

    public void Throw(Beat b, bool skip)
    {
        if (cats != null)
            return;
        var (colour, strength) = (b.Col("color", "#ffc774"), b.F("strength", 0.6f));
        Thrown = colour;
        cats = Cats(colour);
        lit = skip ? strength : 0;
        if (!skip)
            Tween(b.F("rise", 1.2f), k => lit = strength * k, Ease.InOutCubic);
    }

    public void Tick(float dt)
    {
        if (cats == null)
            return;
        if (onWide != world.Wide)
        {
            cats.Destroy();
            cats = Cats(Thrown!.Value);
        }
        (cats.Node.Position, cats.Node.LocalScale) = (world.anchorOnMat + Vector3.Up * Above, new Vector3(DevR));
        cats.Shine(lit);
        if (!Finale.Rests)
            cats.Sway(dt);
    }

    CatLight Cats(Colour colour)
    {
        onWide = world.Wide;
        var thrown = new CatLight(level.root, onWide ? OnWide : OnTall, colour);
        thrown.Node.Rotation = Maths.Euler(-90, 0, 0);
        return thrown;
    }

    public void End()
    {
        cats?.Destroy();
        cats = null;
    }
}
