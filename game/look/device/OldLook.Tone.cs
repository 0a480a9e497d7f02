using static Velmora.Look.WearKind;
using static Velmora.Look.WearWhere;

namespace Velmora.Look;

// Which two kinds of wear a material shows. What looks like work to do is shown only where the job has that work.
public static partial class OldLook
{
    public const float NeutralCap = Ageing.UntaskedCap, NeutralDust = Ageing.UntaskedDust;

    static readonly Dictionary<OldClass, Entry[]> Defaults = new()
    {
        [OldClass.PaintedMetal] = [new(Chipped, 0.85f, Edges), new(Grime, 0.5f, Inside)],
        [OldClass.Steel] = [new(Rust, 0.7f, Edges), new(Grime, 0.45f, Inside)],
        [OldClass.Brass] = [new(Verdigris, 0.85f, Inside)],
        [OldClass.Wood] = [new(Chipped, 0.8f, Edges), new(Faded, 0.45f, Top)],
        [OldClass.Glass] = [new(Dust, 0.7f, All)],
    };

    static readonly (string Task, Entry Wear)[] TaskAge =
    [
        ("wire", new(Rust, 0.75f, Edges)), ("spray", new(Burnt, 0.6f, Inside)), ("sponge", new(Grime, 0.5f, Inside)),
        ("refinish", new(Chipped, 0.85f, Edges)), ("air", new(Dust, 0.6f, Inside)), ("brush", new(Dust, 0.5f, Top)),
    ];

    /// <summary>A part without wear in its record gets that of its class.</summary>
    public static bool ClassDefaults { get; set; } = true;

    /// <summary>Every cleaning tool brings its kind of wear, not only a refinish.</summary>
    public static bool CleanToolAge { get; set; }

    /// <summary>On the amounts of all entries.</summary>
    public static float Boost { get; set; } = 1;

    /// <summary>While the look is applied: each part's tasks, joined by commas, by part id.</summary>
    public static Dictionary<string, string>? Tasks { get; set; }

    public static Vector3 UpOf(string? s) => s switch
    {
        "-y" => Vector3.Down,
        "+x" => Vector3.Right,
        "-x" => Vector3.Left,
        "+z" => Vector3.Forward,
        "-z" => Vector3.Back,
        _ => Vector3.Up,
    };

    public static T Parse<T>(string? s, T d) where T : struct, Enum =>
        Enum.TryParse(s, ignoreCase: true, out T value) && Enum.IsDefined(value) ? value : d;

    public static bool Has(string? tasks, string t) => tasks != null && $",{tasks},".Contains($",{t},", StringComparison.Ordinal);

    public static bool Neutral(WearKind k) => k is Faded or Yellowed or Scratched or Dust;

    /// <summary>Whether one of the tasks deals with this kind.</summary>
    public static bool TaskKind(WearKind k, string? tasks) => k switch
    {
        Rust => Has(tasks, "wire"),
        Chipped or Faded or Yellowed or Scratched => Has(tasks, "refinish"),
        Cracked => Has(tasks, "broken"),
        Burnt => Has(tasks, "spray"),
        Water => Has(tasks, "sponge"),
        Grime => Has(tasks, "sponge") || Has(tasks, "spray"),
        Dust => Has(tasks, "brush") || Has(tasks, "air"),
        _ => false,
    };

    /// <summary>
    /// Whether a part may look unwashed. Where nobody is to clean or refinish it, it is worn at most: who sees dirt wants to scrub it.
    /// </summary>
    public static bool Grubby(string? tasks) => tasks?.Split(',').Any(task => task != "broken") == true;

    /// <summary>Whether the job that is being laid out has no task for the part, so that nobody may take its wear off by hand.</summary>
    public static bool IsNobodys(string id) => Tasks != null && !Tasks.ContainsKey(id);

    /// <summary>Whether a part is cleaned and no more. No sponge mends paint, so it has nothing that cleaning couldn't take away.</summary>
    public static bool Washes(string? tasks) => Grubby(tasks) && !Has(tasks, "refinish");

    /// <summary>What is shown in place of a kind that no task deals with.</summary>
    public static WearKind Substitute(WearKind k) => k switch
    {
        Rust or Chipped or Cracked or Verdigris => Scratched,
        Burnt or Grime => Dust,
        Water => Faded,
        _ => k,
    };

