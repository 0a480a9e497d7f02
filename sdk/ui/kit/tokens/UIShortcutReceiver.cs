/*
 * While enabled, listens to four events that carry a button's node, and moves the button into the
 * left, right or expand layout or switches it off. Only the expand layout hides when it has no
 * active child; that is worked out anew on enabling, after an addition to it and after every
 * removal. OnDisabled has to mirror OnEnabled, with the same names and handlers.
 */
namespace Tarvik.UI;

/// <summary>The home screen's places for the buttons that modules announce.</summary>
public sealed class UIShortcutReceiver : Component
{
    public const string EVENT_UI_HOME_SHORTCUT_ADD_SHORTCUT_LEFT = "tarvik.modules.ui.home_shortcut_add_left";
    public const string EVENT_UI_HOME_SHORTCUT_ADD_SHORTCUT_RIGHT = "tarvik.modules.ui.home_shortcut_add_right";
    public const string EVENT_UI_HOME_ADD_SHORTCUT_EXPAND = "tarvik.modules.ui.home_shortcut_add_expand";
    public const string EVENT_UI_HOME_SHORTCUT_REMOVE = "tarvik.modules.ui.home_shortcut_remove";

    public CanvasRect? layoutLeft, layoutRight, layoutExpand;
    public bool hideLayoutExpandIfNoChild = true;

    protected override void OnEnabled()
    {
        GameEvent<Node>.Register(EVENT_UI_HOME_SHORTCUT_ADD_SHORTCUT_LEFT, AddLeft, this);
        GameEvent<Node>.Register(EVENT_UI_HOME_SHORTCUT_ADD_SHORTCUT_RIGHT, AddRight, this);
        GameEvent<Node>.Register(EVENT_UI_HOME_ADD_SHORTCUT_EXPAND, AddExpand, this);
        GameEvent<Node>.Register(EVENT_UI_HOME_SHORTCUT_REMOVE, Remove, this);
        Refresh();
    }

    protected override void OnDisabled()
    {
        GameEvent<Node>.Unregister(EVENT_UI_HOME_SHORTCUT_ADD_SHORTCUT_LEFT, AddLeft, this);
        GameEvent<Node>.Unregister(EVENT_UI_HOME_SHORTCUT_ADD_SHORTCUT_RIGHT, AddRight, this);
        GameEvent<Node>.Unregister(EVENT_UI_HOME_ADD_SHORTCUT_EXPAND, AddExpand, this);
        GameEvent<Node>.Unregister(EVENT_UI_HOME_SHORTCUT_REMOVE, Remove, this);
    }

    static void Add(Node button, CanvasRect? layout)
    {
        // Without a layout or a living button the event does nothing: the button keeps its parent
        // and its active state.
        if (!layout.Exists() || !button.Alive)
            return;
        ObjectPool.Move(button, layout.Node);
        button.Active = true;
    }

    void AddLeft(Node button) => Add(button, layoutLeft);

    void AddRight(Node button) => Add(button, layoutRight);

    void AddExpand(Node button)
    {
        // Refresh has to follow, because Add is what makes the button active and so gives the
        // layout a reason to show.
        Add(button, layoutExpand);
        Refresh();
    }

    void Remove(Node button)
    {
        // The button stays where it is, merely inactive, whichever layout holds it. That is why
        // Refresh looks for active children: with two buttons in the expand layout, removing one
        // keeps it shown and removing the second hides it.
        button.Active = false;
        Refresh();
    }

    void Refresh()
    {
        if (hideLayoutExpandIfNoChild && layoutExpand.Exists())
            layoutExpand.Node.Active = layoutExpand.Node.Children.Any(static child => child.Active);
    }
}
