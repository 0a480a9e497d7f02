namespace Velmora.Flow;

/// <summary>One step of a lesson on the panels: tap a target, or read a card and tap anywhere.</summary>
/// <param name="done">The step is complete.</param>
public sealed record LessonStep(string name, Func<bool> done)
{
    /// <summary>The target, and a second piece that is lit with it.</summary>
    public Func<CanvasRect?>? el, lit;

    /// <summary>The words under the target.</summary>
    public Func<string>? say;

    /// <summary>The screen is darkened round the target; the hand presses instead of tapping.</summary>
    public bool dim, press;

    /// <summary>Runs for a tap on the target, which otherwise passes to what lies there.</summary>
    public Action? onTap;

    /// <summary>A step with a card has no target. After <see cref="wait"/> seconds a tap anywhere runs <see cref="onAny"/>.</summary>
    public Func<string>? card;
    public float wait;
    public Action? onAny;

    /// <summary>The lesson must end now.</summary>
    public Func<bool>? gone;

    public bool any => card != null;
}
