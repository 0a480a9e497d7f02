namespace Velmora.Bench;

/// <summary>The keyboard with a page in it: the headline's letters are mixed up until the mended keys type it anew.</summary>
public sealed class FrontPage(Level level) : DeviceScript(level)
{
    /// <summary>The right one lies inside the sheet, unseen.</summary>
    const string Mixed = "FIAR A HIT!", Right = "FAIR A HIT!";

    public override void PowerOn()
    {
        if (Line(Mixed) is not { } mixed || Line(Right) is not { } right)
            return;
        right.LocalPosition = mixed.LocalPosition;
        mixed.Active = false;
    }

    Node? Line(string words) => level.byId.GetValueOrDefault("paper") is { obj.Alive: true } page
        ? page.obj.AllUnder<MeshRenderer>(inactiveToo: true).Find(shown => shown.Material?.Texture?.Name == "kit.label." + words)?.Node : null;
}
