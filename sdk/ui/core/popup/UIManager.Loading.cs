/*
 * Opens a popup that isn't known yet. Load waits a frame, asks the catalogue, and hands over to
 * LoadTemplate, which clones a loaded asset, or to LoadScene, which builds the node itself. Both
 * end in OpenPopup, which adds the popup to the known ones. The name stays in _popupLoading until
 * Load ends, so that a second request meanwhile is refused.
 */
using System.Collections;

namespace Tarvik.UI;

// Popups that nobody has opened yet. They are kept, so a second request for one finds it among the known ones.
public sealed partial class UIManager
{
    /// <summary>
    /// Names once found in the catalogue; a later load of one skips the frame's wait and the
    /// lookup.
    /// </summary>
    readonly HashSet<string> _popupFromAddressables = [];
    readonly HashSet<string> _popupLoading = [];

    IEnumerator Load(string popupName, Action<Node>? callback)
    {
        try
        {
            if (!_popupFromAddressables.Contains(popupName))
            {
                // The catalogue answers in the next frame, as loads do.
                yield return null;
                if (PopupCatalogue.HasTemplate(popupName))
                    _popupFromAddressables.Add(popupName);
                else
                    Log.Warn($"Popup '{popupName}' is not in the addressable-asset catalogue: its scene is tried next.");
            }
            yield return _popupFromAddressables.Contains(popupName) ? LoadTemplate(popupName, callback) : LoadScene(popupName, callback);
        }
        finally
        {
            // Also reached when nothing could be opened, so that the name can be requested again.
            _popupLoading.Remove(popupName);
        }
    }

    IEnumerator LoadTemplate(string popupName, Action<Node>? callback)
    {
        var handle = AssetLoader.Load<Node>(popupName);
        yield return handle.Completion;
        if (handle.Status != AssetStatus.Succeeded || handle.Result is not Node { Alive: true } template)
        {
            Log.Warn($"Popup '{popupName}' can't be loaded: its template is missing or broken.");
            yield break;
        }
        var instance = Templates.Clone(template);
        instance.GetOrAdd<UIPopupAddressableHandler>().Init(handle);
        // Known searches by node name, so the copy has to carry the requested one.
        instance.Name = popupName;
        yield return Wait.EndOfFrame;
        // The copy may have been destroyed during the wait.
        if (instance.Alive)
            OpenPopup(instance, callback);
    }

    IEnumerator LoadScene(string popupName, Action<Node>? callback)
    {
        if (PopupCatalogue.SceneOf(popupName) is not { } build)
        {
            Log.Warn($"Popup '{popupName}' has no scene either: nothing opens.");
            yield break;
        }
        yield return Wait.EndOfFrame;
        var popup = build();
        popup.Name = popupName;
        yield return null;
        yield return Wait.EndOfFrame;
        if (popup.Alive)
            OpenPopup(popup, callback);
    }
}
