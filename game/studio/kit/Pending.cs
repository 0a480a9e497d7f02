/*
 * Offers one call that accepts its arguments and changes nothing.
 */
namespace Velmora.Studio;

public static class PieceTextures
{
    public static void Share(Node baseRoot, List<Node> pieces, List<Material> made) { }
}
