using System.Collections;

namespace Engine;

/// <summary>The running routines, stepped in the order of their start, between the components' tick and late tick.</summary>
public static class Routines
{
    static readonly List<Routine> running = [];

    /// <summary>Runs it up to its first wait at once. With an owner, it ends when the owner is destroyed or its node goes inactive.</summary>
    public static Routine Start(IEnumerator steps, Component? owner = null)
    {
        var routine = new Routine(steps, owner);
        if (owner is { Alive: false } or { Node.ActiveInScene: false })
        {
            routine.Stop();
            return routine;
        }
        running.Add(routine);
        routine.Step();
        return routine;
    }

    internal static void StopAllOf(Component owner)
    {
        for (int i = 0; i < running.Count; i++)
        {
            if (running[i].Owner == owner)
                running[i].Stop();
        }
    }

    internal static void Step()
    {
        for (int i = 0; i < running.Count; i++)
            running[i].StepIfDue();
        running.RemoveAll(static routine => routine.Done);
    }

    internal static void StepEndOfFrame()
    {
        for (int i = 0, count = running.Count; i < count; i++)
        {
            if (running[i].WaitsForEndOfFrame)
                running[i].Step();
        }
    }

    internal static void Clear()
    {
        for (int i = 0; i < running.Count; i++)
            running[i].Stop();
        running.Clear();
    }
}
