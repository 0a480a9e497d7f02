namespace Tarvik.UI;

/// <summary>
/// Where a node is and how large, whatever it is. A canvas shows its elements by their rectangles, so for them the rectangle is asked and
/// moved. In the world such an element is placed as if the screen were <see cref="ScreenHeight"/> units high, from its lower left corner.
/// </summary>
public static class Pose
{
    public const float ScreenHeight = 10;

    static float UnitsPerPixel => ScreenHeight / Math.Max(1, Screen.Height);

    extension(Node node)
    {
        public Vector3 WorldPlace
        {
            get => node.Get<CanvasRect>() is { } rect ? new Vector3(rect.ToScreen.Translation * UnitsPerPixel, 0) : node.Position;
            set
            {
                if (node.Get<CanvasRect>() is not { } rect)
                    node.Position = value;
                else if (rect.Parent is { } parent)
                    MovePivot(rect, parent.FromScreen(value.XY / UnitsPerPixel));
            }
        }

        /// <summary>From its parent's pivot.</summary>
        public Vector3 LocalPlace
        {
            get => node.Get<CanvasRect>() is not { } rect ? node.LocalPosition
                : rect.Parent is { } parent ? new Vector3(rect.PointIn(parent, Vector2.Zero), 0)
                : new Vector3(rect.Position, 0);
            set
            {
                if (node.Get<CanvasRect>() is not { } rect)
                    node.LocalPosition = value;
                else
                    MovePivot(rect, value.XY);
            }
        }

        public Vector3 OwnScale
        {
            get => node.Get<CanvasRect>() is { } rect ? new Vector3(rect.Scale, 1) : node.LocalScale;
            set
            {
                if (node.Get<CanvasRect>() is { } rect)
                    rect.Scale = value.XY;
                else
                    node.LocalScale = value;
            }
        }

        /// <summary>In degrees. An element of a canvas turns about y and z only.</summary>
        public Vector3 Angles
        {
            get => node.Get<CanvasRect>() is { } rect ? new Vector3(0, rect.Turn, rect.Rotation) : Maths.EulerAngles(node.LocalRotation);
            set
            {
                if (node.Get<CanvasRect>() is { } rect)
                    (rect.Turn, rect.Rotation) = (value.Y, value.Z);
                else
                    node.LocalRotation = Maths.Euler(value);
            }
        }
    }

    /// <summary>To a point of its parent's space. Where the parent is squeezed to nothing there is no such point.</summary>
    static void MovePivot(CanvasRect rect, Vector2 to)
    {
        var from = rect.Parent is { } parent ? rect.PointIn(parent, Vector2.Zero) : rect.Position;
        var way = to - from;
        if (float.IsFinite(way.X) && float.IsFinite(way.Y))
            rect.Position += way;
    }
}
