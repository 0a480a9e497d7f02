using System.Text;

namespace Velmora.Look;

/// <summary>
/// The shadows of the cheaper tiers: whatever casts is flattened onto the desk, into a mask seen from above. This file chooses the
/// casters and tells the still ones from those that move, so that <see cref="Pass"/> redraws no more than has changed.
/// </summary>
public static partial class PlanarShadows
{
    public const string Keyword = "_LOOK_PLANAR_SHADOW", LiteKeyword = "_LOOK_LITE";
    public const int HiddenLayer = 30;
    public const float PropShadowLength = 0.65f, DeviceShadowLength = 0.75f;

    /// <summary>A caster counts as fast for this many seconds after it last moved.</summary>
    public const float FastFor = 1;

    const string CasterPass = "ShadowCaster";
    const float ScanEvery = 0.5f, LongAgo = -99, LeastQuadHeight = 0.05f;
    const int MostSubmeshes = 31;

    static readonly List<Caster> props = [], moving = [];
    static readonly List<MeshRenderer> scanned = [];
    static readonly List<Light> silenced = [];
    static Dictionary<MeshRenderer, Motion> motion = [], motionBefore = [];
    static double listAt = LongAgo;
    static int listFrame = -1, listVersion, lastPropHash;

    static PlanarShadows() => App.Stopped += () =>
    {
        props.Clear();
        moving.Clear();
        silenced.Clear();
        motion.Clear();
        (listAt, listFrame, lastPropHash, MaskNow) = (LongAgo, -1, 0, null);
        (StaticBakes, SlowDraws, MovingDraws, ProbeEveryFrame) = (0, 0, 0, false);
    };

    /// <summary>Follows the switches, and hands the shadows from the lights' depth maps to the mask or back.</summary>
    public static void Sync()
    {
        Shader.Globals.SetKeyword(LiteKeyword, LookPost.Lite);
        Shader.Globals.SetKeyword(Keyword, LookPost.PlanarShadows);
        if (LookPost.PlanarShadows)
        {
            Silence(LookScene.Instance?.sun);
            Silence(LookScene.Instance?.lamp);
            return;
        }
        foreach (var light in silenced)
            light.CastsShadows = true;
        silenced.Clear();
    }

    /// <summary>Has the next frame look for casters.</summary>
    public static void Refresh() => (listAt, listFrame) = (LongAgo, -1);

    /// <summary>Looks for the casters, at most twice a second.</summary>
    public static void Casters()
    {
        if (Clock.Real - listAt < ScanEvery || listFrame == Clock.Frame)
            return;
        (listAt, listFrame) = (Clock.Real, Clock.Frame);
        (motion, motionBefore) = (motionBefore, motion);
        props.Clear();
        moving.Clear();
        foreach (var root in Scene.Roots)
            root.AddAllUnder(scanned, inactiveToo: true);

        var propHash = new HashCode();
        foreach (var renderer in scanned)
        {
            if (CasterOf(renderer) is not { } caster)
                continue;
            if (LookScene.Instance?.deskProps is { } root && renderer.Node.IsUnder(root))
            {
                props.Add(caster);
                propHash.Add((renderer.Id, caster.Submeshes));
            }
            else
            {
                moving.Add(caster);
                motion[renderer] = motionBefore.GetValueOrDefault(renderer, new Motion(One(renderer), LongAgo));
            }
        }
        scanned.Clear();
        motionBefore.Clear();
        if (propHash.ToHashCode() is var hash && hash != lastPropHash)
            (lastPropHash, listVersion) = (hash, listVersion + 1);
    }

    /// <summary>A bit for each of so many submeshes whose material is solid and can cast.</summary>
    public static int CasterMask(MeshRenderer renderer, int submeshes)
    {
        var materials = renderer.Materials;
        int mask = 0;
        for (int i = 0; i < Math.Min(submeshes, MostSubmeshes) && materials.Length > 0; i++)
        {
            if (materials[Math.Min(i, materials.Length - 1)] is { Queue: < RenderQueue.Cutout } material && HasCasterPass(material))
                mask |= 1 << i;
        }
        return mask;
    }

    public static bool HasCasterPass(Material material) => material.Shader.FindPass(CasterPass) >= 0 && material.IsPassOn(CasterPass);

    /// <summary>Whether it casts in this frame.</summary>
    public static bool Live(MeshRenderer renderer) =>
        renderer is { Active: true, ForcedOff: false, Mesh: not null, Shadows: not ShadowCasting.Off, Node.Layer: not HiddenLayer };

