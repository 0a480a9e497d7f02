namespace Tarvik.UI;

public enum InfoBubbleDirection
{
    Up,
    Down,
}

/// <summary>What a bubble shows when it opens to one side.</summary>
public sealed class BubbleDirectionContainer : ITemplateSettings
{
    public InfoBubbleDirection direction;

    /// <summary>All of it.</summary>
    public CanvasRect? content;

    /// <summary>The box that must stay inside the screen.</summary>
    public CanvasRect? boxContent;

    /// <summary>The box's tail.</summary>
    public CanvasRect? root;

    public DirectionAttach? attach;
}

/// <summary>What a side of a bubble carries.</summary>
public class DirectionAttach : ITemplateSettings
{
    public virtual void OnShow()
    {
    }

    public virtual void OnHide()
    {
    }
}

public sealed class QuickMessageDirectionAttach : DirectionAttach
{
    public Label? text;

    public void SetText(string value) => text.IfAlive()?.Text = value;
}

public sealed class RewardDirectionAttach : DirectionAttach
{
    public UIRewardItemPool? pool;
    public Label? descriptionText;

    public void SetDescription(string value) => descriptionText.IfAlive()?.Text = value;
}
