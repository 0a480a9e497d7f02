namespace Tarvik.UI;

/// <summary>Changes an element's look by a small number: normal, chosen, locked. One call can change a whole card.</summary>
public abstract class StateHandler : Component
{
    /// <summary>Those of one group follow each other.</summary>
    public string? groupId;

    /// <summary>Passes each state on to the group's handlers on this node and below it.</summary>
    public bool applyForChildren;

    bool passingOn;

    public string? GroupId => groupId;

    public abstract void SetState(int status);

    protected void ApplyForChildren(int status)
    {
        // Two on one node that both pass on would otherwise call each other without end.
        if (!applyForChildren || passingOn)
            return;
        passingOn = true;
        try
        {
            foreach (var handler in Node.AllUnder<StateHandler>(inactiveToo: true))
            {
                if (handler != this && handler.groupId == groupId)
                    handler.SetState(status);
            }
        }
        finally
        {
            passingOn = false;
        }
    }

    protected static bool Has<T>(List<T>? list, int status) => list != null && status >= 0 && status < list.Count;
}
