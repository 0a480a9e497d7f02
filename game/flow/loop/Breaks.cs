/*
 * Decides from the save, the remote values and the state of the flow whether an advert, the
 * banner, the note or the rating page may come up. Full-screen breaks hand back a task that ends
 * when the page closes, or an ended one if an advert or the note is skipped. The banner works
 * apart: FitBanner sets its room on the stage, RefreshBanner switches it. ReviewDue must be asked
 * before ReviewBreak, which opens the page without any check.
 */
using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Flow;

/// <summary>When the player is shown an advert, the banner, the shop's note about adverts, or the request for a rating.</summary>
public sealed class Breaks(GameFlow flow)
{
    const int TearStep = 0, CleanStep = 1, BuildStep = 3;
    const int AfterLastPart = 0, AfterFirstPart = 1;
    const int FiveStars = 4, HighestLowStar = 3;

    /// <summary>The <see cref="GameFlow.token"/> of the job whose first cleaned part has had its advert.</summary>
    int firstCleanAsked = -1;

    (int width, int height) bannerFitSize;

    public bool NoForcedAds => Unattended || Ads.Off;

    bool Unattended => TestPack.Active || flow.studioWon != null || WhoPlays.AutoRun || flow.manual;

    /// <summary>
    /// Wider than NoForcedAds: a replay shows no banner, but FitBanner still keeps the room for
    /// one.
    /// </summary>
    bool Spared => NoForcedAds || flow.Replaying;

    static bool NoteToCome(int jn) => Ads.Offered && !Ads.Off && !Save.Data.noAdsNotice && jn >= RemoteValues.NoAdsMinLevel;

    public TweenTask InterstitialBreak() => Interstitial(MonetizationHooks.WinPlacement);

    TweenTask Interstitial(string placement)
    {
        if (Spared)
            return TweenTask.Done();
        var over = new Signal();
        Ads.ShowInterstitial(placement, over.Fire);
        return over.task;
    }

    /// <summary>One of the ticket's steps has turned done.</summary>
    public void StepDoneAd(int step)
    {
        // The tasks are dropped, so nothing here waits for the advert. Step 2 has none.
        if (step == TearStep)
            Interstitial("InterstitialDisassembled");
        else if (step == CleanStep && RemoteValues.InterCleanedMode == AfterLastPart)
            Interstitial("InterstitialCleaned");
        else if (step == BuildStep && flow.Level is { } level && (level.Queries.HasStyleStep || RemoteValues.InterAssembledNoStyle))
            Interstitial("InterstitialAssembled");
    }

    public void PartCleanedAd(Level lv)
    {
        int mode = RemoteValues.InterCleanedMode;
        // Mode 0 leaves the advert to StepDoneAd, 1 gives one for the job's first cleaned part,
        // and any other value asks at each call.
        if (Spared || lv != flow.Level || mode == AfterLastPart || (mode == AfterFirstPart && firstCleanAsked == flow.token))
            return;
        firstCleanAsked = flow.token;
        Interstitial("InterstitialCleaned");
    }

    public void RetryAfterAd()
    {
        // If another job starts while the advert is up, the token differs and the retry is
        // dropped, or it would restart the wrong job.
        int tok = flow.token;
        Interstitial(MonetizationHooks.RetryPlacement).OnCompleted(() =>
        {
            if (tok == flow.token)
                Retry();
        });
    }

    /// <summary>Starts the job in hand anew; one's own then pays half.</summary>
    public void Retry()
    {
        if (flow.JobEnd.Ending)
            return;
        if (flow.Replaying)
        {
            flow.replayStart = true;
        }
        else if (flow.OwnJob)
        {
            LevelLog.Left(flow.Level, "retry");
            Save.Data.restarted = flow.JobIndex;
            Save.Write();
        }
        flow.StartLevel(flow.JobIndex);
    }

    /// <summary>Reserves the banner's room on the stage, or gives it back.</summary>
    public void FitBanner()
    {
        // Noted before the early return, or RefreshBanner would see an old size and fit again at
        // each call.
        bannerFitSize = (Screen.Width, Screen.Height);
        float room = NoForcedAds ? 0 : Ads.BannerRoom(flow.JobIndex + 1);
        // The tolerance is relative, so rounding alone causes no resize; with 0 on both sides, 0
        // <= 0 returns too.
        if (MathF.Abs(room - BenchWorld.BannerPx) <= 1e-6f * MathF.Max(room, BenchWorld.BannerPx))
            return;
        BenchWorld.BannerPx = room;
        flow.game.Resize(Screen.Width, Screen.Height);
    }

    public void RefitBanner()
    {
        FitBanner();
        RefreshBanner();
    }

    public void RefreshBanner()
    {
        bool show = !Spared && !Puzzles.IsOpen
            && flow is { Level.phase: Phase.Work, StepReady: true, Cinematic: false, Paused: false, OverlayOpen: false, settings.IsOpen: false };
        bool reserved = BenchWorld.BannerPx > 0;
        // Room once reserved is refitted only when the window's size changes, so hiding the banner
        // doesn't shift the stage.
        if (reserved ? bannerFitSize != (Screen.Width, Screen.Height) : show && Ads.BannerRoom(flow.JobIndex + 1) > 0)
            FitBanner();
        if (show != Ads.BannerWanted)
            Ads.Banner(show);
        flow.game.Hud.BannerShade(show && BenchWorld.BannerPx > 0);
    }

    /// <summary>Once in a save's life.</summary>
    public TweenTask AdNoteBreak()
    {
        if (Spared || !NoteToCome(flow.JobIndex + 1))
            return TweenTask.Done();
        // Saved before the note opens, so quitting while it is up doesn't bring it back.
        Save.Data.noAdsNotice = true;
        Save.Write();
        FtueLog.Step("popup_noads_notice");
        var read = new Signal();
        flow.notice.Open(read.Fire);
        return read.task;
    }

    /// <summary>Whether to ask for a rating at the end of the job of this number. Asking counts the job, so ask once.</summary>
    /// <param name="busy">The shop has had its say at this job's end already.</param>
    public bool ReviewDue(int jn, bool busy)
    {
        var save = Save.Data;
        if (Unattended || flow.Replaying || !StoreReview.Offered || save.reviewRated || !RemoteValues.ReviewOn)
            return false;
        if (save.reviewAsks >= RemoteValues.ReviewMax || jn < RemoteValues.ReviewFirstLevel || StoreReview.LastStar > HighestLowStar)
            return false;

        bool due = !busy && !NoteToCome(jn);
        if (save.reviewAsks > 0)
        {
            if (RemoteValues.ReviewEvery < 1)
                return false;
            // Counts the job even when due is false already. With ReviewEvery at 3, the counter
            // goes 1, 2, 3 and the third job asks; if that one is busy, the next has 4 and asks
            // instead.
            due &= ++save.reviewSince >= RemoteValues.ReviewEvery;
        }
        if (due)
            (save.reviewAsks, save.reviewSince) = (save.reviewAsks + 1, 0);
        Save.Write();
        return due;
    }

    public TweenTask ReviewBreak()
    {
        FtueLog.Step("popup_rating");
        var closed = new Signal();
        flow.review.Open(vote =>
        {
            Log.Info($"[review] the rating page closed at the end of job {flow.JobIndex + 1}: vote {vote}");
            // Any other vote leaves reviewRated unset, so ReviewDue may ask again, up to
            // ReviewMax.
            if (vote == FiveStars)
            {
                Save.Data.reviewRated = true;
                Save.Write();
            }
            closed.Fire();
        });
        return closed.task;
    }
}
