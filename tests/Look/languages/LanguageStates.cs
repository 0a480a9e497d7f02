using Testing;
using Velmora.MiniGames;

namespace Look;

/// <summary>What a player of each language reads, from the day card to the bill, in the game as it ships.</summary>
static class LanguageStates
{
    /// <summary>A job with a puzzle, and a wish for paint.</summary>
    const int Job = 6;

    /// <summary>Shows each state in turn, and names it while it is up.</summary>
    public static IEnumerable<string> All(string language)
    {
        Quality.WithoutCard = true;
        Lang.Set(language);
        Velmora.Player.Save.Data.job = Job;
        App.RunSteps(Startup.WithStory);
        var flow = GameFlow.Instance!;
        Cosmetics.SetPreview(35);
        Rig.Until(() => flow.dayCard.Up);
        Rig.Seconds(1);
        yield return "day";

        TapUntil(flow, () => flow.talk.LineOut);
        yield return "talk";
        TapUntil(flow, () => flow.StepReady);
        Rig.Seconds(1);
        yield return "ticket";

        var level = flow.Level!;
        var repair = level.RepairBench.RepairRequest(level.parts.Find(part => part.broken)!);
        // The radio has the most words on its board.
        (repair.Game, repair.Alive, repair.Done) = ("radio", null, null);
        MiniGames.Open(repair);
        Rig.Seconds(1);
        yield return "puzzle";
        MiniGameView.Current!.Kill();
        Rig.Frames(2);

        flow.settings.Open();
        Rig.Seconds(0.5);
        yield return "settings";
        flow.settings.Close();

        flow.shop.Open("mats");
        Rig.Seconds(0.7);
        yield return "shop";
        flow.shop.Close();

        flow.album.Snap(level, Job + 1, level.data.key, level.data.key, JobInfo.At(Job)!.TicketName);
        flow.album.FinishFly();
        Rig.Frames();
        flow.album.Open();
        Rig.Seconds(0.7);
        yield return "album";
        flow.album.Close();

        var bill = Economy.Invoice(new Economy.Job
        {
            index = Job,
            parts = 12,
            seconds = 60,
            parSeconds = 600,
            repairs = [1, 2],
            bonus = Script20.Bonus("bellclock"),
        });
        flow.bill.Show(bill.lines, bill.total, returned: false);
        Rig.Seconds(3.3);
        yield return "bill";
    }

    static void TapUntil(GameFlow flow, Func<bool> reached) => Rig.Until(() =>
    {
        if (reached())
            return true;
        flow.AutoAdvance();
        return false;
    }, seconds: 90);
}
