/*
 * Spreads the corners of a ring over equal cells of its bounding box, once for each run of
 * CutEars. IsEar then asks Cells for those that an ear's box touches. Corners cut off meanwhile
 * stay in their cells, so IsEar has to skip them by their removed flag.
 */
namespace Velmora.Device;

partial class KitEarcut
{
    /// <summary>The corners of a ring by their place, so that an ear is held against those near it and not against thousands.</summary>
    sealed class Grid
    {
        readonly int side;
        readonly double left, bottom, width, height;
        readonly List<Node>[] cells;

        public Grid(Node ring)
        {
            var nodes = new List<Node>();
            var p = ring;
            do
            {
                nodes.Add(p);
                p = p.next;
            }
            while (p != ring);
            (left, bottom) = (nodes.Min(node => node.x), nodes.Min(node => node.y));
            (width, height) = (nodes.Max(node => node.x) - left, nodes.Max(node => node.y) - bottom);
            // About four corners to a cell: 100 give 25 and so a side of 5, while fewer than 16
            // share one cell.
            side = Math.Max(1, (int)Math.Sqrt(nodes.Count / 4));
            cells = new List<Node>[side * side];
            for (int i = 0; i < cells.Length; i++)
                cells[i] = [];
            foreach (var node in nodes)
                cells[Row(node.y) * side + Column(node.x)].Add(node);
        }

        public IEnumerable<List<Node>> Cells(double fromX, double fromY, double toX, double toY)
        {
            for (int row = Row(fromY); row <= Row(toY); row++)
            {
                for (int column = Column(fromX); column <= Column(toX); column++)
                    yield return cells[row * side + column];
            }
        }

        /// <summary>
        /// The far edge would give side itself, hence the clamp; zero width would divide by zero.
        /// </summary>
        int Column(double x) => width > 0 ? Math.Clamp((int)((x - left) / width * side), 0, side - 1) : 0;
        int Row(double y) => height > 0 ? Math.Clamp((int)((y - bottom) / height * side), 0, side - 1) : 0;
    }
}
