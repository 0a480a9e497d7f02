namespace Tarvik.UI;

/// <summary>Shows one group of nodes and hides the others. A state without a group hides them all.</summary>
public sealed class ObjectStateHandler : StateHandler
{
    public List<StateObjectGroup?>? _objectGroups;

    public override void SetState(int status)
    {
        foreach (var group in _objectGroups ?? [])
        {
            if (group?.IsValid() == true)
                group.SetActive(false);
        }
        if (Has(_objectGroups, status) && _objectGroups![status]?.IsValid() == true)
            _objectGroups[status]!.SetActive(true);
        ApplyForChildren(status);
    }
}

/// <summary>Nodes that show together.</summary>
public sealed class StateObjectGroup : ITemplateSettings
{
    public List<Node?>? gameObjects;

    public bool IsValid() => gameObjects is { Count: > 0 };

    public void SetActive(bool active)
    {
        foreach (var node in gameObjects ?? [])
        {
            if (node.Exists())
                node.Active = active;
        }
    }
}
