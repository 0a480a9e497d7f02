namespace Tarvik.UI;

/// <summary>
/// The popups that are built when somebody first opens them, each by its name. What is added stays for the life of the process.
/// </summary>
public static class PopupCatalogue
{
    static readonly HashSet<string> templates = [];
    static readonly Dictionary<string, Func<Node>> scenes = [];

    /// <summary>A template is built once in a run, and the popup is a copy of it.</summary>
    public static void AddTemplate(string name, Func<Node> build)
    {
        templates.Add(name);
        Resources.AddPainter(name, () =>
        {
            var template = build();
            template.Active = false;
            return template;
        });
    }

    /// <summary>What a scene builds becomes the popup itself.</summary>
    public static void AddScene(string name, Func<Node> build) => scenes[name] = build;

    internal static bool HasTemplate(string name) => templates.Contains(name);

    internal static Func<Node>? SceneOf(string name) => scenes.GetValueOrDefault(name);
}
