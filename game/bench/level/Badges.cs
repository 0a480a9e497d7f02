namespace Velmora.Bench;

/// <summary>The badges over parts that still need work. They live for one frame: each tick makes them anew from the parts' state.</summary>
public sealed class Badges(Level level) : Topic(level)
{
    public sealed class BadgeTag(Part p)
    {
        public Part p = p;

        /// <summary>Stage points: of the part itself, where its badge would like to be, and where it is after spreading.</summary>
        public Vector2 anchor, home, at;
        public string icon = "";

        /// <summary>"broken" when the repair is next, else "dirt".</summary>
        public string kind = "";

        /// <summary>The icons of the work after that.</summary>
        public List<string> more = [];
    }

    public const float BadgeRise = 34, BadgeReach = 30;

    static bool? refBadgeArt;
    [Lasts(As.Cache)] static readonly Dictionary<(string skin, string tool), string> skinIcons = [];

    readonly Dictionary<Part, Vector2> badgeAt = [];

    readonly List<BadgeTag> badgeTags = [];
    readonly List<BadgeTag> badgeTagPool = [];
    readonly HashSet<Part> prepared = [];
    int badgeTagsUsed;

    /// <summary>The highest row of the stage on which a badge may stand, by its column.</summary>
    Func<float, float>? highest;

    /// <summary>All that came out has come to rest; until then it may still move away from under a click.</summary>
    bool allLie;

    static Badges() => App.Stopped += () => refBadgeArt = null;

    public Vector2? BadgeOf(Part part) => badgeAt.TryGetValue(part, out var at) ? at : null;

    /// <summary>What a badge takes beyond its reach.</summary>
    public static float Spare => Hud.TaskBadgeSize("") / 2 + 4 - BadgeReach;

    /// <summary>Where the badge of a part that lies there would show. It stays on the stage.</summary>
    public ScrBox Over(Spot spot)
    {
        var top = world.Project(spot.x, spot.baseY + spot.y + spot.h + 0.08f * world.radius, spot.z);
        float fromEdge = BadgeReach + Spare;
        float x = Math.Clamp(top.X, fromEdge, world.w - fromEdge);
        return ScrBox.Empty.With(new Vector2(x, Foot(spot, top.Y) - BadgeRise)).Grown(BadgeReach);
    }

    /// <summary>The HUD leaves no room for this badge, which then hides its part.</summary>
    public bool PushedDown(ScrBox badge) => badge.y0 - Spare < hud.FreeFrom(badge.x0 - Spare, badge.x1 + Spare);

    /// <summary>The stage row over which a part's badge stands: that of its top, or a higher one where that would hide too much.</summary>
    float Foot(Spot spot, float top)
    {
        const float MostCovered = 0.08f;
        var box = level.Mat.View.ScreenBox(spot);
        float mayCover = MostCovered * box.Area / MathF.Min(box.Width, 2 * BadgeReach);
        return MathF.Min(top, box.y0 + mayCover + BadgeRise - BadgeReach);
    }

    public Part? BadgeHit(float x, float y)
    {
        Part? nearest = null;
        float reach = BadgeReach;
        foreach (var (part, at) in badgeAt)
        {
            float distance = Vector2.Distance(at, new Vector2(x, y));
            if (distance < reach && !part.busy && Level.HasIssue(part) && (!part.inDevice || part == level.RepairBench.LastWithIssue()))
                (nearest, reach) = (part, distance);
        }
        return nearest;
    }

    public void DrawBadges()
    {
        hud.BeginBadges();
        badgeAt.Clear();
        badgeTags.Clear();
        badgeTagsUsed = 0;
        allLie = level.Order.tearDone && (allLie || !(level.AnyBusy || level.View.comesHome));
        // They show again along with the mat, while the part that is done still falls to it.
        if (level is { phase: Phase.Work, RepairBench: { benchPart: null, taskOpen: false } } && allLie)
            GatherBadges();
        else if (level is { Order.tearDone: false, AnyBusy: false })
            PrepareNext();

        if (badgeTags.Count > 0)
        {
            float size = Hud.TaskBadgeSize(badgeTags[0].icon);
            float margin = size / 2 + 4;
            highest ??= x => hud.FreeFrom(x - BadgeReach - Spare, x + BadgeReach + Spare) + BadgeReach + Spare;
            SpreadBadges(badgeTags, size, margin, world.w - margin, highest, BenchWorld.StageH - margin);
        }
        foreach (var tag in badgeTags)
        {
            badgeAt[tag.p] = tag.at;
            hud.Badge(tag.p.Id, tag.at.X, tag.at.Y, tag.icon, tag.kind, Vector2.Distance(tag.at, tag.home) > 10
                ? tag.anchor : null, tag.more);
        }
        hud.EndBadges();
    }

