namespace Velmora.UIKit;

/// <summary>
/// Small hearts or stars that rise on both sides of the cat, sway and fade. Each pair of numbers is a range to draw from.
/// </summary>
sealed class Floaters(string sprite, Colour[] tones)
{
    readonly List<(Picture Picture, Vector2 From, float Sway, float Speed, float Life, float Born)> bits = [];
    float now, nextIn = 0.2f;

    public required Vector2 Every { get; init; }
    public required Vector2 Size { get; init; }
    public required Vector2 Speed { get; init; }
    public required Vector2 Life { get; init; }

    /// <summary>How far down the cat they start, as shares of its height.</summary>
    public required Vector2 Start { get; init; }

    /// <summary>The tilt in degrees for an age and a phase.</summary>
    public required Func<float, float, float> Tilt { get; init; }

    public void Spawn(CanvasRect cat)
    {
        float across = Chance.Between(0, 0.3f) + (Chance.Below(2) == 0 ? 0 : 0.7f), size = Draw(Size);
        var from = cat.Position + (new Vector2(across, 1 - Draw(Start)) - cat.Pivot) * cat.Size;
        var bit = PanelKit.Sign("bit", cat.Parent!, UiKit.Load(sprite), from.X, -from.Y, size, size, tones[Chance.Below(tones.Length)]);
        bit.Rect.Scale = Vector2.Zero;
        bits.Add((bit, from, Chance.Between(0, 6.28f), Draw(Speed), Draw(Life), now));
    }

    /// <param name="cat">None while no new ones are to come.</param>
    public void Tick(float dt, CanvasRect? cat)
    {
        now += dt;
        if (cat != null && (nextIn -= dt) <= 0)
        {
            nextIn = Draw(Every);
            Spawn(cat);
        }
        for (int i = bits.Count - 1; i >= 0; i--)
        {
            var (bit, from, sway, speed, life, born) = bits[i];
            float age = now - born;
            if (age >= life || !bit.Alive)
            {
                bit.IfAlive()?.Node.Destroy();
                bits.RemoveAt(i);
                continue;
            }
            bit.Rect.Position = from + new Vector2(7 * MathF.Sin(3 * age + sway), speed * age);
            (bit.Rect.Scale, bit.Rect.Rotation) = (new Vector2(UiKit.EaseOutCss(Maths.Clamp01(age / 0.3f))), Tilt(age, sway));
            PanelKit.Fade(bit, 0.95f * Maths.Clamp01((life - age) / 0.6f));
        }
    }

    static float Draw(Vector2 range) => Chance.Between(range.X, range.Y);
}
