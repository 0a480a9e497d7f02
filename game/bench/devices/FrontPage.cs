namespace Velmora.Bench;

/// <summary>The keyboard with a page in it: the headline's letters are mixed up until the mended keys type it anew.</summary>
public sealed class FrontPage(Level level) : DeviceScript(level)
{
    /// <summary>Among the page's labels, in the recipe's order. The right one lies inside the sheet, unseen.</summary>
    const int Mixed = 2, Right = 4;

    public override void PowerOn()
    {
        if (level.byId.GetValueOrDefault("paper") is not { obj.Alive: true } page)
            return;
        var labels = page.obj.AllUnder<MeshRenderer>(inactiveToo: true).FindAll(static shown => shown.Node.Name.EndsWith("kit.label"));
        labels[Right].Node.LocalPosition = labels[Mixed].Node.LocalPosition;
        labels[Mixed].Node.Active = false;
    }
}