    /// <summary>All badges appear at once, so each is painted when its part has been laid on the mat.</summary>
    void PrepareNext()
    {
        foreach (var part in level.parts)
        {
            if (part.inDevice || !Level.HasIssue(part) || !prepared.Add(part))
                continue;
            string? need = Level.NextNeed(part);
            hud.badges.Prepare(part.Id, TaskIcon(part, need), MoreIcons(part, need, null));
            return;
        }
    }

    void GatherBadges()
    {
        foreach (var part in level.parts)
        {
            if (part is not { inDevice: false, busy: false, screw: false, spot: { } spot } || !Level.HasIssue(part))
                continue;
            var centre = Level.ShapeCentre(part, Xf.Of(part.obj));
            var above = world.Project(centre with { Y = spot.baseY + spot.y + spot.h + 0.08f * world.radius });
            AddBadge(part, world.Project(centre), above with { Y = Foot(spot, above.Y) });
        }
        if (level.RepairBench.LastWithIssue() is { } last && level.device.Active)
        {
            var centre = world.Project(Level.WorldBounds(last).Centre);
            AddBadge(last, centre, centre);
        }
    }

    void AddBadge(Part part, Vector2 anchor, Vector2 top)
    {
        string? need = Level.NextNeed(part);
        string kind = need == "broken" ? need : "dirt";
        badgeTags.Add(NewBadgeTag(part, anchor, top - new Vector2(0, BadgeRise), TaskIcon(part, need), kind, need));
    }

    BadgeTag NewBadgeTag(Part part, Vector2 anchor, Vector2 pos, string icon, string kind, string? need)
    {
        if (badgeTagsUsed == badgeTagPool.Count)
            badgeTagPool.Add(new BadgeTag(part));
        var tag = badgeTagPool[badgeTagsUsed++];
        (tag.p, tag.anchor, tag.home, tag.at, tag.icon, tag.kind) = (part, anchor, pos, pos, icon, kind);
        tag.more = MoreIcons(part, need, tag.more);
        return tag;
    }

    /// <summary>Pushes overlapping badges apart, by preference sideways, and keeps them inside the bounds.</summary>
    public static void SpreadBadges(List<BadgeTag> tags, float size, float minX, float maxX, Func<float, float> minY, float maxY)
    {
        bool moved = true;
        for (int pass = 0; pass < 60 && moved; pass++)
        {
            moved = false;
            for (int i = 0; i < tags.Count; i++)
            {
                for (int j = i + 1; j < tags.Count; j++)
                    moved |= PushApart(tags[i], tags[j], size + 6);
            }
            foreach (var tag in tags)
                tag.at = Vector2.Clamp(tag.at, new Vector2(minX, minY(tag.at.X)), new Vector2(maxX, maxY));
        }
    }

    static bool PushApart(BadgeTag a, BadgeTag b, float gap)
    {
        var overlap = new Vector2(gap) - Vector2.Abs(b.at - a.at);
        if (overlap.X <= 0 || overlap.Y <= 0)
            return false;
        int axis = overlap.X <= 1.3f * overlap.Y ? 0 : 1;
        float push = (overlap[axis] / 2 + 0.5f) * (b.at[axis] < a.at[axis] ? -1 : 1);
        a.at[axis] -= push;
        b.at[axis] += push;
        return true;
    }

    public string TaskIcon(Part part, string? need)
    {
        if (need == "broken")
            return GameIcon(level.RepairBench.CurrentRepair(part)?.game);
        if (need == "refinish")
            return RefBadge();

        string tool = level.Cleaning.ToolFor(part);
        if (level.Cleaning.Skins.CleanSkinOf(part) is not { } skin)
            return tool;
        return skinIcons.TryGetValue((skin, tool), out string? icon) ? icon : skinIcons[(skin, tool)] = $"skin:{skin}:{tool}";
    }

    public static string GameIcon(string? game) => PuzzleLooks.SignOf(game);

    public static string RefBadge()
    {
        refBadgeArt ??= BenchGame.Instance?.assets.badges.Exists(name => name.StartsWith("badge_refinish_", StringComparison.Ordinal));
        return refBadgeArt == true ? "refinish" : "spray";
    }

    /// <summary>The icons of the work that follows the given need.</summary>
    public List<string> MoreIcons(Part part, string? need, List<string>? icons)
    {
        icons ??= [];
        icons.Clear();
        if (need is not ("dirt" or "broken"))
            return icons;

        if (part.broken)
        {
            var stages = level.RepairBench.RepairsInto(part.Id, level.RepairBench.repairsNow);
            if (stages.Count == 0 && need == "dirt")
                icons.Add("fix");
            for (int i = level.RepairBench.RepairStage(part) + (need == "broken" ? 1 : 0); i < stages.Count; i++)
                icons.Add(GameIcon(stages[i].game));
        }
        if (part.HasRefinish)
            icons.Add(RefBadge());
        return icons;
    }
}
