/*
 * Holds the event names in one place, because sender and listener must use the same string.
 * Constants are compiled into the assemblies that use them, so those need rebuilding after a
 * change.
 */
namespace Tarvik.UI;

/// <summary>The names of the popups' events.</summary>
public static class Const
{
    public const string EVENT_OPEN_POPUP = "tarvik.modules.core.ui_open_popup";
    public const string EVENT_OPEN_POPUP_NAME = "tarvik.modules.core.ui_open_popup_name";
    public const string EVENT_CLOSE_POPUP = "tarvik.modules.core.ui_close_popup";
    public const string EVENT_CLOSE_POPUP_NAME = "tarvik.modules.core.ui_close_popup_name";
    public const string EVENT_ON_OPEN_POPUP = "tarvik.modules.core.ui_on_open_popup";
}
