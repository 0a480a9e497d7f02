/*
 * Forwards popup calls to the manager that Current finds, and drops them when there is none.
 * Queries then answer as if no popup were open: both free checks give true, the stack is empty and
 * its count is 0. Manager goes through Instance instead, so reading it can bring a manager about,
 * which the other members don't do.
 */
namespace Tarvik.UI;

/// <summary>The popups, for modules that don't know whether there is a manager. Without one nothing opens, and no callback comes.</summary>
public static class UIWrapper
{
    // A subscription made before there is a manager is lost.
    public static event Action onPopupChanged
    {
        add => Ask(manager => manager.onUIPopupChanged += value);
        remove => Ask(manager => manager.onUIPopupChanged -= value);
    }

    public static event Action onPopupBeforeOpen
    {
        add => Ask(manager => manager.onUIPopupBeforeOpen += value);
        remove => Ask(manager => manager.onUIPopupBeforeOpen -= value);
    }

    public static event Action onPopupBeforeClose
    {
        add => Ask(manager => manager.onUIPopupBeforeClose += value);
        remove => Ask(manager => manager.onUIPopupBeforeClose -= value);
    }

    /// <summary>Made empty when there is none.</summary>
    public static UIManager Manager => UIManager.Instance;

    public static bool IsFree_UIPopupFullScreen => Current?.IsFreeUIPopupFullScreen ?? true;
    public static bool IsFree_UIPopupHalfScreen => Current?.IsFreeUIPopupHalfScreen ?? true;

    /// <summary>
    /// Looked up anew at each use, so a manager that appears later is found from then on.
    /// </summary>
    static UIManager? Current => UIManager.TryGetInstance();

    public static void OpenPopup(string name, Action<Node>? callback = null) => Current?.OpenPopup(name, callback);
    public static void OpenPopup(Node popup, Action<Node>? callback = null) => Current?.OpenPopup(popup, callback);
    public static void ClosePopup(string name) => Current?.ClosePopup(name);
    /// <summary>
    /// Closes by name, not by identity; without a manager the node isn't even read.
    /// </summary>
    public static void ClosePopup(Node popup) => Current?.ClosePopup(popup.Name);
    public static void CloseAllPopup() => Current?.CloseAllPopup();

    /// <summary>The lowest first.</summary>
    public static List<Node> GetAllPopupStack() => Current?.GetAllPopupStack().Select(popup => popup.Node).ToList() ?? [];

    /// <summary>
    /// Judges the first popup of that name, counted from the lowest; false when it is in the stack
    /// but hidden.
    /// </summary>
    public static bool IsPopupStackActiveInHierarchy(string namePopup) =>
        Current?.GetAllPopupStack().FirstOrDefault(popup => popup.Node.Name == namePopup)?.Node.ActiveInScene ?? false;

    public static int GetNumberPopupStack() => Current?.GetNumPopupStack() ?? 0;

    static void Ask(Action<UIManager> request)
    {
        if (Current is { } manager)
            request(manager);
    }
}
