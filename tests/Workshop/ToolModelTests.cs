namespace WorkshopTests;

/// <summary>The bench finds what it bends and dips by a child's place, which the modelling program decides.</summary>
public class ToolModelTests
{
    [Theory]
    [InlineData("brush", 1, "hair")]
    [InlineData("paintbrush", 3, "tuft.hair tuft.paint tuft.wet-paint")]
    public void ABrushHasItsTuftWhereTheBenchLooksForIt(string key, int place, string pieces) => Rig.Run(() =>
    {
        var inner = Props.Load(key)!.Children[0].Children[0];
        var tuft = inner.Children[place];

        Assert.Equal(("inner", "tuft", Quaternion.Identity), (inner.Name, tuft.Name, tuft.LocalRotation));
        Assert.Equal(pieces, string.Join(' ', tuft.Children.Select(piece => piece.Name)));
    });
}
