/*
 * Keeps a static table from ids to slots, so that code which knows only an id can hand over an
 * icon. TryAttach finds the slot, Attach moves the icon in and activates it, and Refresh shows the
 * container only while it has an active child. Children can also change without Attach, so each
 * slot counts its active ones when a frame begins. Slots enter the table when created and leave it
 * when destroyed.
 */
namespace Tarvik.UI;

/// <summary>A place for icons that others find by its name.</summary>
public sealed class UIIconSlot : CanvasPart
{
    static readonly Dictionary<string, UIIconSlot> kSlots = [];

    public string _slotId = "";

    /// <summary>Unless it is set, the slot itself.</summary>
    public CanvasRect? _container;

    public bool _hideIfEmpty = true;

    /// <summary>
    /// No count is ever -1, so the first frame's check always refreshes.
    /// </summary>
    int seenChildren = -1;

    static UIIconSlot() => App.Stopped += kSlots.Clear;

    public static IReadOnlyCollection<string> RegisteredSlotIds => kSlots.Keys;

    public string SlotId => _slotId;

    CanvasRect Container => _container.IfAlive() ?? Rect;

    public static bool TryAttach(string? slotId, Node? icon)
    {
        if (string.IsNullOrEmpty(slotId) || !icon.Exists() || kSlots.GetValueOrDefault(slotId) is not { Alive: true } slot)
            return false;
        slot.Attach(icon);
        return true;
    }

    public static void RefreshAll()
    {
        // Goes through a copy, since a slot that registers or leaves during a Refresh would
        // otherwise break the enumeration.
        foreach (var slot in kSlots.Values.ToArray())
            slot.Refresh();
    }

    public void Attach(Node icon)
    {
        icon.SetParent(Container.Node);
        icon.Active = true;
        Refresh();
    }

    /// <summary>An empty container hides.</summary>
    public void Refresh()
    {
        if (Alive && _hideIfEmpty)
            Container.Node.Active = Container.Node.Children.Any(static child => child.Active);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // A slot that hides itself has no ticks.
        App.FrameBegan += RefreshOnChange;
        if (_slotId == "")
        {
            Log.Error($"UIIconSlot on '{Node.Name}' has no slotId.");
            return;
        }
        if (kSlots.GetValueOrDefault(_slotId) is { Alive: true })
            Log.Error($"UIIconSlot: duplicate slotId '{_slotId}'.");
        // With a duplicate id the later slot takes the entry, and TryAttach no longer reaches the
        // earlier one.
        kSlots[_slotId] = this;
        Refresh();
    }

    protected override void OnDestroyed()
    {
        App.FrameBegan -= RefreshOnChange;
        // The entry may belong to a later slot with the same id, which must stay registered.
        if (kSlots.GetValueOrDefault(_slotId) == this)
            kSlots.Remove(_slotId);
    }

    void RefreshOnChange()
    {
        int children = 0;
        foreach (var child in Container.Node.Children)
            children += child.Active ? 1 : 0;
        // Comparing counts is enough: swapping one active child for another changes nothing in
        // whether there is any.
        if (children != seenChildren)
            Refresh();
        seenChildren = children;
    }
}
