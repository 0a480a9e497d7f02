namespace Velmora.MiniGames;

/// <summary>The hand that a game points with, above its picture. It is the host's own sprite; without that none shows.</summary>
sealed class TutorialHand(Node view)
{
    const string SpritePath = "Tutorial/hand";

    /// <summary>In stage units; the fingertip lies near the middle of its upper edge.</summary>
    static readonly Vector2 Size = new(111.734f, 72);

    /// <summary>One that is cut short, as by a touch, fades within this time.</summary>
    const float FadeOut = 0.12f;

    Picture? _picture;
    (Pt Point, float Press, float Alpha) _last;
    double _lastAt;

    /// <param name="hand">Measured from the screen's top left; none lets it fade away.</param>
    /// <param name="scale">Pixels to a stage unit.</param>
    public void Place((Pt Point, float Press, float Alpha)? hand, float scale, float fade)
    {
        if (hand is { } now)
        {
            _picture ??= Make();
            (_last, _lastAt) = (now, Clock.Real);
        }
        (var point, float press, float alpha) = _last;
        alpha -= (float)(Clock.Real - _lastAt) / FadeOut;
        _picture?.Enabled = alpha > 0;
        if (_picture == null || alpha <= 0)
            return;

        // It hovers below the point, and shrinks a little as it comes up to press.
        float size = 1 - 0.05f * press;
        _picture.Rect.Size = Size * size * scale;
        _picture.Rect.Position = new Vector2(point.x - Size.X / 2 * size, -(point.y + 8 * (1 - press) + 10 * size)) * scale;
        _picture.Colour = Colour.White.WithAlpha(alpha * fade);
    }

    Picture? Make()
    {
        if (Resources.Load<Sprite>(SpritePath) is not { } sprite)
            return null;
        var rect = CanvasRect.Create("Tutorial hand", Canvas.Create("Hand layer", MiniGameView.SortOrder + 1, view).Node);
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.UnitY;
        return rect.Node.Add(new Picture { Sprite = sprite });
    }
}
