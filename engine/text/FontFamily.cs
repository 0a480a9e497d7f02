namespace Engine;

/// <summary>One design in its weights. Files are opened when first asked for; those that this machine lacks are left out.</summary>
public sealed class FontFamily(params FontFamily.Member[] members)
{
    /// <summary>A weight (400 regular, 700 bold) and its file; <paramref name="Index"/> picks a face from a collection.</summary>
    public readonly record struct Member(int Weight, string File, int Index = 0);

    readonly Lazy<Member[]> present = new(() => [.. members.Where(member => FontFiles.Find(member.File) != null)]);

    public bool Installed => present.Value.Length > 0;

    /// <summary>The usual pair of a regular and a bold file.</summary>
    public static FontFamily Of(string regular, string? bold = null, int index = 0) =>
        bold == null ? new(new Member(400, regular, index)) : new(new Member(400, regular, index), new Member(700, bold, index));

    /// <summary>The face nearest to a weight, or null when the family is not installed.</summary>
    public Typeface? Nearest(int weight)
    {
        if (!Installed)
            return null;
        var best = present.Value.MinBy(member => Math.Abs(member.Weight - weight));
        return Typeface.Open(FontFiles.Find(best.File)!, best.Index);
    }
}
