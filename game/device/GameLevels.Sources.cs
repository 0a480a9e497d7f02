/*
 * Load merges three sources into one list without gaps, in which level n sits at index n - 1.
 * ReadAppLevels fixes the first stretch, WithCmsCopy may swap entries inside it, and LaterLevel
 * then supplies one number at a time until no level comes back. Only headers are read here,
 * through KeyIn; Decoded unpacks a recipe later, on demand. Reasons for passing over a content
 * service copy are left in notCms and CmsOff, where SourceDetail finds them.
 */
namespace Velmora.Device;

// Building the list: the app's own files, then the content service's copies over and after them, then installed packs.
public static partial class GameLevels
{
    static Listing Load()
    {
        // Cleared before anything is read, so a Stale call that arrives during the build still
        // makes the next TakeNew rebuild.
        stale = false;
        var levels = ReadAppLevels();
        // Taken before later levels are appended; the swaps below replace entries and leave the
        // count alone.
        int appCount = levels.Count;

        var cms = FromCms(out string? cmsOff);
        BootMarks.Mark($"levels: the CMS's ({cms.Count}) read");
        for (int n = 1; n <= appCount; n++)
        {
            if (cms.TryGetValue(n, out string? copy))
                levels[n - 1] = WithCmsCopy(levels[n - 1], n, copy);
        }

        var packs = LevelPacks.Installed;
        // The first number without a level ends the list, even if higher ones exist. With 100 app
        // levels and packs 101 and 103, level 101 is added, 102 gives null, and pack 103 is
        // counted as unplayed below.
        while (LaterLevel(levels.Count + 1, packs, cms) is { } later)
            levels.Add(later);
        BootMarks.Mark($"levels: CMS taken, CDN ({packs.Count})");

        int unplayed = packs.Count(pack => pack.n > levels.Count);
        if (unplayed > 0)
            Log.Warn($"[levels] {unplayed} levels of the CDN are not played: "
                + $"the game has {levels.Count} levels, the next is {levels.Count + 1}");

        string sources = $"1-{appCount} app" + Share(levels.Count(level => level.fromCdn), "CDN")
            + Share(levels.Count(level => level.fromCms), "CMS") + Share(unplayed, "CDN not played");
        if (levels.Count > 0)
            Log.Info($"[levels] {levels.Count} levels (Resources/{ResourceDir}): {sources}");
        return new Listing(levels, appCount, sources, cmsOff);

        static string Share(int count, string what) => count > 0 ? $", {count} {what}" : "";
    }

    static List<Level> ReadAppLevels()
    {
        var files = new Dictionary<int, string>();
        foreach (string path in Resources.List(ResourceDir))
        {
            // Names that are not positive whole numbers are skipped; two names with the same
            // number, as "1" and "01", leave the later path.
            if (int.TryParse(Path.GetFileNameWithoutExtension(path), out int n) && n > 0)
                files[n] = path;
        }
        BootMarks.Mark("levels: the app's files loaded");

        // Stops at the first missing number: files 1, 2 and 4 give two texts. An unreadable file
        // becomes an empty text, to be judged by its header.
        string[] texts = [.. Enumerable.Range(1, AppFiles).TakeWhile(files.ContainsKey).Select(n => Resources.Text(files[n]) ?? "")];
        BootMarks.Mark("levels: their text");

        string?[] keys = new string?[texts.Length];
        // Each pass writes only its own slot, so the keys need no lock and stay in number order.
        Parallel.For(0, texts.Length, i => keys[i] = KeyIn(texts[i]));
        BootMarks.Mark("levels: headers");

        // Cut at the first text without a key rather than skipping it, since closing the gap would
        // shift each later level to another number.
        List<Level> levels = [.. keys.TakeWhile(key => key != null).Select((key, i) => new Level { key = key!, text = texts[i] })];
        int count = levels.Count;
        if (count < texts.Length)
            Log.Error($"[levels] {ResourceDir}/{count + 1}.txt is not a level .txt: the game stops at level {count}");
        if (count < files.Count && count < AppFiles)
            Log.Warn($"[levels] {files.Count - count} level files after {count}.txt are not played (a gap in the numbers)");
        return levels;
    }

    /// <summary>
    /// The common test of whether a text is a level: a missing header and an empty key both give
    /// null.
    /// </summary>
    static string? KeyIn(string text) => LevelTxt.ReadHeader(text)?.key is { Length: > 0 } key ? key : null;

