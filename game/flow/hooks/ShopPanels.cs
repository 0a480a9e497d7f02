namespace Velmora.Flow;

/// <summary>A panel that isn't built yet: it never opens.</summary>
public abstract class AbsentPanel(GameFlow flow)
{
    protected readonly GameFlow flow = flow;

    public bool IsOpen => false;

    public void Close() { }

    public void Tick(float dt) { }
}

public sealed class ShopPanel(GameFlow flow) : AbsentPanel(flow)
{
    public void Open(string tab) { }

    /// <summary>Opens the tab at its first new item.</summary>
    public void OpenNew(string tab) { }

    public void Preload() { }
}

/// <summary>The note of what is new in the shop. Its answer says whether the player wants to go there.</summary>
public sealed class NewInShopPanel(GameFlow flow) : AbsentPanel(flow)
{
    public void Open(int jobsDone, List<Cosmetics.Opening> openings, Action<bool> done) => done(false);
}

/// <summary>The shop's note about adverts.</summary>
public sealed class NoticePanel(GameFlow flow) : AbsentPanel(flow)
{
    public void Open(Action done) => done();
}

/// <summary>The request for a rating. Its answer is the star's index, -1 for none.</summary>
public sealed class ReviewPanel(GameFlow flow) : AbsentPanel(flow)
{
    public void Open(Action<int> done) => done(-1);
}

public sealed class AccountPanel(GameFlow flow) : AbsentPanel(flow)
{
    /// <summary>Nothing else asks for the player's attention.</summary>
    public Func<bool>? Calm;

    public void Open() { }
}

public sealed class AlbumPanel(GameFlow flow) : AbsentPanel(flow)
{
    public void Open() { }

    public void Snap(Level lv, int jn, string? key, string? name, string customer) { }

    public void FinishFly() { }

    /// <param name="back">The number of the player's own job while a replay runs.</param>
    public void Replaying(int? back, Action onBack) { }
}

public sealed class AccountTag
{
    public void Tick(float dt) { }
}

public static class AdCurtain
{
    public static void Install(Node parent) { }
}
