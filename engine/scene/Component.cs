using System.Collections;

namespace Engine;

/// <summary>Something that hangs on a node and hears from the frame. A call that throws is logged once and the frame goes on.</summary>
public abstract class Component : IAlive
{
    [Lasts(As.Count)] static int lastId;
    bool enabled = true;
    bool ownsRoutines;

    /// <summary>Set from <see cref="OnCreated"/> on.</summary>
    public Node Node { get; private set; } = null!;

    /// <summary>Never used twice in a process.</summary>
    public int Id { get; private set; }

    public bool Alive { get; private set; }

    public bool Enabled
    {
        get => enabled;
        set
        {
            enabled = value;
            RefreshActive();
        }
    }

    /// <summary>Alive, enabled, and on a node that is active in the scene.</summary>
    public bool Active { get; private set; }

    /// <summary>Lower numbers tick first; equal ones in the order of their creation.</summary>
    public virtual int Order => 0;

    internal bool Started { get; set; }

    public Routine StartRoutine(IEnumerator steps)
    {
        ownsRoutines = true;
        return Routines.Start(steps, this);
    }

    public void StopRoutines()
    {
        if (ownsRoutines)
            Routines.StopAllOf(this);
    }

    /// <summary>Takes it off its node at the end of the frame.</summary>
    public void Destroy() => Scene.DestroyLater(this);

    public void DestroyNow()
    {
        if (!Alive)
            return;
        Alive = false;
        RefreshActive();
        Call(static component => component.OnDestroyed());
        Node.Forget(this);
        Scene.Forget(this);
    }

    /// <summary>As soon as it is on its node, active or not.</summary>
    protected virtual void OnCreated() { }

    /// <summary>Each time <see cref="Active"/> becomes true.</summary>
    protected virtual void OnEnabled() { }

    /// <summary>Each time <see cref="Active"/> becomes false, also just before it is destroyed.</summary>
    protected virtual void OnDisabled() { }

    protected virtual void OnDestroyed() { }

    /// <summary>On the field-by-field copy that <see cref="Node.Clone"/> made, before it is created: replace here what two must not share.</summary>
    protected virtual void OnCopied() { }

    /// <summary>Once, before its first tick.</summary>
    protected internal virtual void OnStarted() { }

    protected internal virtual void OnTick() { }
    protected internal virtual void OnLateTick() { }
    protected internal virtual void OnFocus(bool focused) { }
    protected internal virtual void OnPause(bool paused) { }
    protected internal virtual void OnQuit() { }

    /// <summary>The node's world pose has changed for the first time since somebody read it.</summary>
    internal virtual void OnMoved() { }

    /// <summary>The node is about to leave its place in the tree, or has taken a new one.</summary>
    internal virtual void OnRearranged() { }

    internal void Attach(Node node)
    {
        Node = node;
        Id = ++lastId;
        Alive = true;
        Scene.Remember(this);
        Call(static component => component.OnCreated());
        RefreshActive();
    }

    internal Component Copy()
    {
        var copy = (Component)MemberwiseClone();
        copy.Alive = copy.Active = copy.Started = copy.ownsRoutines = false;
        copy.OnCopied();
        return copy;
    }

    internal void RefreshActive()
    {
        bool inScene = Alive && Node.ActiveInScene;
        if (!inScene)
            StopRoutines();
        if (Active == (inScene && enabled))
            return;
        Active = !Active;
        if (Active)
            Call(static component => component.OnEnabled());
        else
            Call(static component => component.OnDisabled());
    }

    internal void Call(Action<Component> notice)
    {
        try
        {
            notice(this);
        }
        catch (Exception fault)
        {
            Log.ErrorOnce($"[scene] {GetType().Name} on '{Node.Name}' threw", fault);
        }
    }
}
