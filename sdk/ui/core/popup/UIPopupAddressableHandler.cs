/*
 * Ties a popup's asset handle to its node: Init stores it, and it is released when the component
 * is destroyed.
 */
namespace Tarvik.UI;

/// <summary>Keeps a popup's template for as long as the popup lives.</summary>
public sealed class UIPopupAddressableHandler : Component
{
    AssetHandle? _handle;

    public void Init(AssetHandle handle)
    {
        _handle = handle;
        Log.Info("Handler initialized for: " + (handle.Result as Node)?.Name);
    }

    protected override void OnDestroyed()
    {
        if (_handle is not { IsValid: true })
        {
            Log.Warn("Release skipped, handle invalid." + Node.Name);
            return;
        }
        Log.Info("Released Addressable Popup: " + Node.Name);
        _handle.Release();
    }

    /// <summary>
    /// The copy must not release a handle that it was never given itself.
    /// </summary>
    protected override void OnCopied() => _handle = null;
}
