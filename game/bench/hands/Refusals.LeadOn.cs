namespace Velmora.Bench;

// Whoever asked for a part and takes out what was named is led on to the next thing in its way, until the part itself is free. Nobody has to
// ask again after each.
public sealed partial class Refusals
{
    /// <summary>After so many seconds the player has something else in mind.</summary>
    const float LeadsFor = 25;

    /// <summary>The part that the player asked for.</summary>
    Part? wanted;

    /// <summary>What was named as in its way, and when.</summary>
    List<Part> named = [];
    float namedAt;

    void RememberWish(Part part, List<Part> inWay) => (wanted, named, namedAt) = (part, inWay, level.time);

    public void TickWish()
    {
        if (wanted is not { } part || !named.Exists(static first => !first.inDevice) || level.AnyBusy || level.Hands.HandsBusy)
            return;
        wanted = null;
        if (!part.inDevice || !level.AtDevice || level.Assembling || level.index == 0 || level.time - namedAt > LeadsFor)
            return;
        if (level.Order.FreeOnWay(part) is not [_, ..] next)
        {
            level.Hints.onDriverTip?.Invoke(part, DriverTipSeconds);
            return;
        }
        // Only what has come free now is named: of several screws each is shown, but the word comes once.
        var fresh = OneOfEachKind(next).FindAll(free => !named.Exists(before => Kind(before) == Kind(free)));
        if (fresh.Count > 0)
            Name(fresh, outWay: true);
        level.Hints.onDriverTip?.Invoke(level.Sight.EasiestToSee(fresh.Count > 0 ? fresh : next)!, UntilTouched);
        RememberWish(part, next);
    }
}
