using System.Collections;
using Tarvik.UI;

namespace Tarvik.Ads;

/// <summary>Warns the player of an advert that nobody asked for: the popup "UIPopupAdBreak" counts down, and then the advert shows.</summary>
public static class AdBreak
{
    public const string PopupName = "UIPopupAdBreak";

    /// <summary>A popup that hasn't opened by then won't.</summary>
    const double OpeningSeconds = 1;

    /// <summary>Runs <paramref name="show"/> exactly once, whatever becomes of the popup.</summary>
    public static void Before(float seconds, Action show) => Routines.Start(CountDown(seconds, show));

    static IEnumerator CountDown(float seconds, Action show)
    {
        Node? popup = null;
        bool late = false, over = false;
        UIWrapper.OpenPopup(PopupName, node =>
        {
            if (late)
            {
                UIWrapper.ClosePopup(node);
                return;
            }
            popup = node;
            if (node.AllUnder<IAdBreakPopup>().FirstOrDefault() is { } counter)
                counter.UpdateUI(seconds, () => over = true);
            else
                over = true;
        });
        for (double end = Clock.Real + OpeningSeconds; popup == null && UIManager.TryGetInstance() != null && Clock.Real < end;)
            yield return null;
        late = popup == null;
        // Somebody else may close it before its time.
        while (!late && !over && popup is { Alive: true, ActiveInScene: true })
            yield return null;
        show();
    }
}

/// <summary>A component of the popup that counts down.</summary>
public interface IAdBreakPopup
{
    void UpdateUI(float seconds, Action countedDown);
}
