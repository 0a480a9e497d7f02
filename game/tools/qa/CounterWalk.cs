using System.Collections;

namespace Velmora.Tools;

/// <summary>What waits for the player away from the bench.</summary>
public enum Awaits { Nothing, Comic, DayCard, Talk, Parcel, Done, News, Bill }

/// <summary>
/// Leads a customer through the counter, from card to bench or from bench to bill. Each automatic player says how it answers what waits
/// for it.
/// </summary>
public static class CounterWalk
{
    /// <summary>A routine: one answer after the other. Where there is none, a frame passes.</summary>
    public static IEnumerator Until(Func<bool> over, GameFlow flow, Func<Awaits, IEnumerator?> answer)
    {
        while (!over())
            yield return answer(Now(flow));
    }

    static Awaits Now(GameFlow flow) =>
        flow.comic.Up ? Awaits.Comic
        : flow.dayCard.Up ? Awaits.DayCard
        : flow.talk.LineOut ? Awaits.Talk
        : flow.counter.ParcelStage != null ? Awaits.Parcel
        : flow.extras.DoneShown ? Awaits.Done
        : flow.newIn.IsOpen ? Awaits.News
        : flow.bill.Up ? Awaits.Bill
        : Awaits.Nothing;
}
