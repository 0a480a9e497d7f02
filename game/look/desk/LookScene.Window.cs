/*
 * Places the sun's window over the mat and tells the shaders where its hole lies. PlaceWindow has
 * ShapeBoard make the board and its mesh, moves the board towards the sun, passes the lit spot to
 * the lighting and ends with PublishHole, which needs the board in its final place. SyncWindow
 * repeats this when windowFor no longer matches the stage, but only once PlaceWindow has made the
 * board. windowKey likewise spares the mesh while its shape holds.
 */
namespace Velmora.Look;

// The window: a board with a hole, hung in the sun's way so that its light falls round the device. The light's panes hang in it.
public sealed partial class LookScene
{
    public const float WindowShiftRight = 0.12f, WindowDropZ = 1.2f;

    const float BoardHeight = 16, BoardReach = 120, HoleLeft = -40;

    /// <summary>The shaders draw the window's light. Otherwise the board does, by its shadow.</summary>
    public static bool WindowInShader = true;

    MeshRenderer? windowBoard;
    (int width, float? right, bool preset) windowKey;
    (Vector3 anchor, (float x, float z, float radius) lamp, float width) windowFor;

    /// <summary>The window stays where the job began, whatever the stage does.</summary>
    public static bool OldWindow => Switches.Has("-oldwindow");

    public static float Smoothstep(float from, float to, float value) => Maths.Smooth(Maths.InverseLerp(from, to, value));

    /// <summary>Vertices 0 to 3 are the board's corners, 4 to 7 the hole's.</summary>
    /// <param name="right">Where the hole ends, in mirrored x; without it, the stage's width decides.</param>
    public static Mesh WindowMesh(float stageWidth, float? right)
    {
        // Without right, a stage up to 390 wide ends the hole at 4.8, and one of 780 at 4.5 + 4.8
        // = 9.3.
        float slant = LookPreset.On ? 0.25f : 1, edge = right ?? MathF.Max(stageWidth / 390 - 1, 0) * 4.5f + 4.8f;
        (float at, float slope) lower = (-7.6f, -0.15f * slant), top = (6.8f, -0.2f * slant);

        var mesh = new Mesh("Window board");
        mesh.SetPositions(
        [
            Point(-BoardReach, -BoardReach), Point(BoardReach, -BoardReach), Point(BoardReach, BoardReach), Point(-BoardReach, BoardReach),
            On(lower, HoleLeft), On(lower, Crossing(lower)), On(top, Crossing(top)), On(top, HoleLeft),
        ]);
        mesh.SetNormals([.. Enumerable.Repeat(Vector3.Up, 8)]);
        // Four quads, each between one side of the board and the same side of the hole, which
        // itself stays open.
        mesh.SetIndices([0, 1, 5, 0, 5, 4, 1, 2, 6, 1, 6, 5, 2, 3, 7, 2, 7, 6, 3, 0, 4, 3, 4, 7]);
        return mesh;

        // Solves a border against the hole's right side, x = edge + 0.12 * slant * y. With slant 1
        // and edge 4.8 the lower border gives (4.8 - 0.912) / 1.018, about 3.82.
        float Crossing((float at, float slope) line) => (edge + line.at * 0.12f * slant) / (1 - 0.12f * slant * line.slope);
        static Vector3 On((float at, float slope) line, float x) => Point(x, line.at + line.slope * x);
        static Vector3 Point(float x, float y) => new(-x, 0, y);
    }

    public void PlaceWindow()
    {
        if (game?.Stage is not { } world)
            return;
        windowFor = (world.anchorOnMat, world.lampSpot, world.w);
        var board = ShapeBoard(world);

        var anchor = world.anchorOnMat;
        var onStage = world.Project(anchor);
        // Measured on the stage and cast back to the desk, so that the shift is a fixed share of
        // the stage's width.
        float shifted = world.GroundAt(onStage.X + WindowShiftRight * world.w, onStage.Y, DeskTop).X;
        float drop = -Smoothstep(11, 19, dayHour) + (LookPreset.On ? WindowDropZ : 0);
        var lit = new Vector3(shifted, DeskTop, anchor.Z + drop);
        // Follows the sun's direction up to 16 above the desk: at ToSun.Y = 0.5 the factor is 32.
        // The floor of 0.15 limits how far a low sun sends the board, and Y is set outright
        // because the ray then falls short of that height.
        board.Node.Position = (lit + ToSun * BoardHeight / MathF.Max(ToSun.Y, 0.15f)) with { Y = BoardHeight + DeskTop };
        lighting?.PlaceWindow(lit, world.matRadius);
        PublishHole(board);
    }

    public void SyncWindow()
    {
        if (windowBoard is not null && game?.Stage is { } world && !OldWindow && windowFor != (world.anchorOnMat, world.lampSpot, world.w))
            PlaceWindow();
    }

    MeshRenderer ShapeBoard(BenchWorld world)
    {
        windowBoard ??= new Node("Window Board (look)", Node).Add(new MeshRenderer(null, LookMaterial("Window board", roughness: 1)));
        windowBoard.Node.GetOrAdd<LitAsOne>().Stands = true;
        (windowBoard.Material!.Cull, windowBoard.ReceivesShadows) = (Cull.Off, false);
        (windowBoard.Enabled, windowBoard.Shadows) = WindowInShader ? (false, ShadowCasting.Off) : (true, ShadowCasting.ShadowsOnly);

        var (x, z, radius) = world.lampSpot;
        // Rounded, so that tiny changes of the stage don't rebuild the mesh. With a lamp at x =
        // -6, z = 2 and radius 1, the hole ends at 6 - 1 - 0.35 - 0.24 = 4.41; radius 0 leaves it
        // to the width.
        var key = (Maths.RoundEven(world.w), radius > 0 ? MathF.Round(-x - radius - 0.35f - 0.12f * z, 2) : (float?)null, LookPreset.On);
        if (key != windowKey || windowBoard.Mesh is null)
        {
            windowKey = key;
            windowBoard.Mesh?.Destroy();
            windowBoard.Mesh = WindowMesh(windowKey.width, windowKey.right);
        }
        return windowBoard;
    }

    /// <summary>The hole's corners go to the shaders anticlockwise.</summary>
    void PublishHole(MeshRenderer board)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        for (int i = 0; i < 4; i++)
            corners[i] = board.Node.PointToWorld(board.Mesh!.Positions[4 + i]).XZ;
        // The diagonals' cross product is negative when the corners run clockwise, as they do once
        // Point has mirrored x.
        if (Vector2.Cross(corners[2] - corners[0], corners[3] - corners[1]) < 0)
            corners.Reverse();

        var globals = Shader.Globals;
        globals.Set("_LookWinOn", WindowInShader && !nightNow ? 1 : 0);
        globals.Set("_LookWinY", board.Node.Position.Y);
        globals.Set("_LookWinA", new Vector4(corners[0], corners[1].X, corners[1].Y));
        globals.Set("_LookWinB", new Vector4(corners[2], corners[3].X, corners[3].Y));
    }
}
