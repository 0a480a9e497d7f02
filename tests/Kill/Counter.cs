using Tarvik.Core;
using Tarvik.Devkit;

namespace Kill;

/// <summary>A number that counts up in one of the game's stores, saved the way the game saves it.</summary>
/// <param name="Read">Throws when what it finds doesn't belong together.</param>
sealed record Counter(string Name, Func<int> Read, Action<int> Write, bool OnWorker = false)
{
    const string PreferenceKey = "kill.count";
    const string PoolKey = "kill.count";

    public static readonly Counter[] All =
    [
        new("save", ReadSave, WriteSave),
        new("preferences", () => Preferences.GetInt(PreferenceKey), WritePreference, OnWorker: true),
        new("cash", () => Economy.Cash, Economy.Set),
        new("pool", () => Pool.GetOrDefault(PoolKey, 0), WritePool, OnWorker: true),
    ];

    static IDataPool Pool => MySingletonService.Instance<IDataPool>();

    // The tips make the record several disk blocks long, so that half of a write would show.
    static List<string> TipsFor(int count) => [.. Enumerable.Range(count, count == 0 ? 0 : 1000).Select(n => $"tip {n}")];

    static int ReadSave()
    {
        int count = Save.Data.job + 1;
        return Save.Data.tips.SequenceEqual(TipsFor(count)) ? count : throw new InvalidDataException("The save is torn.");
    }

    static void WriteSave(int count)
    {
        Save.Data.job = count - 1;
        Save.Data.tips = TipsFor(count);
        Save.Write();
    }

    static void WritePreference(int count)
    {
        Preferences.Set(PreferenceKey, count);
        if (!Preferences.Flush())
            throw new IOException("The preferences were not written.");
    }

    static void WritePool(int count)
    {
        Pool.Save(PoolKey, count);
        while (!Pool.TrySync())
            Thread.Yield();
    }
}