    /// <summary>A number that changes with a caster's pose.</summary>
    public static double One(MeshRenderer renderer)
    {
        if (!renderer.Exists())
            return 1e9;
        if (!Live(renderer))
            return 7.77;
        var m = renderer.LocalToLit;
        return m.M11 * 1.1 + m.M21 * 1.3 + m.M31 * 1.7 + m.M41 * 2.3 + m.M12 * 2.9 + m.M22 * 3.1 + m.M32 * 3.7 + m.M42 * 4.1
            + m.M13 * 4.3 + m.M23 * 4.7 + m.M33 * 5.3 + m.M43 * 5.9;
    }

    /// <summary>Every caster and the mask, a line each, for a tester's report.</summary>
    public static string DumpCasters()
    {
        Refresh();
        Casters();
        var text = new StringBuilder();
        foreach (var (kind, caster) in props.Select(prop => ("prop", prop)).Concat(moving.Select(other => ("moving", other))))
        {
            var renderer = caster.Renderer;
            var materials = renderer.Materials.Select(each => each is null ? "-" : $"{each.Name}:{each.Shader.Name}:{each.Queue}");
            text.AppendLine($"{kind} {(renderer.Active ? "live" : "idle")} mask {caster.Submeshes:b} mesh {renderer.Mesh?.Name ?? "-"} " +
                $"mats [{string.Join(',', materials)}] bounds {renderer.Bounds.Centre:F2} {renderer.Bounds.Size:F2} " +
                $":: {renderer.Node.Path}");
        }
        string size = MaskNow is null ? "0x0" : $"{MaskNow.Width}x{MaskNow.Height}";
        return text.Append($"rect {Shader.Globals.GetVector(RectId):F2} size {size} rt {MaskNow?.Format.ToString() ?? "-"}").ToString();
    }

    static void Silence(Light? light)
    {
        if (light is not { CastsShadows: true })
            return;
        light.CastsShadows = false;
        silenced.Add(light);
    }

    static Caster? CasterOf(MeshRenderer renderer)
    {
        if (renderer is not { Shadows: not ShadowCasting.Off, Mesh: { } mesh } || LookUtil.AoPool(renderer))
            return null;
        bool flatQuad = mesh.VertexCount <= 4 && renderer.Bounds.Size.Y < LeastQuadHeight;
        int mask = flatQuad ? 0 : CasterMask(renderer, mesh.SubmeshCount);
        bool towers = LookScene.Instance?.DriverRoot is { } driver && renderer.Node.IsUnder(driver);
        return mask == 0 ? null : new Caster(renderer, mask, InDevice(renderer.Node), towers);
    }

    static bool InDevice(Node? node) => node is not null && (node.Name == "inner" || InDevice(node.Parent));

    /// <summary>The weight of a place in a list, so that two casters that swap places change the sum.</summary>
    static double Weight(int place) => 1 + place % 97 * 0.013;

    static double Signature(List<Caster> casters)
    {
        double sum = 0;
        for (int i = 0; i < casters.Count; i++)
            sum += Weight(i) * One(casters[i].Renderer);
        return sum;
    }

    static bool IsFast(MeshRenderer renderer) => renderer.Exists() && Clock.Real - motion[renderer].MovedAt < FastFor;

    /// <summary>Sorts the casters that aren't props into still and fast, and gives a signature of each layer.</summary>
    static (double slow, double fast) Split(List<Caster> still, List<Caster> fast)
    {
        (double slow, double fast) sums = (17, 0);
        still.Clear();
        fast.Clear();
        for (int i = 0; i < moving.Count; i++)
        {
            var caster = moving[i];
            double pose = One(caster.Renderer);
            if (pose != motion[caster.Renderer].Signature)
                motion[caster.Renderer] = new Motion(pose, Clock.Real);

            double signature = Weight(i) * (pose + caster.Renderer.Id * 7 + caster.Submeshes * 3.0 + (caster.InDevice ? 1 : 0));
            bool isFast = IsFast(caster.Renderer);
            (isFast ? fast : still).Add(caster);
            sums = isFast ? (sums.slow + (i + 1) * 0.618, sums.fast + signature) : (sums.slow + signature, sums.fast);
        }
        return sums;
    }

    /// <param name="Submeshes">A bit for each that casts.</param>
    /// <param name="Towers">It stands so high over the work that its shadow there would be faint.</param>
    readonly record struct Caster(MeshRenderer Renderer, int Submeshes, bool InDevice, bool Towers);

    readonly record struct Motion(double Signature, double MovedAt);
}