    /// <summary>The content service's texts by level number.</summary>
    static Dictionary<int, string> FromCms(out string? cmsOff)
    {
        var texts = new Dictionary<int, string>();
        cmsOff = WhyNoCms();
        if (cmsOff != null)
            return texts;
        try
        {
            foreach ((int n, string text) in LevelCms.Stored)
            {
                // An empty text counts as not sent, so the app's or the pack's level of that
                // number stands.
                if (!string.IsNullOrEmpty(text))
                    texts[n] = text;
            }
        }
        catch (Exception fault)
        {
            // Entries gathered before the fault stay in the result and are still used.
            Log.Warn("[levels] the CMS's levels: " + fault.Message);
            cmsOff = $"lỗi đọc CMS ({fault.Message})";
        }
        return texts;
    }

    /// <summary>
    /// Null means that the service is to be read; otherwise the answer is the reason shown to
    /// developers. The stored local-only switch counts only while cheats are on.
    /// </summary>
    static string? WhyNoCms()
    {
        if (!App.Running)
            return "không ở Play";
        if (Resources.Has("levels_local"))
        {
            Log.Info("[levels] test build: the app's own level files, the CMS left out");
            return "bản test -localLevels (levels_local)";
        }
        if (!LocalOnly || !CheatAccess.On)
            return null;
        Log.Info("[levels] cheat: the app's own level files and zips, the CMS left out");
        return "cheat Chỉ lấy level local";
    }

    static Level WithCmsCopy(Level own, int n, string copy)
    {
        if (copy == own.text)
        {
            own.notCms = "CMS trả về đúng bản app (gửi trùng, hoặc bản CMS chưa dùng được)";
            return own;
        }
        if (CmsLevel(copy) is not { } sent)
            return own;
        // Up to FixedLevels the copy must keep the app's key: another device is refused for level
        // 20 but accepted for level 21.
        if (n > FixedLevels || sent.key == own.key)
            return sent;

        Log.Warn($"[levels] the CMS's level {n} is {sent.key}: level {n} stays {own.key}");
        // FromCms has finished walking Stored by now, so removing an entry cannot disturb that
        // loop.
        LevelCms.Remove(n);
        own.notCms = $"CMS đổi sang {sent.key}, bị từ chối";
        return own;
    }

    static Level? CmsLevel(string text) => KeyIn(text) is { } key ? new Level { key = key, text = text, fromCms = true } : null;

    /// <summary>A level past the app's last: the content service's, unless it merely repeats the pack's.</summary>
    static Level? LaterLevel(int n, IReadOnlyList<LevelPackEntry> packs, Dictionary<int, string> cms)
    {
        var packed = packs.FirstOrDefault(pack => pack.n == n) is { } entry ? PackLevel(entry) : null;
        if (!cms.TryGetValue(n, out string? copy))
            return packed;
        if (copy != packed?.text)
            return CmsLevel(copy);
        // Reached only with a pack level at hand, because a copy is never null and so differs from
        // the text of a missing one.
        packed.notCms = "CMS trả về đúng bản zip";
        return packed;
    }

    /// <summary>
    /// The header must bear the key that the catalogue entry promises. A null here ends the list at
    /// this number unless the content service has a level for it.
    /// </summary>
    static Level? PackLevel(LevelPackEntry entry)
    {
        string text = LevelPacks.TextOf(entry);
        if (KeyIn(text) is { } key && key == entry.key)
            return new Level { key = key, text = text, fromCdn = true };
        Log.Warn($"[levels] the CDN's level {entry.n} is not played: its file is not {entry.key}");
        return null;
    }

    /// <summary>
    /// For a repeated key the first level wins. The later one stays in the list and is played by
    /// its number, but a lookup by key finds the first.
    /// </summary>
    static Dictionary<string, Level> IndexByKey(List<Level> levels)
    {
        var first = new Dictionary<string, Level>();
        foreach ((int index, var level) in levels.Index())
        {
            if (first.TryAdd(level.key, level))
                continue;
            int earlier = levels.IndexOf(first[level.key]);
            Log.Warn($"[levels] {level.key} is level {earlier + 1} and level {index + 1}: its recipe is the first's");
        }
        return first;
    }
}
