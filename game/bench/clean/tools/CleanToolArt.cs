namespace Velmora.Bench;

/// <summary>The hand tools' models, which are props of the workshop, and the shaders of their outline and of the sweep of light.</summary>
public sealed class CleanToolArt
{
    public const string RimEnding = "_rim";

    /// <summary>A mesh with a shorter diagonal is a rivet or a letter, which an outline would only blot, as it would bristles.</summary>
    const float LeastOutlined = 0.6f;

    static CleanToolArt? inst;
    static bool ahead;

    public readonly Shader? rim = Shader.Find("Velmora/ToolRim"), sweep = Shader.Find("Velmora/Sweep");

    static CleanToolArt() => App.Stopped += () => (inst, ahead) = (null, false);

    /// <summary>Null while no tool has a model: none is drawn then, and all stamps are round.</summary>
    public static CleanToolArt? Instance => inst ??= Array.Exists(ToolKind.All, tool => Props.Has(tool.Key)) ? new CleanToolArt() : null;

    /// <summary>Lets workers unpack the models.</summary>
    public static void LoadAhead()
    {
        if (inst != null || ahead)
            return;
        ahead = true;
        foreach (var tool in ToolKind.All.Where(tool => Props.Has(tool.Key)))
            Props.Prepare(tool.Key);
    }

    /// <summary>A copy of a model. Under each mesh that is outlined hangs the same mesh once more, as its hull.</summary>
    public Node? Copy(string key, Node parent)
    {
        if (!Props.Has(key) || Props.Load(key, parent) is not { } copy)
            return null;
        foreach (var shown in copy.AllUnder<MeshRenderer>(inactiveToo: true).Where(IsOutlined))
            new Node(shown.Node.Name + RimEnding, shown.Node).Add(new MeshRenderer(shown.Mesh));
        return copy;
    }

    static bool IsOutlined(MeshRenderer shown) =>
        shown.Mesh?.Bounds.Size.Length() >= LeastOutlined && shown.Material?.Queue <= RenderQueue.LastOpaque
        && !shown.Node.Name.StartsWith("hair") && !shown.Node.Name.StartsWith("bristles");
}
