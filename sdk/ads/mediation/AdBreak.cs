using System.Collections;
using Tarvik.UI;

namespace Tarvik.Ads;

/// <summary>
/// The popup that announces an interstitial, counts down and then starts it. Whatever becomes of the popup, the advert starts once.
/// </summary>
static class AdBreak
{
    /// <summary>It answers the message "UpdateUI" with (float seconds, Action start).</summary>
    public const string Popup = "UIPopupAdBreak";

    /// <summary>Seconds that a popup may take to open, and to start the advert after its countdown.</summary>
    const double OpeningS = 0.5, SlackS = 1;

    /// <param name="fail">When the start throws.</param>
    public static void Before(float seconds, Action start, Action fail)
    {
        bool opened = false, started = false;
        if (UIManager.TryGetInstance() is not { } manager)
        {
            StartOnce();
            return;
        }
        manager.OpenPopup(Popup, popup =>
        {
            opened = true;
            popup.Broadcast<(float, Action)>("UpdateUI", (seconds, StartOnce));
        });
        Routines.Start(Watch());

        void StartOnce()
        {
            if (started)
                return;
            started = true;
            SingleShow.Guard(start, fail);
        }

        IEnumerator Watch()
        {
            double asked = Clock.Real;
            yield return Wait.Until(() => opened || Clock.Real >= asked + OpeningS);
            if (opened)
                yield return Wait.RealSeconds(seconds + SlackS);
            StartOnce();
        }
    }
}
