namespace Tarvik.UI;

/// <summary>Lays out what is on its node or below it, first across and then down.</summary>
public interface ILayoutController
{
    void SetLayoutHorizontal();
    void SetLayoutVertical();
}

/// <summary>On an element that its parent's layout group leaves alone.</summary>
public sealed class IgnoreLayout : Component;
