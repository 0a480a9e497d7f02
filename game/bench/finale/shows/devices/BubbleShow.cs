/*
 * Keeps the tray's soap hidden until the show, then reveals it, starts the bubbles and plays a
 * tune. Prepare must run before Play, since it fills the list that Play unhides.
 */
namespace Velmora.Bench;

/// <summary>The bubble machine gets its soap, and blows to a tune. Wherever it is touched, it puffs.</summary>
public sealed class BubbleShow(Level level) : DeviceShow(level)
{
    /// <summary>
    /// A renderer without a material yields null here, and null &gt; 0.5f is false, so it is left
    /// out.
    /// </summary>
    List<MeshRenderer> TraySoap => LookUtil.RenderersUnder(level.byId.GetValueOrDefault("tray")?.obj).FindAll(shown =>
        !shown.Node.Name.EndsWith("(dirt)", StringComparison.Ordinal) && shown.Material?.GetFloat(LookIds.Surface) > 0.5f);

    List<MeshRenderer> soap = [];

    public override void Prepare() => (soap = TraySoap).ForEach(shown => shown.ForcedOff = true);

    public override void Keyed(Part part, Vector3 at)
    {
        (level.Script as BubbleMachine)?.Puff(at);
        Synth20.Tone(420, 0.16f, "sine", 0.06f, to: 1100);
    }

    protected override async TweenTask Play()
    {
        soap.ForEach(shown => shown.ForcedOff = false);
        await Wait(0.3f);
        (level.Script as BubbleMachine)?.Blow();
        Synth20.Tune(0.2f, "triangle", 0.045f, 1.5f, 0, (67, 1), (72, 1), (76, 1), (72, 1), (74, 1),
            (77, 1), (81, 2), (79, 1), (76, 1), (72, 2));
        await Wait(3.6f);
    }
}
