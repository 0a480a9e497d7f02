/*
 * Keeps known popups in one list, to be found by their node's name, and open ones in a stack.
 * Opening by name takes a known popup or starts a load; both ways end in the UIPopup overload,
 * which puts it on top, shows it and broadcasts its messages. Closing hides it and makes the
 * highest visible one left the current one. Menus are handled apart from the stack: opening one
 * hides the one before. Destroyed objects can linger in the lists, so lookups check Alive.
 */
namespace Tarvik.UI;

/// <summary>Shows one menu at a time, and any number of popups over each other, the one opened last on top.</summary>
public sealed partial class UIManager : Singleton<UIManager>
{
    public Action? onUIPopupBeforeOpen, onUIPopupBeforeClose;

    /// <summary>After a popup has opened or closed, and after the stack was cleared.</summary>
    public Action? onUIPopupChanged;

    public List<UIMenu> menus = [];
    public UIMenu? currentActiveMenu;
    public List<UIPopup> popups = [];

    /// <summary>The one opened last; after a close, the highest that is visible.</summary>
    public UIPopup? currentActivePopup;

    /// <summary>Every open popup lies under it.</summary>
    public CanvasRect? rootStorePopup;

    /// <summary>The lowest first.</summary>
    readonly List<UIPopup> stackPopups = [];

    public override int Order => -999;

    public bool IsFreeUIPopupFullScreen => !Stack().Exists(static popup => popup.isFullScreen);
    public bool IsFreeUIPopupHalfScreen => !Stack().Exists(static popup => popup.isHalfScreen);

    public void OpenMenu(string menuName) => OpenMenu(menus.Find(menu => menu.Alive && menu.Node.Name == menuName));

    public void OpenMenu(UIMenu? menu)
    {
        if (!menu.Exists() || !menus.Contains(menu))
            return;
        var before = currentActiveMenu.IfAlive();
        Show(menu);
        // Opening the current menu again must not hide it. The field is compared, not the
        // argument, because a listener may have changed the menu during Show.
        if (before != null && before != currentActiveMenu)
            before.ChangeVisibility(false);
    }

    public void OpenMenu_Stack(string menuName)
    {
        var before = currentActiveMenu.IfAlive();
        if (before?.Node.Name == menuName)
            return;
        OpenMenu(menuName);
        // An unknown name leaves the old menu current, and without this check that menu would
        // become its own previousMenu.
        if (currentActiveMenu.Exists() && currentActiveMenu != before)
            currentActiveMenu.previousMenu = before;
    }

    public void NextMenu() => OpenMenu(currentActiveMenu.IfAlive()?.nextMenu);

    public void OpenPopup(string popupName, Action<Node>? callback = null)
    {
        // Add returns false while the name is still loading; that second request is dropped
        // together with its callback.
        if (Known(popupName) is { } popup)
            OpenPopup(popup, callback);
        else if (_popupLoading.Add(popupName))
            StartRoutine(Load(popupName, callback));
        else
            Log.Warn($"Popup '{popupName}' is already loading.");
    }

    /// <summary>Takes the node as a popup that it knows from now on.</summary>
    public void OpenPopup(Node popup, Action<Node>? callback = null)
    {
        var adopted = popup.Get<UIPopup>() ?? popup.Add<UIPopup>();
        popups.Add(adopted);
        OpenPopup(adopted, callback);
    }

