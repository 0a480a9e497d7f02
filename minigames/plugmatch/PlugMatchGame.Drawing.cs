/*
 * Draws a whole frame from the game's state. LayCords must have run for the current deck, since it
 * sizes pos and wireSide, and the drawing loops go by those lengths. Each frame DrawPlugs then
 * refreshes both, asking PoseOf for each plug and SideOf for each cord. Sockets come before plugs,
 * and messages come last.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.PlugMatch;

// The order of the layers, and where each plug and cord is in this frame.
public sealed partial class PlugMatchGame
{
    readonly KeptText<(int Made, int Fewest)> counterText =
        new(n => L.Tr("LƯỢT {[p0]} · ÍT NHẤT {[p1]}", "MOVES {[p0]} · FEWEST {[p1]}", n.Made, n.Fewest));

    Pose[] pos = [];

    /// <summary>For each cord, the side that it bows to: away from the board's middle.</summary>
    int[] wireSide = [];

    PlugArt Heads => new(U);

    CordArt Cords => new(U);

    public override void Draw(VCanvas ctx, float t)
    {
        // Without a deck there is nothing to measure or draw.
        if (B == null)
            return;
        ctx.Save();
        ctx.Translate(0, DY);
        (ctx.LineCap, ctx.LineJoin) = (LineCap.Round, LineJoin.Round);
        Breadboard.DrawPlate(ctx);
        Breadboard.DrawTicks(ctx, B, SockPx(0), U);
        // Found once for the frame, so that the socket marks and the red cords agree on the
        // target.
        int below = drag is { } held ? DropSocket(held.At) : -1;
        DrawSockets(ctx, below);
        DrawPlugs(ctx, below);
        effects.DrawPulses(ctx);
        Breadboard.DrawModule(ctx, 42, 538);
        Breadboard.DrawLed(ctx, 326, 544, Led);
        Txt(ctx, counterText.For((MovesMade, B.Min)), 220, 573, 12, 700, Css.C("rgba(93,84,68,0.85)"));
        // Sparks fly over the module and the lamp, while the rings drawn earlier pass beneath
        // them.
        effects.DrawSparks(ctx);
        if (winT >= 0)
            DrawWinGlow(ctx);
        DrawTutorial(ctx);
        banner.Draw(ctx);
        ctx.Restore();
    }

    /// <summary>How a plug is drawn now, in the plate's coordinates.</summary>
    internal Pose PoseOf(int i)
    {
        var plug = plugs[i];
        var home = SockPx(at[i]);
        // The moving plug follows the drag if there is one, otherwise the demonstration. Its point
        // is put lower by Held because the head is drawn that much higher, which brings it back to
        // held.At.
        if (i == MovingIndex)
            return drag is { } held ? new(held.At.Moved(0, Pose.Held), Pose.Held, new(plug.RightK)) : DemoPose(new(plug.RightK));
        // With no flight back under way, the plug rests on its socket.
        if (plug.Back is not var (from, flown))
            return Pose.RestPose(home, PlugLight(i), IsRight(i), plug.LandKind, plug.LandT);
        float e = Board.Out(flown);
        // On the way home it sinks from the held height to the one that it will rest at, so it
        // does not jump on arrival.
        float lift = float.Lerp(Pose.Held, IsRight(i) ? Pose.SEATED : Pose.RAISED, e);
        return new(Vector2.Lerp(from.Moved(0, Pose.Held), home, e), lift, new(plug.RightK));
    }

    Ramp RampOf(int i) => Ramp.COLORS[B.Colors[i]];

    void LayCords()
    {
        pos = [.. at.Select((_, i) => PoseOf(i))];
        // Needs pos filled first. Cords near the middle have no clear side yet, so they take turns
        // by their number.
        wireSide = [.. B.Links.Select((_, k) => SideOf(k, 1) ?? (k % 2 == 0 ? 1 : -1))];
    }

    /// <summary>Null while the cord's middle is within the slack of the board's.</summary>
    int? SideOf(int link, float slack)
    {
        float aside = (pos[B.Links[link].A].at.x + pos[B.Links[link].B].at.x) / 2 - AREA.Centre.x;
        return MathF.Abs(aside) > slack ? MathF.Sign(aside) : null;
    }

    /// <param name="below">The socket under the held plug, or -1.</param>
    void DrawSockets(VCanvas ctx, int below)
    {
        var art = new SocketArt(U);
        // Plain sockets go down in a pass of their own, so that no collar or mark is covered by a
        // neighbour's.
        for (int s = 0; s < B.Cells.Length; s++)
        {
            if (B.Cells[s] == Deck.Plain)
                art.DrawPlain(ctx, SockPx(s));
        }
        for (int s = 0; s < B.Cells.Length; s++)
        {
            // An empty socket gets the default light, which is dark.
            if (B.Cells[s] >= 0)
                art.DrawCollar(ctx, SockPx(s), Ramp.COLORS[B.Cells[s]], PlugAt(s) is >= 0 and var i ? PlugLight(i) : default);
            art.DrawMark(ctx, SockPx(s), MarkOf(s, below), clock);
        }
    }

    /// <summary>
    /// An empty text from MoveError means that the move is allowed, and null here that nothing is
    /// dragged. A refusal shows only on the socket under the plug, so the board does not fill with
    /// warnings.
    /// </summary>
    SocketArt.Mark MarkOf(int s, int below) => (drag is { } held ? Rules.MoveError(B, at, held.Plug, s) : null) switch
    {
        "" => s == below ? SocketArt.Mark.Go : SocketArt.Mark.Ok,
        "full" or "cord" when s == below => SocketArt.Mark.Bad,
        _ => SocketArt.Mark.None,
    };

    /// <summary>The moving plug and its cords lie over all others.</summary>
    void DrawPlugs(VCanvas ctx, int below)
    {
        int mover = MovingIndex;
        // The loops below read these poses, so they are brought up to date before anything is
        // drawn.
        for (int i = 0; i < pos.Length; i++)
            pos[i] = PoseOf(i);
        for (int k = 0; k < wireSide.Length; k++)
        {
            // Inside the slack the cord keeps its last side. With U = 60 its middle must pass 18
            // beyond the centre to flip, so it does not flutter there.
            wireSide[k] = SideOf(k, 0.3f * U) ?? wireSide[k];
            Cords.DrawWireShadow(ctx, Top(B.Links[k].A), Top(B.Links[k].B), wireSide[k]);
        }
        bool tooFar = Dragging && Rules.MoveError(B, at, mover, below) == "cord";
        // In each layer the heads come before the cords, and the lips follow both layers, so that
        // each cord seems to go into its sleeve.
        DrawLayer(moving: false);
        DrawLayer(moving: true);
        foreach (var pose in pos)
            Heads.DrawLip(ctx, pose);

        Pt Top(int i) => Heads.CablePoint(pos[i]);

        void DrawLayer(bool moving)
        {
            for (int i = 0; i < pos.Length; i++)
            {
                if ((i == mover) == moving)
                    Heads.DrawHead(ctx, pos[i], RampOf(i));
            }
            for (int k = 0; k < wireSide.Length; k++)
            {
                (int a, int b) = B.Links[k];
                // A cord counts as moving if either end does.
                if ((a == mover || b == mover) != moving)
                    continue;
                // Of the mover's cords, only those whose other plug does not touch the target turn
                // red.
                bool overstretched = moving && tooFar && !Rules.Adj(B, below, at[a == mover ? b : a]);
                Cords.DrawWire(ctx, Top(a), Top(b), RampOf(a), RampOf(b), overstretched, wireSide[k]);
            }
        }
    }

    void DrawWinGlow(VCanvas ctx)
    {
        // Fades in until winT is 0.5, then swings between half and full strength.
        ctx.GlobalAlpha = MathF.Min(1, 2 * winT) * (0.75f + 0.25f * MathF.Sin(8 * clock));
        Shading.Outline(ctx, Breadboard.PLATE.Grown(-3), 20, Css.C("rgba(93,255,122,0.16)"), 14);
        // Both strokes reuse the outline's path, narrower and brighter each time, to build up a
        // glow.
        StrokeIn(ctx, Css.C("rgba(93,255,122,0.3)"), 8);
        StrokeIn(ctx, Css.C("#7dff8e"), 4);
        // There is no Save here, so the strength is put back by hand for what is drawn next.
        ctx.GlobalAlpha = 1;
    }
}
