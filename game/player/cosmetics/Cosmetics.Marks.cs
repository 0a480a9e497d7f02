namespace Velmora.Player;

// The badges that draw the player to the shop: the new mark on what has opened, and the dot for what has become affordable.
public static partial class Cosmetics
{
    /// <summary>New marks dismissed during a developer's preview, which leaves the save alone.</summary>
    static readonly HashSet<string> previewSeen = [];

    static readonly HashSet<string> dotNow = [];

    public static bool NewId(string id, int opens, bool owned) =>
        opens >= 1 && JobsDone >= opens && !owned && !NewSeen(id);

    static bool NewSeen(string id) => Save.Data.newSeen.Contains(id) || previewSeen.Contains(id);

    public static bool IsNew(Item? item) => item is not null && NewId(item.Id, item.opens, Owns(item));
    public static bool IsNew(Pack pack) => NewId(PackId(pack.key), pack.opens, OwnsPack(pack.key));

    public static bool TabNew(string tab) => tab == "packs" ? packs.Any(IsNew) : items.Any(item => item.Tab == tab && IsNew(item));

    public static void MarkNewSeen(IEnumerable<string> ids)
    {
        if (PreviewDone > 0)
            previewSeen.UnionWith(ids);
        else
            Note(Save.Data.newSeen, ids);
    }

    /// <summary>Who begins at a later job, as a tester does, hasn't missed what opened long before it.</summary>
    public static void PassOver(int job)
    {
        const int StillNew = 2;
        if (job > Save.Data.job)
            MarkNewSeen(OpeningIn(0, job - StillNew).Select(static line => line.pack is { } pack ? PackId(pack.key) : line.item!.Id));
    }

    public static bool Unseen(string id) => !Save.Data.shopSeen.Contains(id);

    /// <summary>Also forgets having seen what is no longer affordable, so that it dots again when it next is.</summary>
    public static bool ShopDot()
    {
        dotNow.Clear();
        bool dot = false;
        foreach (var item in items)
            dot |= Affordable(item) && DotSees(item.Id);
        foreach (var pack in packs)
            dot |= AffordablePack(pack) && DotSees(PackId(pack.key));
        if (Save.Data.shopSeen.RemoveAll(static id => !dotNow.Contains(id)) > 0)
            Save.Write();
        return dot;
    }

    public static bool TabDot(string tab) => AffordableAll().Any(entry => entry.tab == tab && Unseen(entry.id));

    /// <summary>The player has seen these while they were affordable.</summary>
    public static void MarkSeen(IEnumerable<string> ids)
    {
        if (PreviewDone <= 0)
            Note(Save.Data.shopSeen, ids);
    }

    static bool DotSees(string id)
    {
        dotNow.Add(id);
        return Unseen(id);
    }

    static void Note(List<string> seen, IEnumerable<string> ids)
    {
        string[] fresh = [.. ids.Except(seen)];
        seen.AddRange(fresh);
        if (fresh.Length > 0)
            Save.Write();
    }
}
