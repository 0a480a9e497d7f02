using Newtonsoft.Json.Linq;

namespace Velmora.Studio;

public static class KitMesh
{
    public static KitShape? Get(string? kind, JObject? p, bool hasSlot, string? slotHex) => null;
}

public static class PieceTextures
{
    public static void Share(Node baseRoot, List<Node> pieces, List<Material> made) { }
}
