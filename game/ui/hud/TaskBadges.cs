/*
 * Keeps one tile for each key over the parts that need work. The caller runs Begin, then Draw for
 * every badge it still wants, then End, which destroys those that weren't drawn in between. Draw
 * reuses the badge of a key while its icons stay the same, and places, rocks and scales it by the
 * shared clock. Tick only advances that clock, so a badge moves only when it is drawn again.
 */
using System.Runtime.InteropServices;

namespace Velmora.UI;

/// <summary>The tiles that rock over the parts that need work, with smaller ones for the work after the next.</summary>
public sealed class TaskBadges(UiLayer layer)
{
    const float Width = 53, Height = 47, Small = 28, RockSeconds = 1.6f, PopSeconds = 0.28f;

    readonly CanvasRect holder = UiKit.Fill(UiKit.NewRect("badges", layer.stage));
    readonly Dictionary<string, Badge> badges = [];
    /// <summary>
    /// Shared, so that all badges rock in step; the age of one is this less its madeAt.
    /// </summary>
    float clock;

    public int Count => badges.Count;

    public void Tick(float dt) => clock += dt;

    public void Begin()
    {
        foreach (var badge in badges.Values)
            badge.drawn = false;
    }

    /// <param name="anchor">Where a line from the tile leads, when the tile had to move away from its part.</param>
    public void Draw(string key, Vector2 at, string icon, bool repair, Vector2? anchor, List<string> more)
    {
        // The icons of a badge are fixed when it is built, so different ones need a new badge,
        // which pops in afresh.
        if (!badges.TryGetValue(key, out var badge) || !badge.Shows(icon, more))
        {
            badge?.root.Node.DestroyNow();
            badges[key] = badge = new Badge(key, holder, icon, repair, more, clock);
        }
        badge.drawn = true;

        // Runs from 0 to 1 and back in 1.6 seconds, with its peak at 0.8. Over that the tile tilts
        // from 4 to -4 degrees and lifts by 1.76 units.
        var rock = Maths.Smooth(0.5f - 0.5f * MathF.Cos(MathF.Tau * clock / RockSeconds));
        var margin = Width / 2 + 2;
        // The right limit also leaves room for the small tiles: with two of them, the centre stays
        // 28.5 + 56 = 84.5 from the edge.
        var centre = new Vector2(Maths.Clamp(at.X, margin, layer.W - margin - Small * more.Count), at.Y - 1.76f * rock);
        UiKit.PlaceCentre(badge.tile, centre.X, centre.Y, Width, Height);
        badge.tile.Rotation = 4 - 8 * rock;
        badge.tile.Scale = new Vector2(Ease.OutBack(Maths.Clamp01((clock - badge.madeAt) / PopSeconds)));
        badge.Lead(anchor, centre);
    }

    public void End()
    {
        // A Dictionary allows Remove while it is being enumerated; adding an entry here would
        // throw.
        foreach (var (key, badge) in badges)
        {
            if (badge.drawn)
                continue;
            badge.root.Node.DestroyNow();
            badges.Remove(key);
        }
    }

    public void Clear()
    {
        // With no Draw in between, every badge counts as not drawn, so End removes them all.
        Begin();
        End();
    }

    sealed class Badge
    {
        static readonly Colour Rim = Colour.Hex(0xFFF6E6);

        public readonly CanvasRect root, tile;
        public readonly float madeAt;
        public bool drawn;

        readonly CanvasRect line;
        readonly string icon;
        /// <summary>
        /// A copy, so Shows compares with what was built even if the caller refills its list.
        /// </summary>
        readonly string[] more;

        public Badge(string key, CanvasRect holder, string icon, bool repair, List<string> more, float now)
        {
            (this.icon, this.more, madeAt) = (icon, [.. more], now);
            root = UiKit.Fill(UiKit.NewRect("badge " + key, holder));
            line = MakeLine(Colour.Hex(repair ? 0xD9473B : 0xB9814B));
            tile = MakeTile(root, icon, repair, 0, 0, Width, Height);
            // The small tiles start at x 48 and follow every 28 units. As children of the main
            // tile they rock and pop with it.
            foreach (var (i, next) in more.Index())
                MakeTile(tile, next, repair: next is not ("spray" or "refinish"), Width - 5 + Small * i, Height - Small + 4, Small, Small - 3);
        }

        static CanvasRect MakeTile(CanvasRect parent, string icon, bool repair, float x, float y, float w, float h)
        {
            var tile = (repair ? HudPieces.RepairTile : HudPieces.Tile).Put("tile", parent, x, y, w, h);
            var side = 0.84f * h;
            // A skinned tool is named "skin:id:tool".
            UiKit.Img("icon", tile, TaskIcons.Of(icon.Split(':')[^1]), (w - side) / 2, (h - side) / 2, side, side);
            return tile;
        }

        CanvasRect MakeLine(Colour colour)
        {
            var made = UiKit.Place(UiKit.NewRect("line", root), 0, 0, 0, 4);
            // The pivot is the middle of the left end, so the line turns and stretches about the
            // dot at its anchor.
            made.Pivot = new Vector2(0, 0.5f);
            UiKit.Fill(UiKit.Rect("rim", made, Rim, 0, 0, 0, 0), 0, -2, 0, -2);
            UiKit.Rect("dot rim", made, Rim, -7, -5, 14, 14, UiKit.Circle());
            UiKit.Fill(UiKit.Rect("bar", made, colour, 0, 0, 0, 0));
            UiKit.Rect("dot", made, colour, -5, -3, 10, 10, UiKit.Circle());
            return made;
        }

        public bool Shows(string icon, List<string> more) =>
            icon == this.icon && this.more.AsSpan().SequenceEqual(CollectionsMarshal.AsSpan(more));

        public void Lead(Vector2? anchor, Vector2 centre)
        {
            line.Node.Active = anchor != null;
            if (anchor is not { } start)
                return;
            var way = centre - start;
            // The stage counts y downwards and Position upwards, hence the changed sign here and
            // in the rotation: a tile up and to the right by 30 each gives 45 degrees.
            line.Position = start with { Y = -start.Y };
            line.Size = line.Size with { X = way.Length() };
            line.Rotation = -MathF.Atan2(way.Y, way.X) * Maths.RadToDeg;
        }
    }
}
