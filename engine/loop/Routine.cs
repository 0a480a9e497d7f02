/*
 * Keeps nested enumerators on a stack, of which only the top one advances. A step first checks
 * whether the last yielded value still holds the routine up, then runs on until something other
 * than an enumerator is yielded. Running out, throwing and being stopped all set Done, after which
 * the enumerators left are disposed of, innermost first.
 */
using System.Collections;

namespace Engine;

/// <summary>
/// An enumerator stepped by the frame. It yields null (the next frame), a <see cref="Wait"/>, a task or another routine
/// (until that has ended), or an enumerator, which runs in its place at once.
/// </summary>
public sealed class Routine
{
    readonly Stack<IEnumerator> steps = new();
    object? waitingFor;
    int steppedInFrame;
    bool stepping;

    internal Routine(IEnumerator first, Component? owner)
    {
        steps.Push(first);
        Owner = owner;
    }

    public bool Done { get; private set; }

    internal Component? Owner { get; }
    internal bool WaitsForEndOfFrame => waitingFor == Wait.EndOfFrame;

    /// <summary>Its "finally" blocks run.</summary>
    public void Stop()
    {
        Done = true;
        // Called from within its own step, the enumerator is still running, so Step disposes of it
        // after it returns.
        if (stepping)
            return;
        while (steps.TryPop(out var open))
        {
            try
            {
                (open as IDisposable)?.Dispose();
            }
            catch (Exception fault)
            {
                Log.Error($"[routine] {open.GetType().Name} threw while it was stopped", fault);
            }
        }
    }

    internal void StepIfDue()
    {
        // A routine started and stepped in frame 7 goes on in frame 8, not twice in 7.
        if (steppedInFrame != Clock.Frame && !WaitsForEndOfFrame)
            Step();
    }

    internal void Step()
    {
        stepping = true;
        try
        {
            if (!Done && WaitIsOver())
                RunToNextWait();
        }
        catch (Exception fault)
        {
            Log.Error($"[routine] {steps.Peek().GetType().Name} threw and ends", fault);
            Done = true;
        }
        stepping = false;
        if (Done)
            Stop();
    }

    /// <summary>
    /// A failed or cancelled task also counts as over; null takes the last arm.
    /// </summary>
    bool WaitIsOver() => waitingFor switch
    {
        Wait wait => wait.Over(),
        Routine other => other.Done,
        Task task => task.IsCompleted,
        _ => true,
    };

    void RunToNextWait()
    {
        steppedInFrame = Clock.Frame;
        while (!Done)
        {
            var current = steps.Peek();
            if (!current.MoveNext())
            {
                // The enumerator beneath goes on in the same frame.
                steps.Pop();
                Done |= steps.Count == 0;
            }
            else if (current.Current is IEnumerator nested)
            {
                steps.Push(nested);
            }
            else
            {
                waitingFor = current.Current;
                return;
            }
        }
    }
}
