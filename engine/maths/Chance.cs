namespace Engine;

/// <summary>The game's shared dice, for the main thread. Seed them and a run repeats.</summary>
public static class Chance
{
    static Random dice = new();

    /// <summary>0 to 1, both ends included.</summary>
    public static float Value => dice.Next((1 << 24) + 1) / (float)(1 << 24);

    public static Vector2 InUnitCircle
    {
        get
        {
            var (sin, cos) = MathF.SinCos(Value * MathF.Tau);
            return new Vector2(cos, sin) * MathF.Sqrt(Value);
        }
    }

    /// <summary>Any unit vector.</summary>
    public static Vector3 Direction
    {
        get
        {
            var (sin, cos) = MathF.SinCos(Value * MathF.Tau);
            float z = Between(-1, 1);
            return new Vector3(new Vector2(cos, sin) * MathF.Sqrt(1 - z * z), z);
        }
    }

    public static void Seed(int seed) => dice = new Random(seed);

    /// <summary>Both ends included.</summary>
    public static float Between(float min, float max) => min + (max - min) * Value;

    /// <summary>0 to count - 1.</summary>
    public static int Below(int count) => dice.Next(count);
}
