namespace Velmora.Look;

// What a layer hands on to the next one that is made of the same.
public sealed partial class Dirt
{
    /// <summary>It belongs to a job, which is played more than once.</summary>
    internal bool comesAgain;

    internal uint DiceState => dice.State;

    internal DirtRepeats.Coat CopyCoat() => new([.. Texels], sides, look, Coat.Dust.Laid, dice.State);

    internal void Take(DirtRepeats.Coat coat)
    {
        coat.Texels.CopyTo(Texels);
        layer.TouchAll();
        (sides, look, Coat.Dust.Laid, dice.State) = (coat.Sides, coat.Look, coat.Dust, coat.Dice);
    }

    internal void Take(PositionMap? positions) => Positions = positions;
}
