namespace Velmora.Look;

/// <summary>The outlines round parts that have an issue and round the part that a hint points at. None is drawn yet.</summary>
public static class Outlines
{
    public static float HintGain { get; set; } = 1;

    public static void SetHint(IEnumerable<MeshRenderer>? renderers) { }

    public static void SetIssue(IEnumerable<MeshRenderer>? renderers) { }
}
