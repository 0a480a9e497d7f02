namespace Velmora.Guidance;

/// <summary>The lessons' hand. It isn't drawn yet.</summary>
public static class Pointer
{
    /// <summary>The hand is on the screen, and the name of what it shows.</summary>
    public static bool shown => false;
    public static string gesture => "";

    /// <summary>Where in its swing the turn arrow is, 0 to 1.</summary>
    public static float TurnPhase { get; set; }

    /// <summary>Shows the arrow that asks for a turn at a stage point, leaning by -1 to 1; without a point, hides it.</summary>
    public static void TurnArrow(Vector2? at, float lean) { }

    /// <summary>Shows the hint to pinch at a stage point; without a point, hides it.</summary>
    public static void Pinch(Vector2? at) { }

    public static void Hide() { }

    public static void Warm() { }

    public static void Tick(float dt) { }
}

/// <summary>The dots under the fingers. They aren't drawn yet.</summary>
public static class TouchDots
{
    public static void Down(int id, float x, float y) { }

    public static void Move(int id, float x, float y) { }

    public static void Up(int id, float x, float y) { }
}
