/*
 * Copies a device's table into one shared term source, under the hashed keys that LevelLang.Get
 * looks up right after Ensure; LevelLang.Table calls Reset once tables go stale, so the next
 * Ensure fills afresh.
 */
namespace Velmora.Base;

/// <summary>Puts the devices' translations among the game's terms, each device once.</summary>
public static class LevelLangI2
{
    static readonly HashSet<string> loaded = [];
    static TermSource? source;

    public static void Ensure(string device, LangTable table)
    {
        source ??= new TermSource();
        if (!Terms.Sources.Contains(source))
            Terms.Sources.Add(source);
        if (!loaded.Add(device))
            return;

        // Skips English and Vietnamese, which LevelLang takes from the device's record, and codes
        // missing from Lang.All.
        foreach (string code in table.Languages.Where(code => code is not ("en" or "vi") && Lang.Name(code) != null))
        {
            foreach (var (english, translation) in table.In(code))
                source.Set(LevelLang.Term(device, english), code, translation);
        }
    }

    public static void Reset()
    {
        if (source != null)
            Terms.Sources.Remove(source);
        source = null;
        loaded.Clear();
    }
}
