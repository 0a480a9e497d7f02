/*
 * Keeps a mark in step with an on/off state and lets a group switch the other toggles off when one
 * goes on. Taps and assignments go through IsOn, which raises ValueChanged only on a real change.
 * Toggles that the group switches off change silently, so their listeners aren't told.
 */
namespace Tarvik.UI;

/// <summary>Of its toggles one is on.</summary>
public sealed class ToggleGroup : Component
{
    readonly List<Toggle> toggles = [];

    internal void Add(Toggle toggle) => toggles.Add(toggle);

    internal void SwitchOffOthers(Toggle on)
    {
        // Destroyed toggles don't sign off from the group; they are dropped here, before the rest
        // are touched.
        toggles.RemoveAll(static toggle => !toggle.Alive);
        foreach (var toggle in toggles.ToArray())
        {
            if (toggle != on)
                toggle.SetIsOnWithoutNotify(false);
        }
    }
}

/// <summary>A mark that is switched by a tap. One of a group can't be tapped off.</summary>
public sealed class Toggle : CanvasPart
{
    /// <summary>Shows only while it is on.</summary>
    public Graphic? Mark;

    PointerTarget? target;

    public event Action<bool>? ValueChanged;

    public ToggleGroup? Group
    {
        get;
        set
        {
            field = value;
            value?.Add(this);
        }
    }

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (value == isOn)
                return;
            SetIsOnWithoutNotify(value);
            ValueChanged?.Invoke(value);
        }
    }

    bool isOn;

    public void SetIsOnWithoutNotify(bool on)
    {
        isOn = on;
        Mark.IfAlive()?.Enabled = on;
        // Only switching on reaches the group, so the calls it makes with false end here.
        if (on)
            Group.IfAlive()?.SwitchOffOthers(this);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Mark.IfAlive()?.Enabled = isOn;
        // The click is subscribed once, however often the component is enabled again.
        if (target.Exists())
            return;
        target = Node.GetOrAdd<PointerTarget>();
        // In a group the result is true even when the toggle is already on, so the setter returns
        // early and nothing changes. Without a group the tap inverts the state.
        target.Clicked += () => IsOn = !isOn || Group.Exists();
    }

    protected override void OnCopied()
    {
        // With target cleared, the copy subscribes to its own node's clicks when it is enabled.
        base.OnCopied();
        (target, ValueChanged) = (null, null);
    }
}
