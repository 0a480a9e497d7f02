/*
 * Turns record and platter together while two voices and floating notes run alongside; apart from
 * the opening pause, nothing is awaited.
 */
namespace Velmora.Bench;

/// <summary>The record turns three times to a waltz.</summary>
public sealed class GramophoneShow(Level level) : DeviceShow(level)
{
    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        // Discarding the tasks starts both turns at once; awaiting them would hold the music back.
        foreach (string id in (string[])["record", "platter"])
            _ = ShowTurn(level.byId.GetValueOrDefault(id)?.obj, 'y', -3, 3.4f);
        Synth20.Noise(0.25f, 3000, 0.6f, 0.03f);
        Synth20.Tune(0.26f, "triangle", 0.06f, 1, 0, (48, 3), (55, 1), (55, 1), (52, 3), (55, 1), (55, 1),
            (53, 3), (57, 1), (57, 1), (55, 3));
        Synth20.Tune(0.26f, "triangle", 0.045f, 1.5f, 0, (72, 3), (76, 1), (79, 2), (77, 1), (76, 2), (74, 1), (72, 3), (71, 3));
        ShowFloatUp(["♪", "♫", "♩"], 10, ["#ffd36e", "#ffe9b0", "#f2c27a"], every: 0.3f);
    }
}
