/*
 * Keeps a row of pooled reward items for a list of configs. SetUp has Spawn clear the old row and
 * fetch new items, fills them, drops those with an amount below one if asked to, and puts
 * separators between the rest. Whoever calls Spawn alone has to call LayoutSeparators as well to
 * get separators. ActiveItems is what these steps share, and Spawn starts it anew.
 */
namespace Tarvik.UI;

/// <summary>A row of reward items, on request with something between them.</summary>
public sealed class UIRewardItemPool : CanvasPart
{
    /// <summary>Unless it is set, the one on the same node.</summary>
    public PoolHandler? _poolHandler;

    public bool _skipZeroQuantity = true;
    public bool _useSeparator;

    /// <summary>The separator's template is one of the handler's.</summary>
    public string _separatorKey = "separator";

    List<Node> _separators = [];

    /// <summary>Those that show, in their order.</summary>
    public List<UIRewardItem> ActiveItems { get; private set; } = [];

    PoolHandler Handler => _poolHandler.IfAlive() ?? (_poolHandler = Node.GetOrAdd<PoolHandler>());

    public void SetUp<T>(IReadOnlyList<T> configs, Action<UIRewardItem, T> setup, Func<int, string?>? keySelector = null)
    {
        Spawn(configs.Count, keySelector);
        // Filling comes before dropping: the test below needs the Amount that the setup writes,
        // and a removal would shift the indexes against the configs.
        for (int i = 0; i < ActiveItems.Count; i++)
            setup(ActiveItems[i], configs[i]);
        // Runs backwards, so that a removal moves only items already checked. Of the amounts 5, 0,
        // 3 it leaves 5, 3.
        for (int i = ActiveItems.Count - 1; i >= 0 && _skipZeroQuantity; i--)
        {
            if (ActiveItems[i].Amount >= 1)
                continue;
            ActiveItems[i].Node.Active = false;
            ActiveItems.RemoveAt(i);
        }
        LayoutSeparators();
    }

    public void Spawn(int count, Func<int, string?>? keySelector = null)
    {
        Clear();
        if (keySelector != null)
            Handler.Init(count, keySelector);
        else
            Handler.Init(count);
        foreach (var item in Handler.Items.Take(count))
        {
            if (item.Get<UIRewardItem>() is not { } reward)
                continue;
            item.OwnScale = Vector3.One;
            // Each goes to the end in turn, so the order on screen follows the handler's.
            item.SiblingIndex = int.MaxValue;
            ActiveItems.Add(reward);
        }
    }

    public void Clear()
    {
        Handler.Clear();
        ActiveItems.Clear();
        _separators.Clear();
    }

    public void LayoutSeparators()
    {
        if (!_useSeparator || ActiveItems.Count == 0)
            return;
        Handler.GetPrefab(_separatorKey)?.Active = false;
        var parent = ActiveItems[0].Node.Parent;
        for (int i = 0; i < ActiveItems.Count; i++)
        {
            // Items and separators go to the end by turns: three items give item, separator, item,
            // separator, item. If the handler has no separator to give, the items still line up.
            ActiveItems[i].Node.SiblingIndex = int.MaxValue;
            if (i == ActiveItems.Count - 1 || Handler.Spawn(_separatorKey) is not { } separator)
                continue;
            separator.SetParent(parent);
            separator.SiblingIndex = int.MaxValue;
            _separators.Add(separator);
        }
    }

    /// <summary>
    /// A copy starts with empty lists of its own, so that it doesn't take the original's items for
    /// its own.
    /// </summary>
    protected override void OnCopied()
    {
        base.OnCopied();
        (ActiveItems, _separators) = ([], []);
    }
}
