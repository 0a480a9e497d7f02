namespace Tarvik.UI;

// Axis 0 runs across, axis 1 up or down.
public static class RectSizes
{
    extension(CanvasRect rect)
    {
        public Vector2 AreaSize => rect.Area.Size;

        /// <summary>Gives it that size along an axis, whatever its anchors span.</summary>
        public void Resize(int axis, float size)
        {
            var wanted = rect.Size;
            wanted[axis] += size - rect.AreaSize[axis];
            rect.Size = wanted;
        }
    }
}
