namespace Velmora.Look;

/// <summary>The life of the desk: time of day, the lamp's levels, props that rock when tapped. For now the desk stands still.</summary>
/// <param name="bulb">The place in the lamp's model where its light comes from; it shines along its down axis.</param>
public sealed class LookScene(DeskLight light, Node? bulb) : Component
{
    /// <summary>Null without a desk.</summary>
    public static LookScene? Instance { get; private set; }

    /// <summary>The desk is shown without its props and shadows.</summary>
    public static bool Bare { get; set; }

    public int lampLevel = 1;

    public static void EnsureGlobals() => LookPreset.SetPartSat();

    public void SetLampLevel(int level) => lampLevel = Math.Clamp(level, 0, 2);

    /// <summary>What a tap at this stage point hits on the desk: "dish", "prop" for a plain prop, another name, or null.</summary>
    public string? TapDesk(float x, float y) => null;

    protected override void OnCreated()
    {
        Instance = this;
        WorldFx.Camera = Camera.Main;
        WorldFx.Camera?.AddPass(RenderStage.AfterTransparent, frame => WorldFx.DrawOn(frame.Camera));
    }

    protected override void OnTick() => WorldFx.Tick(MathF.Min(Clock.UnscaledDelta, 0.05f));

    protected override void OnLateTick()
    {
        if (bulb.Exists() && new Ray(bulb.Position, -bulb.Up) is var beam && beam.HitsPlane(Vector3.Zero, Vector3.Up, out var distance))
            light.PlaceLamp(beam.Origin, beam.At(distance));
    }

    protected override void OnDestroyed() => Instance = Instance == this ? null : Instance;
}
