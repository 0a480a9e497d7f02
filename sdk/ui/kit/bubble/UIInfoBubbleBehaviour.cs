/*
 * Switches a bubble's node on or off, at once or by scaling its content, and then calls
 * onCompleted. The owner must be set first, since without it the node is left as it is.
 */
namespace Tarvik.UI;

/// <summary>How a bubble comes and goes; this one does it at once.</summary>
public class UIInfoBubbleBehaviour : ITemplateSettings
{
    public UIInfoBubble? owner;

    public void SetOwner(UIInfoBubble bubble) => owner = bubble;

    public virtual void SetActive(bool active, bool instantly, Action? onCompleted)
    {
        owner.IfAlive()?.Node.Active = active;
        onCompleted?.Invoke();
    }

    public virtual void Kill()
    {
    }
}

/// <summary>It pops up, and shrinks away.</summary>
public sealed class UIInfoBubbleScaleBehaviour : UIInfoBubbleBehaviour
{
    public float _openDuration = 0.3f, _closeDuration = 0.15f;

    TweenHandle motion;

    public override void SetActive(bool active, bool instantly, Action? onCompleted)
    {
        // A shrink still under way would otherwise end by switching off a node that has just been
        // opened again.
        Kill();
        if (active)
            owner.IfAlive()?.Node.Active = true;
        // With no content to scale, it completes at once.
        if (owner.IfAlive()?.Content is not { Alive: true } content)
            Finish();
        else if (active)
            motion = content.Node.Scale(0, 1, instantly ? 0 : _openDuration, MotionEase.OutBack, onComplete: Finish);
        else
            motion = content.Node.Scale(1, 0, instantly ? 0 : _closeDuration, MotionEase.InBack, onComplete: Finish);

        void Finish()
        {
            // Closing switches the node off only here, so that the shrinking can be seen.
            if (!active)
                owner.IfAlive()?.Node.Active = false;
            onCompleted?.Invoke();
        }
    }

    public override void Kill() => motion.Cancel();
}