    public static Entry[] NeutralAge(OldClass c) => c switch
    {
        OldClass.PaintedMetal => [new(Faded, 0.35f, Top), new(Scratched, 0.35f, Edges)],
        OldClass.Steel or OldClass.Brass => [new(Scratched, 0.4f, Edges), new(Dust, 0.12f, Top)],
        OldClass.LightPlastic => [new(Yellowed, 0.3f, Top), new(Dust, 0.15f, Top)],
        OldClass.DarkPlastic => [new(Scratched, 0.35f, All), new(Faded, 0.25f, Top)],
        OldClass.ColourPlastic => [new(Faded, 0.4f, Top), new(Scratched, 0.3f, Edges)],
        OldClass.Rubber => [new(Faded, 0.3f, Top)],
        OldClass.Wood => [new(Faded, 0.35f, Top), new(Scratched, 0.3f, Edges)],
        OldClass.Glass => [new(Dust, 0.12f, All)],
        OldClass.Pcb => [new(Dust, 0.15f, Top)],
        OldClass.Fabric => [new(Faded, 0.35f, Top), new(Dust, 0.15f, Top)],
        _ => [],
    };

    public static void Tone(IReadOnlyList<Entry> authored, OldClass cls, string? tasks, out Entry? e0, out Entry? e1)
    {
        List<Entry> list = [.. (authored.Count > 0 ? authored : DefaultsOf(cls))
            .Select(entry => TaskKind(entry.kind, tasks) ? entry : Softened(entry, cls))
            .Where(entry => Neutral(entry.kind) || TaskKind(entry.kind, tasks))];
        foreach (var (task, wear) in TaskAge)
        {
            if ((CleanToolAge || task == "refinish") && Has(tasks, task) && !list.Exists(entry => entry.kind == wear.kind))
                list.Add(wear);
        }
        list = [.. list.OrderBy(entry => !TaskKind(entry.kind, tasks)).Where(entry => entry.ShowsOn(cls))];
        if (list.Count == 0)
            list = [.. NeutralAge(cls).Where(entry => entry.ShowsOn(cls))];

        if (Washes(tasks))
            list = [.. list.Select(entry => Washable(entry, tasks)).Where(entry => entry.ShowsOn(cls)).DistinctBy(entry => entry.kind)];

        bool onlyDusty = authored.Count > 0 && authored.All(entry => entry.kind == Dust);
        if (!onlyDusty && !Washes(tasks) && Suits(Chipped, cls) && !list.Exists(entry => entry.kind == Chipped))
            list.Insert(list.Count > 0 && TaskKind(list[0].kind, tasks) ? 1 : 0, new Entry(Chipped, Ageing.EdgeChip, Edges));
        if (!Grubby(tasks))
            list.RemoveAll(entry => entry.kind is Dust or Chipped or Scratched);
        if (Boost > 1.001f && Grubby(tasks))
            list = list.ConvertAll(entry => entry with { amount = MathF.Min(1, entry.amount * Boost) });

        e0 = list.Count > 0 ? list[0] : null;
        e1 = list.Count > 1 && list[1].kind != list[0].kind ? list[1] : list.Count > 2 ? list[2] : null;
    }

    static Entry[] DefaultsOf(OldClass cls) => ClassDefaults ? Defaults.GetValueOrDefault(cls, []) : [];

    /// <summary>In place of chips, scratches and cracks, the soil that the part's tool takes off; under any other tool it is only dull.</summary>
    static Entry Washable(Entry entry, string? tasks)
    {
        if (entry.kind is not (Chipped or Scratched or Cracked) || (entry.kind == Cracked && TaskKind(Cracked, tasks)))
            return entry;
        var soil = Array.Find(TaskAge, age => Has(tasks, age.Task)).Wear;
        return soil.kind == None ? new(Faded, entry.amount, Auto) : soil with { amount = MathF.Min(entry.amount, soil.amount) };
    }

    static Entry Softened(Entry entry, OldClass cls)
    {
        var kind = Substitute(entry.kind);
        float amount = MathF.Min(entry.amount, cls == OldClass.Glass ? 0.25f : NeutralCap);
        entry = new Entry(kind, amount, kind == entry.kind ? entry.where : Auto, entry.on);
        if (kind != Dust)
            return entry;
        // Dust on something black would look like dirt to clean.
        return cls is OldClass.DarkPlastic or OldClass.Rubber
            ? entry with { kind = Faded, where = Top }
            : entry with { amount = MathF.Min(amount, NeutralDust) };
    }

    /// <param name="on">A word that keeps the entry to one class; see <see cref="OnFits"/>.</param>
    public readonly record struct Entry(WearKind kind, float amount, WearWhere where, string? on = null)
    {
        public bool ShowsOn(OldClass cls) => Suits(kind, cls) && OnFits(on, cls);
    }
}
