namespace Velmora.Look;

/// <summary>What is outlined on the bench: the parts that still have an issue, and what a hint points at.</summary>
public static class Outlines
{
    public static readonly List<MeshRenderer> Hint = [], Issue = [];

    static Outlines() => App.Stopped += () =>
    {
        Hint.Clear();
        Issue.Clear();
        (HintGain, HintShare) = (1, 1);
    };

    /// <summary>The brightness of the hint's outline, 0 to 1.</summary>
    public static float HintGain { get; set; } = 1;

    /// <summary>How much of the hint's outline shows, 0 to 1, however bright it is.</summary>
    public static float HintShare { get; set; } = 1;

    public static void SetHint(IEnumerable<MeshRenderer>? renderers) => Fill(Hint, renderers);

    public static void SetIssue(IEnumerable<MeshRenderer>? renderers) => Fill(Issue, renderers);

    public static void Fill(List<MeshRenderer> list, IEnumerable<MeshRenderer>? renderers)
    {
        if (renderers != list)
        {
            list.Clear();
            list.AddRange(renderers ?? []);
        }
        list.RemoveAll(static renderer => !renderer.Exists());
    }
}
