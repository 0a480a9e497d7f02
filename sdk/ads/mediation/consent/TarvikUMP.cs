/*
 * Runs the consent step as a chain of routines. InitUmp requests the consent state, waits a
 * limited time and lets the form show if one is required; FormGone then saves the outcome and
 * reports it. A missing consent service, an error, a timeout and a finished form lead alike to
 * TellComplete, which emits the event that ends the step. Reports to the analytics run beside this
 * chain and don't hold it up.
 */
using System.Collections;
using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>
/// Asks for the advertising consent once a run, where one is needed, before any advert network starts. However that goes, it ends with
/// the event for which the networks wait.
/// </summary>
public sealed class TarvikUMP : AutoSingleton<TarvikUMP>
{
    public const string TARVIK_UMP_IS_IN_EUROPE = "tarvik_ump_is_in_europe";
    public const string TARVIK_UMP_HAS_CONSENT = "tarvik_ump_has_consent";
    public const string TARVIK_UMP_COMPLETE = Services.Const.UMP_COMPLETE_EVENT;

    const string _IABTCF_PURPOSE_CONSENTS = "IABTCF_PurposeConsents";
    const int _PURPOSE_STORE_ACCESS_INDEX = 0, _PURPOSE_PERSONALISED_ADS_INDEX = 3;
    const float AnswerSeconds = 5;

    /// <summary>While the game builds its first screen, a frame lasts for seconds, and no answer can come in.</summary>
    const float LongestFrame = 0.1f;

    const double _BIG_DATA_WAIT_SECONDS = 60;

    public static void AutoCreate() => _ = Instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        // A second copy of the singleton must not ask again, so the routine starts just for the
        // registered instance.
        if (Instance == this)
            StartRoutine(InitUmp());
    }

    IEnumerator InitUmp()
    {
        AdNetworks.MobileAds?.EventsOnMainThread = true;
        yield return null;
        if (AdNetworks.Consent is not { } consent)
        {
            StartRoutine(TellComplete());
            yield break;
        }

        bool handled = false, fired = false;
        string? error = null;
        consent.Update(fault =>
        {
            // The first answer counts. Once the wait below has given up, handled is already true
            // and a late answer changes nothing.
            if (!handled)
                (handled, fired, error) = (true, true, fault);
        });
        // A frame takes at most 0.1 seconds off the 5, so a frame of 3 seconds costs 0.1 and the
        // answer has at least some 50 frames to come in.
        for (float left = AnswerSeconds; !fired && left > 0; left -= MathF.Min(Clock.UnscaledDelta, LongestFrame))
            yield return null;
        // A later answer comes too late.
        handled = true;
        if (!fired || error != null)
        {
            StartRoutine(TellComplete());
            yield break;
        }

        // Read before the form opens, because the player's answer can change the status.
        if (consent.Status == ConsentStatus.Required)
            StartRoutine(Report(ReportPrompt));
        consent.ShowFormIfRequired(fault => FormGone(consent, fault));
    }

    void FormGone(IConsent consent, string? error)
    {
        // Started before the error check and the saving, so that neither can keep the event from
        // being sent.
        StartRoutine(TellComplete());
        if (error != null)
            return;
        var status = consent.Status;
        Saving.Try("the advertising consent", () =>
        {
            SaveLoadHandler.Save(TARVIK_UMP_IS_IN_EUROPE, status == ConsentStatus.Required);
            SaveLoadHandler.Save(TARVIK_UMP_HAS_CONSENT, status == ConsentStatus.Obtained);
        });
        if (status is ConsentStatus.Required or ConsentStatus.Obtained)
            StartRoutine(Report(() => ReportAnswer(consent.ReadString(_IABTCF_PURPOSE_CONSENTS))));
    }

    static IEnumerator TellComplete()
    {
        yield return Wait.EndOfFrame;
        GameEvent<bool>.Emit(TARVIK_UMP_COMPLETE, false);
    }

    static void ReportPrompt()
    {
        TarvikBigDataController.Consent.OnPrompt(PromptPermission.AdsConsent, PromptKind.System, PromptTrigger.FirstOpen);
        TarvikBigDataController.Ftue.OnLoadStep(LoadKind.App, LoadStep.ConsentShown);
    }

    static void ReportAnswer(string purposes)
    {
        // The string holds one character per purpose, counted from 0, so a length of at least 4 is
        // needed. "1001" reports true, "1000" reports false, and "1" or an empty string reports
        // nothing.
        if (purposes.Length > _PURPOSE_PERSONALISED_ADS_INDEX)
        {
            TarvikBigDataController.App.ReportAdsConsent(
                purposes[_PURPOSE_STORE_ACCESS_INDEX] == '1' && purposes[_PURPOSE_PERSONALISED_ADS_INDEX] == '1');
        }
    }

    /// <summary>The analytics may still be starting.</summary>
    static IEnumerator Report(Action report)
    {
        // Looks once a frame for the analytics and runs the report once. After 60 seconds without
        // them the report is dropped.
        for (double end = Clock.Real + _BIG_DATA_WAIT_SECONDS; Clock.Real <= end;)
        {
            if (MySingletonService.TryGetInstance<TarvikBigDataController>(out _))
            {
                report();
                yield break;
            }
            yield return null;
        }
    }
}
