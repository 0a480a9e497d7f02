namespace Velmora.Bench;

// Whoever asked for a part and takes out what was in its way is led on to the next thing, until the part itself is free. Nobody has to ask
// again after each. It is done by glow, and at most by a name: "first" would sound like one more refusal, right after a move that was right.
public sealed partial class Refusals
{
    /// <summary>After so many seconds the player has something else in mind.</summary>
    const float LeadsFor = 25;

    /// <summary>The part that the player asked for.</summary>
    Part? wanted;

    /// <summary>What was free in its way, and when; nothing for a part that only has to come to rest.</summary>
    List<Part> inWay = [];
    float askedAt;

    void RememberWish(Part part, List<Part> free) => (wanted, inWay, askedAt) = (part, free, level.time);

    /// <summary>A part that still moves glows as soon as it lies still.</summary>
    public void ShowOnceStill(Part part) => RememberWish(part, []);

    /// <summary>Whoever asks about something else has been answered, and the device must not turn away from that.</summary>
    void ForgetWish() => wanted = null;

    public void TickWish()
    {
        bool stillBlocked = inWay.Count > 0 && !inWay.Exists(static first => !first.inDevice);
        if (wanted is not { } part || stillBlocked || level.AnyBusy || level.Hands.HandsBusy)
            return;
        wanted = null;
        if (!part.inDevice || !level.AtDevice || level.Assembling || level.index == 0 || level.time - askedAt > LeadsFor)
            return;
        if (level.Order.FreeOnWay(part) is [_, ..] next)
        {
            RememberWish(part, next);
            // Only a device that turns needs a word, or nobody knows why it does.
            if (!next.Exists(EasyToFind))
            {
                var shown = ShowingBest(next);
                Say(Wording.Capital(Names(shown, outWay: true)));
                PointAt(shown);
            }
            Guide(next);
        }
        else
        {
            Guide([part]);
        }
    }
}
