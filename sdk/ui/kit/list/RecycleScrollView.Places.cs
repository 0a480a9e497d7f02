using System.Collections;

namespace Tarvik.UI;

// Where lines lie, and the way there. In a reversed list the line that is placed first holds the last data.
public sealed partial class RecycleScrollView
{
    float CenterOffset =>
        _centerWhenFits ? MathF.Max(0, ViewportMain - BodyMain - MainPadding) / 2 : 0;

    /// <summary>Moves at once, so that the item is in the window's middle, or as near to it as the list's ends allow.</summary>
    public void JumpToIndex(int index)
    {
        if (_count == 0)
            return;
        StopScrolling();
        ScrollOffset = TargetOffset(Math.Clamp(index, 0, _count - 1));
        Refresh();
    }

    public void ScrollToIndex(int index, float duration = 0.4f, float delay = 0)
    {
        if (_count == 0)
            return;
        if (duration <= 0 || !Active)
        {
            JumpToIndex(index);
            return;
        }
        StopScrolling();
        _scrollRoutine = StartRoutine(ScrollThere(Math.Clamp(index, 0, _count - 1), duration, delay));
    }

    void StopScrolling()
    {
        _scrollRoutine?.Stop();
        _scrollRoutine = null;
        _scrollRect.IfAlive()?.StopMovement();
    }

    IEnumerator ScrollThere(int index, float duration, float delay)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        if (_count == 0)
            yield break;
        float start = ScrollOffset, target = TargetOffset(index);
        for (float elapsed = 0; elapsed < duration;)
        {
            elapsed += Clock.Delta;
            ScrollOffset = start + (target - start) * Maths.Smooth(elapsed / duration);
            Refresh();
            yield return null;
        }
        ScrollOffset = target;
        Refresh();
        _scrollRoutine = null;
    }

    float TargetOffset(int index)
    {
        // The list may have got shorter on the way.
        int line = Math.Clamp(index / Cols, 0, Math.Max(0, Lines - 1));
        float size = _sizes is { Length: > 0 } ? _sizes[line] : MainSize;
        float middle = LineMain(line) + MainStart + size / 2 - ViewportMain / 2;
        float limit = MathF.Max(0, (Content?.AreaSize[MainAxis] ?? 0) - ViewportMain);
        return Maths.Clamp(middle, 0, limit);
    }

    float LineMain(int line)
    {
        if (_starts == null || _sizes == null)
            return Step * (ReverseMain ? Lines - 1 - line : line);
        return ReverseMain ? _body - _starts[line] - _sizes[line] : _starts[line];
    }

    /// <summary>The placed line there; before the first and after the last where items are alike, which the caller limits.</summary>
    int LineAtOffset(float at)
    {
        if (_starts == null)
            return Step > 0 ? (int)MathF.Floor(at / Step) : 0;
        int low = 0, high = _count - 1;
        while (low < high)
        {
            int middle = (low + high + 1) / 2;
            if (LineMain(ReverseMain ? _count - 1 - middle : middle) <= at)
                low = middle;
            else
                high = middle - 1;
        }
        return low;
    }

    void Place(Node item, int index)
    {
        if (item.Get<CanvasRect>() is not { } rect)
            return;
        int column = index % Cols;
        float main = LineMain(index / Cols) + MainStart + CenterOffset;
        float crossSize = _cellSize[CrossAxis], crossStep = crossSize + CrossSpacing;
        // From the middle of a full line to the middle of its cell.
        float across = column * crossStep - ((crossStep * Cols - CrossSpacing) / 2 - crossSize / 2);
        if (IsHorizontal)
        {
            rect.Pivot = rect.AnchorMin = rect.AnchorMax = new Vector2(0, 0.5f);
            rect.Position = new Vector2(main, (_padding.Bottom - _padding.Top) / 2f - across);
        }
        else
        {
            rect.Pivot = rect.AnchorMin = rect.AnchorMax = new Vector2(0.5f, 1);
            rect.Position = new Vector2((_padding.Left - _padding.Right) / 2f + across, -main);
        }
    }
}
