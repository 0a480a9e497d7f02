/*
 * Keeps textures for reuse in two caches, one of 256 and one of 16. A cache finds an entry by key
 * through a map and ranks entries by last use in a linked list. Both must change together, as
 * eviction reads the key to forget from the list's end.
 */
namespace Velmora.Studio;

partial class KitMesh
{
    static readonly TexCache labels = new(256);
    static readonly TexCache boards = new(16);

    public static void ClearTextures()
    {
        labels.Clear();
        boards.Clear();
    }

    /// <summary>Keeps the textures used last, and destroys those that fall out. What shows one of them is then made again.</summary>
    public sealed class TexCache(int cap)
    {
        readonly Dictionary<string, LinkedListNode<(string Key, Texture Texture)>> map = [];

        /// <summary>The latest used first.</summary>
        readonly LinkedList<(string Key, Texture Texture)> order = [];

        public Texture Get(string key, Func<Texture> make)
        {
            if (map.TryGetValue(key, out var node))
            {
                // Taken out in either case: a living texture goes back in at the front, a dead one
                // is made anew.
                order.Remove(node);
                if (node.Value.Texture.Alive)
                {
                    order.AddFirst(node);
                    return node.Value.Texture;
                }
                map.Remove(key);
            }
            // Made before anything is stored, so a failure here leaves no entry behind.
            Texture made = make();
            map[key] = order.AddFirst((key, made));
            while (order.Count > cap)
            {
                var (oldKey, old) = order.Last!.Value;
                order.RemoveLast();
                map.Remove(oldKey);
                old.Destroy();
            }
            return made;
        }

        public void Clear()
        {
            foreach (var (_, texture) in order)
                texture.Destroy();
            order.Clear();
            map.Clear();
        }
    }
}
