/*
 * Checks that PieceTextures.Share gives added pieces the base device's own texture when theirs
 * shows the same picture. A small device is built with one inactive piece, shared once, and then
 * shared again to see that nothing is left to do.
 */
namespace GameTests;

public class PieceTextureTests
{
    [Theory]
    [InlineData("a copy", 32, 111, true)]
    [InlineData("another shade", 32, 112, false)]
    [InlineData("another size", 16, 100, false)]
    [InlineData("proxy@paint", 1, 0, true)]
    [InlineData("proxy@Paint", 1, 0, false)]
    public void APieceShowsTheBasesPictureWhenItIsTheSame(string name, int width, byte grey, bool same)
    {
        // Against the base's 100, a grey of 111 differs by 2.75 on average and counts as the same,
        // while 112 differs by 3 and doesn't. A proxy is matched by the name after the @, in exact
        // case, whatever its size.
        Texture original = Picture("paint", 32, 100), own = Picture(name, width, grey);
        var material = Showing(own);
        Node root = new("Device"), piece = new("lid", root) { Active = false };
        new Node("case", root).Add(new MeshRenderer(Primitives.Cube, Showing(Picture("wood", 32, 0)), Showing(original)));
        MeshRenderer[] renderers =
            [.. Enumerable.Range(0, 2).Select(i => new Node($"{i}", piece).Add(new MeshRenderer(Primitives.Cube, null, material)))];

        List<Material> made = [];
        PieceTextures.Share(root, [piece], made);
        // Both renderers wear one material, so they must get one shared copy: the count is 1, and
        // made holds a single entry.
        Assert.All(renderers, renderer => Assert.Equal(same ? original : own, renderer.Materials[1]!.Texture));
        Assert.Equal(same ? 1 : 0, PieceTextures.LastShared);
        Assert.Equal(same ? [renderers[0].Materials[1]!] : [], made);
        // The piece's file serves other devices too.
        Assert.Equal(own, material.Texture);

        PieceTextures.Share(root, [piece], made);
        // The count is of the latest call, not a running total.
        Assert.Equal(0, PieceTextures.LastShared);
    }

    static Material Showing(Texture picture) => new(Shader.LitName) { Texture = picture };

    // Only one channel of four differs: 12 there are 3 on average.
    static Texture Picture(string name, int width, byte red)
    {
        var picture = new Texture(width, 32) { Name = name };
        for (int i = 0; i < picture.Pixels.Length; i += 4)
            picture.Edit()[i] = red;
        return picture;
    }
}
