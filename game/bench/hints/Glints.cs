/*
 * Draws short-lived golden pictures on the effects stage. ScrewSparkle projects a part's place to
 * a stage point and hands it to ScrewGlint, which layers a dot, a ring and a burst of stars, while
 * Twinkle lays rounds of stars over a list of points. Both go through Play, which makes one
 * picture, lets a callback pose it by its progress, and destroys it at the end. The sprites are
 * computed pixel by pixel on first use and kept in a static cache.
 */
namespace Velmora.Bench;

/// <summary>The golden glint on the screen where a part leaves its seat or clicks into it.</summary>
public sealed class Glints(Level level) : Topic(level)
{
    /// <summary>
    /// These index the sprite cache, so a new kind needs a longer array, and its own case in Alpha,
    /// or it is drawn as a star.
    /// </summary>
    public const int Star = 0, Dot = 1, Ring = 2;

    const int Side = 64, Stars = 6;

    static readonly Colour Warm = new(1, 0.91f, 0.64f);
    static readonly Sprite?[] sprites = new Sprite?[3];

    /// <summary>Its own dice: the number of glints must not change what the game's dice give next.</summary>
    readonly Random dice = new(level.index);

    public void ScrewSparkle(Part part)
    {
        if (!part.obj.Alive || level.replay)
            return;
        if ((part.screw ? part.obj.Position : level.Sight.ShownBox(part)?.Centre) is not { } place)
            return;
        var at = world.Project(place);
        ScrewGlint(at.X, at.Y);
    }

    public void ScrewGlint(float x, float y)
    {
        Play(Dot, 0.3f, 0, (dot, k) =>
        {
            Size(dot, x, y, 10 + 36 * (1 - (1 - k) * (1 - k)));
            dot.Colour = Warm.WithAlpha(0.85f * (1 - k));
        });
        Play(Ring, 0.42f, 0, (ring, k) =>
        {
            Size(ring, x, y, 8 + 46 * Ease.OutCubic(k));
            ring.Colour = new Colour(1, 0.96f, 0.85f, 0.7f * (1 - k) * (1 - k));
        });

        float first = Roll() * MathF.Tau;
        for (int i = 0; i < Stars; i++)
        {
            // Neighbours stand 60 degrees apart and stray by at most about 14 each, so they never
            // change places.
            var (sin, cos) = MathF.SinCos(first + i * MathF.Tau / Stars + (Roll() - 0.5f) * 0.5f);
            var (reach, size, spin) = (22 + 14 * Roll(), 11 + 8 * Roll(), (Roll() - 0.5f) * 90);
            var tint = Colour.Lerp(Warm, Colour.White, 0.6f * Roll());
            Play(Star, 0.5f, 0.02f * i, (star, k) =>
            {
                // The swell peaks near k = 0.43 and is over by 0.87, before the piece is
                // destroyed.
                var (gone, swell) = (Ease.OutCubic(k), MathF.Sin(MathF.Min(1.15f * k, 1) * MathF.PI));
                float far = float.Lerp(4, reach, gone);
                Size(star, x + cos * far, y + sin * far, MathF.Max(swell, 0.01f) * size).Rotation = gone * spin;
                star.Colour = tint.WithAlpha(Maths.Clamp01(1.4f * swell));
            });
        }

        float Roll() => dice.NextSingle();
    }

    /// <summary>Stars come and go at some of these stage points, so that they are found.</summary>
    public void Twinkle(List<Vector2> places)
    {
        const int Most = 12, Rounds = 3;
        const float StarSeconds = 0.8f, StarSize = 60, Apart = 0.1f;
        int count = Math.Min(places.Count, Most);
        for (int i = 0; i < count * Rounds; i++)
        {
            // Spreads the picks over the whole list: of 30 places, 12 are used, at 0, 2, 5, 7 and
            // so on to 27. An empty list never gets here, so nothing divides by zero.
            var at = places[i % count * places.Count / count];
            Play(Star, StarSeconds, StarSeconds * (i / count) + Apart * (i % 3), (star, k) =>
            {
                float swell = MathF.Sin(MathF.PI * k);
                Size(star, at.X, at.Y, MathF.Max(swell, 0.01f) * StarSize).Rotation = 60 * k;
                star.Colour = Warm.WithAlpha(swell);
            });
        }
    }

    static CanvasRect Size(Picture piece, float x, float y, float side) => UiKit.PlaceCentre(piece, x, y, side, side);

    void Play(int kind, float seconds, float delay, Action<Picture, float> pose)
    {
        var piece = UiKit.Img("glint", ShowFx.FxLayer.stage, GlintSprite(kind), 0, 0, 0.01f, 0.01f);
        tw.Run(seconds, k =>
        {
            // The stage may have destroyed the piece before its time, hence both checks.
            if (k >= 1)
                piece.IfAlive()?.Node.DestroyNow();
            else if (piece.Alive)
                pose(piece, k);
        }, Ease.Linear, delay);
    }

    public static Sprite GlintSprite(int kind)
    {
        if (sprites[kind] is { Alive: true } known)
            return known;
        var texture = new Texture(Side, Side) { Name = "glint " + kind, Wrap = TextureWrap.Clamp };
        var pixels = texture.Edit();
        pixels.Fill(255);
        // Every pixel is white and only alpha draws the shape, so a piece's colour tints it. The
        // clamp matters: a dot gives 1.08 at its centre and falls below 0 at its rim.
        for (int i = 0; i < Side * Side; i++)
            pixels[4 * i + 3] = (byte)(255 * Maths.Clamp01(Alpha(kind, (i % Side + 0.5f) / 32 - 1, (i / Side + 0.5f) / 32 - 1)));
        return sprites[kind] = new Sprite(texture);
    }

    static float Alpha(int kind, float u, float v)
    {
        float r = float.Hypot(u, v);
        return kind switch
        {
            Dot => 1.1f * MathF.Exp(-r * r / 0.18f) - 0.02f,
            Ring => MathF.Exp(-(r - 0.82f) * (r - 0.82f) / 0.004f),
            _ => MathF.Exp(-r * r / 0.03f) + MathF.Max(Streak(u, v), Streak(v, u)),
        };

        static float Streak(float along, float across) => MathF.Exp(-across * across / 0.0035f) * MathF.Pow(1 - MathF.Abs(along), 2.2f);
    }
}
