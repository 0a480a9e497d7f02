namespace Velmora.MiniGames;

/// <summary>
/// The pages of the glyph atlas that a frame draws from. One draw has six slots for them; a frame that needs more (which takes
/// thousands of different letters) is cut into batches, a draw each.
/// </summary>
sealed class FontSlots
{
    public const int Slots = 6;

    /// <summary>Six for each batch, the last one's so far.</summary>
    readonly List<Texture> _pages = new(Slots);

    readonly List<int> _batchStarts = [0];

    public int Batches => _batchStarts.Count;

    public void BeginFrame()
    {
        _pages.Clear();
        _batchStarts.RemoveRange(1, Batches - 1);
    }

    /// <summary>The slot of a page, for triangles that begin at this index.</summary>
    public int Slot(Texture page, int nextIndex)
    {
        int place = _pages.IndexOf(page, (Batches - 1) * Slots);
        if (place >= 0)
            return place % Slots;
        if (_pages.Count == Batches * Slots)
            _batchStarts.Add(nextIndex);
        _pages.Add(page);
        return (_pages.Count - 1) % Slots;
    }

    public Texture? SlotTexture(int batch, int slot) => batch * Slots + slot < _pages.Count ? _pages[batch * Slots + slot] : null;

    public Submesh Stretch(int batch, int indexCount) =>
        new(_batchStarts[batch], (batch + 1 < Batches ? _batchStarts[batch + 1] : indexCount) - _batchStarts[batch]);
}
