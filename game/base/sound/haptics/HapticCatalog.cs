namespace Velmora.Base;

public sealed class HapticCatalog
{
    public readonly List<HapticClipDefinition?> clips = [];

    Dictionary<HapticCode, HapticClipDefinition>? lookup;

    public HapticClipDefinition? Get(HapticCode code)
    {
        EnsureLookup();
        return lookup!.GetValueOrDefault(code);
    }

    /// <summary>Of two definitions of one code the later holds.</summary>
    public void EnsureLookup()
    {
        if (lookup != null)
            return;
        lookup = [];
        foreach (var clip in clips.OfType<HapticClipDefinition>())
            lookup[clip.code] = clip;
    }

    public void InvalidateLookup() => lookup = null;

    /// <summary>Adds the built-in definition of every code that has none.</summary>
    public void EnsureAllCodes()
    {
        var missing = Enum.GetValues<HapticCode>().Where(code => !clips.Exists(clip => clip?.code == code)).ToArray();
        clips.AddRange(missing.Select(HapticCatalogDefaults.BuildDefault));
        InvalidateLookup();
    }
}
