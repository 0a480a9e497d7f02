using Tarvik.UI;

namespace Velmora.Base;

// The register of takes and made clips. What the workers make is entered when it is ready; until then its name counts as there.
public static partial class GameAudio
{
    static readonly Dictionary<string, Clip> made = [];
    static readonly Dictionary<string, Clip[]> takes = [];
    static readonly Dictionary<string, int> takeLast = [];
    static readonly Dictionary<string, Clip> collectionClip = [];
    static readonly HashSet<SoundBank> entered = [];

    public static IReadOnlyCollection<Clip> MadeClips
    {
        get
        {
            foreach (var bank in Banks.Named)
                Enter(bank, bank.Clips.Get());
            return made.Values;
        }
    }

    static AudioCollection? Collection => Resources.Load<AudioCollection>(AudioCollection.ResourcePath);

    /// <summary>Hands the workers every short sound. Any thread may call it, as early as it likes.</summary>
    public static void StartMaking()
    {
        foreach (var bank in Banks.All)
            bank.Clips.Start();
    }

    public static void EnsureTakes() => Ensure(Takes.Bank);

    public static bool IsTake(string? name) => name != null && Takes.Bank.Has(name);

    /// <summary>Any variant of a take but the one that played last.</summary>
    public static Clip VariantOf(string name, Clip clip) =>
        takes.TryGetValue(name, out var variants) && variants.Length > 1 ? variants[AnotherOf(variants.Length, takeLast, name)] : clip;

    /// <summary>Files a clip under its name, at full scale. A take of that name wins.</summary>
    public static void Add(Clip? c)
    {
        if (c == null || IsTake(c.Name))
            return;
        if (made.GetValueOrDefault(c.Name) != c)
            ToFullScale(c);
        made[c.Name] = c;
    }

    public static void ToFullScale(Clip c) => Loudness.ToFullScale(c.Samples);

    /// <summary>None for an unknown name, and for a clip that isn't ready yet.</summary>
    public static Clip? MadeClip(string? name)
    {
        if (name == null)
            return null;
        Wake();
        if (!made.ContainsKey(name) && BankOf(name) is { } bank)
            Enter(bank, bank.Clips.Get());
        return made.GetValueOrDefault(name);
    }

    public static float MadeLengthOf(string? name) => MadeClip(name)?.Seconds ?? 0;

    /// <summary>Enters a maker's clips now if they are ready, and else as soon as they are.</summary>
    internal static void Ensure(SoundBank bank)
    {
        Wake();
        Enter(bank, bank.Clips.Ready);
    }

    internal static Clip? CollectionClip(string name)
    {
        FillCollection();
        return collectionClip.GetValueOrDefault(name);
    }

    internal static AudioHandler CollectionPlayer()
    {
        FillCollection();
        return AudioHandler.Instance;
    }

    static void FillCollection()
    {
        Wake();
        if (!entered.Contains(SoundCollection.Bank))
            Enter(SoundCollection.Bank, SoundCollection.Bank.Clips.Get());
    }

    static bool IsMade(string name) => made.ContainsKey(name) || BankOf(name) != null;

    static SoundBank? BankOf(string name)
    {
        foreach (var bank in Banks.Named)
        {
            if (bank.Has(name))
                return bank;
        }
        return null;
    }

    static void TakeInWhatIsReady()
    {
        foreach (var bank in Banks.All)
            Enter(bank, bank.Clips.Ready);
    }

    static void Enter(SoundBank bank, Clip[]? clips)
    {
        if (clips == null || !entered.Add(bank))
            return;
        if (bank == SoundCollection.Bank)
            EnterCollection(clips);
        else if (bank == Takes.Bank)
            EnterTakes(clips);
        else
            EnterMade(clips);
    }

    static void EnterCollection(Clip[] clips)
    {
        Collection?.Deliver(clips, music: false);
        foreach (var clip in Collection?.sfxClips.OfType<Clip>() ?? [])
            collectionClip.TryAdd(clip.Name, clip);
    }

    static void EnterTakes(Clip[] clips)
    {
        foreach (var variants in clips.GroupBy(clip => clip.Name))
        {
            takes[variants.Key] = [.. variants];
            made[variants.Key] = variants.First();
        }
    }

    static void EnterMade(Clip[] clips)
    {
        foreach (var clip in clips.Where(clip => !IsTake(clip.Name)))
            made.TryAdd(clip.Name, clip);
    }

    static int AnotherOf(int count, Dictionary<string, int> last, string name)
    {
        int pick = Dice.Next(count - 1);
        return last[name] = pick >= last.GetValueOrDefault(name) ? pick + 1 : pick;
    }

    static void ForgetClips()
    {
        made.Clear();
        takes.Clear();
        takeLast.Clear();
        collectionClip.Clear();
        entered.Clear();
    }

    static class Banks
    {
        /// <summary>The takes come first, since they win.</summary>
        public static readonly SoundBank[] Named = [Takes.Bank, UiSounds.Bank, ToolSounds.Bank, FinaleSounds.Bank, FitSounds.Bank];

        public static readonly SoundBank[] All = [.. Named, SoundCollection.Bank];
    }
}