    public void OpenPopup(UIPopup popup, Action<Node>? callback = null)
    {
        onUIPopupBeforeOpen?.Invoke();
        if (!popup.Alive)
            return;
        currentActivePopup = popup;
        // Taken out first, so that a popup opened again moves to the top instead of being listed
        // twice: [A, B] becomes [B, A] when A is opened.
        stackPopups.Remove(popup);
        stackPopups.Add(popup);
        Store(popup);
        // Drawn last among its siblings, and so above them. It has to follow Store, which may
        // change the parent.
        popup.Node.SiblingIndex = int.MaxValue;

        // Read before MarkStarted below. A first opening runs OnUIPopupAwake, the callback,
        // OnUIPopupEnable and OnUIPopupStart in that order; a later one only the callback and
        // OnUIPopupEnable.
        bool first = !popup.HasStarted;
        popup.ChangeVisibility(true);
        if (first)
            popup.Node.Broadcast("OnUIPopupAwake");
        callback?.Invoke(popup.Node);
        popup.Node.Broadcast("OnUIPopupEnable");
        if (first)
        {
            popup.MarkStarted();
            popup.Node.Broadcast("OnUIPopupStart");
        }
        onUIPopupChanged?.Invoke();
    }

    public void ClosePopup(string popupName)
    {
        if (Known(popupName) is { } popup)
            ClosePopup(popup);
        else
            Log.Warn($"Popup '{popupName}' not found in list.");
    }

    public void ClosePopup(UIPopup popup)
    {
        onUIPopupBeforeClose?.Invoke();
        if (popup.Alive)
            popup.ChangeVisibility(false);
        stackPopups.Remove(popup);
        currentActivePopup = GetTopMostPopupStack();
        if (currentActivePopup != null)
            Store(currentActivePopup);
        onUIPopupChanged?.Invoke();
    }

    public void CloseAllPopup()
    {
        // What a listener opens meanwhile stays open.
        UIPopup[] open = [.. Stack()];
        foreach (var popup in open.Reverse())
            ClosePopup(popup);
    }

    /// <summary>Hides nothing.</summary>
    public void ClearAllStack()
    {
        stackPopups.Clear();
        onUIPopupChanged?.Invoke();
    }

    /// <summary>
    /// Passes over popups that are in the stack but hidden; null when none is visible.
    /// </summary>
    public UIPopup? GetTopMostPopupStack() => Stack().FindLast(static popup => popup.visible);

    /// <summary>The lowest first.</summary>
    public List<UIPopup> GetAllPopupStack() => Stack();

    public int GetNumPopupStack() => Stack().Count;

    public void OpenUI(string nameUI)
    {
        // A menu wins over a popup of the same name. Unlike OpenPopup with a name, this loads
        // nothing that isn't known.
        if (menus.Exists(menu => menu.Alive && menu.Node.Name == nameUI))
            OpenMenu(nameUI);
        else if (Known(nameUI) is { } popup)
            OpenPopup(popup);
        else
            Log.Error("Can't find UI named: " + nameUI);
    }

    public void Test_OpenPopup(UIPopup popup) => OpenPopup(popup);

    protected override void OnCreated()
    {
        base.OnCreated();
        if (!currentActiveMenu.Exists() && menus.Find(static menu => menu.Alive) is { } first)
            Show(first);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        (menus, popups) = ([], []);
    }

    void Show(UIMenu menu)
    {
        currentActiveMenu = menu;
        menu.Node.Active = true;
        menu.ChangeVisibility(true);
    }

    void Store(UIPopup popup)
    {
        // Without a root the popup stays where it is; one already under the root keeps its scale
        // and position.
        if (!rootStorePopup.Exists() || popup.Node.Parent == rootStorePopup.Node)
            return;
        popup.Node.SetParent(rootStorePopup.Node);
        popup.Rect.Scale = Vector2.One;
        popup.Rect.SetOffsets(Vector2.Zero, Vector2.Zero);
        popup.Rect.Position = Vector2.Zero;
    }

    UIPopup? Known(string name) => popups.Find(popup => popup.Alive && popup.Node.Name == name);

    /// <summary>Without those that were destroyed while they were open.</summary>
    List<UIPopup> Stack()
    {
        // Cleans up on each read, so that callers find only living popups. They get the manager's
        // own list, not a copy: changing it changes the stack.
        stackPopups.RemoveAll(static popup => !popup.Alive);
        return stackPopups;
    }
}
