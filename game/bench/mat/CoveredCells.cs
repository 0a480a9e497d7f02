namespace Velmora.Bench;

/// <summary>The cells of the stage that some silhouettes cover, as <see cref="DeviceOutline"/> counts them.</summary>
public sealed class CoveredCells
{
    readonly HashSet<(int column, int row)> cells = [];

    /// <summary>No cell outside this box is covered.</summary>
    public ScrBox Box { get; private set; } = ScrBox.Empty;

    public bool Has(int column, int row) => cells.Contains((column, row));

    public void Add(Silhouette shape, Vector2 by)
    {
        const float Cell = DeviceOutline.OUTLINE_CELL;
        var box = new ScrBox(shape.Box.x0 + by.X, shape.Box.y0 + by.Y, shape.Box.x1 + by.X, shape.Box.y1 + by.Y);
        Box = Box.With(box);
        for (int row = (int)MathF.Floor(box.y0 / Cell); row * Cell < box.y1; row++)
        {
            var (left, right) = shape.SpanAt((row + 0.5f) * Cell - by.Y);
            for (int column = (int)MathF.Round((left + by.X) / Cell); (column + 0.5f) * Cell < right + by.X; column++)
                cells.Add((column, row));
        }
    }
}
