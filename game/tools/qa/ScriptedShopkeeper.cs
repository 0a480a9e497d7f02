using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// The scripted player away from the bench: it reads the comic, hears the customer out, opens the parcel, presses Done and reads the bill.
/// Like <see cref="ScriptedPlayer"/>, it changes nothing except through the screen.
/// </summary>
public sealed class ScriptedShopkeeper(GameFlow flow, Fingertip finger)
{
    /// <summary>Seconds for one way from card to bench, or from bench to card.</summary>
    const float LongestWay = 180;

    public ScriptedShopkeeper(GameFlow flow) : this(flow, new Fingertip()) { }

    /// <summary>Names each moment worth a look, as often as it comes.</summary>
    public event Action<string>? Reached;

    /// <summary>Why it gave up; null while it hasn't.</summary>
    public string? Failure { get; private set; }

    Vector2 Middle => new(flow.World.w / 2, flow.World.h / 2);

    /// <summary>A routine: until the job is in the player's hands, or there is none.</summary>
    public IEnumerator ToTheBench() =>
        Serve(() => (flow.StepReady && !flow.JobEnd.Ending) || flow.NoJobsUp, "the job doesn't reach the bench");

    /// <summary>A routine: from the win until the job is paid and its bill has gone.</summary>
    public IEnumerator ThroughTheBill()
    {
        int tok = flow.token;
        return Serve(() => flow.token != tok || (flow.JobEnd.jobWon && !flow.bill.Up), "the job isn't paid");
    }

    IEnumerator Serve(Func<bool> arrived, string otherwise)
    {
        double end = Clock.Real + LongestWay;
        yield return CounterWalk.Until(() => arrived() || Clock.Real > end, flow, Answer);
        if (!arrived())
            Failure ??= otherwise;
    }

    IEnumerator? Answer(Awaits awaits)
    {
        if (awaits == Awaits.DayCard && !flow.dayCard.Dropping)
            Reached?.Invoke("day");
        return awaits switch
        {
            Awaits.Comic when !flow.comic.Finished.IsCompleted => Tap("comic", 0.9f, () => flow.comic.Up ? Middle : null),
            Awaits.Talk => Tap(flow.JobEnd.Ending ? "thanks" : "customer", 0.4f, () => flow.talk.Open ? Middle : null),
            Awaits.Parcel => Tap("parcel", 0.6f, () => flow.counter.ParcelStage),
            Awaits.Done => Tap("done", 0.6f, () => flow.extras.DoneShown ? flow.extras.DoneCentre : null),
            Awaits.News => Tap("news", 1.2f, () => flow.newIn.CloseCentre),
            Awaits.Bill => ReadBill(),
            _ => null,
        };
    }

    /// <summary>It goes by itself.</summary>
    IEnumerator ReadBill()
    {
        yield return Wait.RealSeconds(3);
        Reached?.Invoke("bill");
        yield return Wait.Until(() => !flow.bill.Up);
    }

    /// <summary>Looks for a while, then taps what is still there.</summary>
    IEnumerator Tap(string moment, float look, Func<Vector2?> stagePoint)
    {
        yield return Wait.RealSeconds(look);
        if (stagePoint() is not { } point)
            yield break;
        Reached?.Invoke(moment);
        yield return finger.Tap(flow.World.ToScreen(point));
    }
}
