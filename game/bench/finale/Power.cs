namespace Velmora.Bench;

/// <summary>The device is switched on: its lamps and screens light up, its wheels turn, hidden pieces pop up and its show begins.</summary>
public sealed class Power(Level level) : Topic(level)
{
    /// <summary>A lit lamp's light against its colour.</summary>
    public const float LampStrength = 3.2f;

    /// <summary>Nodes that turn about an axis of their own, in radians a second.</summary>
    public readonly List<(Node node, Vector3 axis, float speed)> spinners = [];

    /// <summary>The lamps' materials, with their linear colours.</summary>
    public readonly List<(Material material, Colour colour)> poweredLit = [];

    public float spinMult = 1;

    List<Node> powerShows = [];

    /// <summary>The lamps of the device's record, in the order of its parts.</summary>
    public IEnumerable<GlowData> Glows => level.data.parts.SelectMany(part => part.glow).Where(glow => glow.node != null);

    /// <summary>An axis letter of the records, in the scene: mirrored, a turn about y or z goes the other way.</summary>
    public static (Vector3 axis, float sense) Axis(string? letter) =>
        letter switch { "x" => (Vector3.UnitX, 1), "y" => (Vector3.UnitY, -1), _ => (Vector3.UnitZ, -1) };

    public void BuildPowerShows() => powerShows = PowerShow.Build(level.data.AssetKey, level.NodesById(_ => true), level.Finale);

    public void Spin(Node node, string? letter, float speed)
    {
        var (axis, sense) = Axis(letter);
        spinners.Add((node, axis, sense * speed));
    }

    public void PowerOn()
    {
        powerShows.FindAll(piece => piece is { Alive: true, Active: false }).ForEach(PopUp);
        poweredLit.Clear();
        foreach (var glow in Glows)
            Wire(glow);
        foreach (var spin in level.data.parts.SelectMany(part => part.spin))
        {
            if (level.device.FindDeep(spin.node ?? "") is { } node)
                Spin(node, spin.axis, spin.speed);
        }

        var screens = level.Finale.Screens.PowerScreens();
        if (poweredLit.Count + screens.Count > 0)
            tw.Run(0.8f, k => LightUp(screens, k), Ease.InOutCubic);
        LookPost.GlowWanted = true;
        level.Finale.Show?.Start();
        level.Script.PowerOn();
        Log.Info($"[poweron] {level.data.key}: {poweredLit.Count} lamp materials, {screens.Count} screens, {spinners.Count} spinners, "
            + $"{powerShows.Count} shown pieces");
    }

    void PopUp(Node piece)
    {
        var full = piece.LocalScale;
        (piece.Active, piece.LocalScale) = (true, full with { Y = 0.02f * full.Y });
        tw.Run(0.6f, k => piece.LocalScale = full with { Y = MathF.Max(k, 0.02f) * full.Y }, Ease.OutBack);
    }

    void Wire(GlowData glow)
    {
        var node = level.device.FindDeep(glow.node!);
        bool readable = Colour.TryParse(glow.color, out var colour);
        if (Finale.FinaleDebug)
        {
            string found = node == null ? " not found" : !readable ? " bad colour" : ": " + DeviceScreens.ShaderNames(node);
            Log.Info($"[poweron] {level.data.key}: glow node {glow.node}{found}");
        }
        foreach (var material in readable ? level.Finale.GlowMaterials(glow.node!) : [])
        {
            material.Set(LookIds.EmissionColor, Colour.Black);
            poweredLit.Add((material, colour.Linear));
        }
    }

    void LightUp(List<Material> screens, float k)
    {
        foreach (var (material, colour) in poweredLit)
            material.Set(LookIds.EmissionColor, colour * (LampStrength * k));
        foreach (var screen in screens)
        {
            if (!level.Finale.Screens.claimedScreens.Contains(screen))
                screen.Set(LookIds.EmissionColor, new Vector4(k));
        }
    }

    public void Tick(float dt)
    {
        foreach (var (node, axis, speed) in spinners)
        {
            if (node.Alive)
                node.LocalRotation = (node.LocalRotation * Maths.AngleAxis(speed * spinMult * dt * Maths.RadToDeg, axis)).Normalised;
        }
    }
}
