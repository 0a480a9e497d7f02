namespace Engine;

/// <summary>Gives each keyword a bit, so that choosing a shader's variant is one mask and one look-up.</summary>
static class ShaderKeywords
{
    [Lasts(As.Cache)] static readonly List<string> Known = [];

    public static ulong BitOf(string keyword)
    {
        lock (Known)
        {
            int index = Known.IndexOf(keyword);
            if (index >= 0)
                return 1UL << index;
            if (Known.Count == 64)
                throw new InvalidOperationException($"\"{keyword}\" would be the 65th shader keyword.");
            Known.Add(keyword);
            return 1UL << (Known.Count - 1);
        }
    }

    public static string[] NamesOf(ulong bits)
    {
        lock (Known)
            return [.. Known.Where((_, index) => (bits >> index & 1) != 0)];
    }
}
