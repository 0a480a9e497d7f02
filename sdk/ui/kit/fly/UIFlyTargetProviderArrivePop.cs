/*
 * Answers the arrival of a reward at a fly target. The provider sets itself as owner each time it
 * reads its behaviour, then hands the arrival context to OnFlyTargetArrived. The pop variant
 * chooses an element, plays a particle effect found under it, and scales it up and back in two
 * chained motions.
 */
namespace Tarvik.UI;

/// <summary>What a provider does when a reward has arrived.</summary>
public abstract class UIFlyTargetProviderArriveBehaviour : ITemplateSettings
{
    public UIFlyTargetProvider? owner;

    public void SetOwner(UIFlyTargetProvider provider) => owner = provider;

    public abstract void OnFlyTargetArrived(UIFlyTargetArriveContext context);

    public virtual void OnValidate(IReadOnlyList<FlyTargetInfo> targets)
    {
    }
}

/// <summary>The target grows a little, and shrinks back.</summary>
public sealed class UIFlyTargetProviderArrivePop : UIFlyTargetProviderArriveBehaviour
{
    /// <summary>What pops in place of the target itself.</summary>
    public List<FlyTargetInfo> _popTargetOverrides = [];

    public Vector3 _restLocalScale = Vector3.One;
    public float _popScale = 1.05f, _upDuration = 0.12f, _downDuration = 0.18f;
    public MotionEase _upEase = MotionEase.OutQuad, _downEase = MotionEase.InOutQuad;
    public bool _playParticle = true;

    public override void OnFlyTargetArrived(UIFlyTargetArriveContext context) => Pop(ResolvePopTransform(context), context.target, this);

    /// <summary>
    /// An override whose target is unset or gone is passed over by Find, so the element that was
    /// reached pops instead.
    /// </summary>
    public CanvasRect? ResolvePopTransform(UIFlyTargetArriveContext context) =>
        FlyTargetInfo.Find(_popTargetOverrides, context.id) ?? context.target;

    /// <summary>Brings the list in line with a provider's targets, and keeps what was chosen for them.</summary>
    public override void OnValidate(IReadOnlyList<FlyTargetInfo> targets)
    {
        // Ids match without regard to case, as in Find, and the last of several equal ids wins.
        // With targets A and B and an override for "a" only, A keeps that element and B gets an
        // entry with no target.
        var chosen = new Dictionary<string, CanvasRect?>(StringComparer.OrdinalIgnoreCase);
        foreach (var info in _popTargetOverrides.Where(static info => info.id != ""))
            chosen[info.id] = info.target;
        _popTargetOverrides = [.. targets.Select(info => new FlyTargetInfo { id = info.id, target = chosen.GetValueOrDefault(info.id) })];
    }

    public static void Pop(CanvasRect? element, CanvasRect? reached, UIFlyTargetProviderArrivePop settings)
    {
        if (!element.Exists())
            return;
        var node = element.Node;
        // With an override, the popped element and the reached one differ; the effect under the
        // popped one goes first.
        if (settings._playParticle)
            (EffectUnder(node) ?? EffectUnder(reached.IfAlive()?.Node))?.Play();
        // Rest comes from the settings and not from the node, so a scale caught in the middle of a
        // pop can't become the new rest.
        var rest = settings._restLocalScale;
        node.OwnScale = rest;
        node.ScaleTo(rest * settings._popScale, settings._upDuration, settings._upEase,
            onComplete: () => node.ScaleTo(rest, settings._downDuration, settings._downEase));
    }

    static ParticleEffect? EffectUnder(Node? node) => node?.GetUnder<ParticleEffect>(inactiveToo: true);
}
