using System.Runtime.CompilerServices;

namespace Velmora.Bench;

/// <summary>
/// A search that can be spread over frames. It is an <c>async</c> method that awaits a <see cref="SearchStep"/> wherever the frame may end,
/// awaits the smaller searches that it is made of, and returns what it has found. It runs only while somebody calls <see cref="GoOn"/>, and one
/// that nobody needs any more is simply forgotten.
/// </summary>
[AsyncMethodBuilder(typeof(SearchBuilder<>))]
public sealed class Search<T> : Search
{
    /// <summary>The answer, once the search is done.</summary>
    public T? Found { get; private set; }

    public void End(T? found) => (Found, Done) = (found, true);

    /// <summary>Runs all that is left of it.</summary>
    public T Finish()
    {
        while (GoOn() != null)
        {
        }
        return Found!;
    }

    public Search<T> GetAwaiter() => this;

    public T GetResult() => Found!;
}

/// <summary>What searches have in common, whatever they look for.</summary>
public abstract class Search : INotifyCompletion
{
    IAsyncStateMachine? method;

    /// <summary>What the method awaits: one of the two.</summary>
    SearchStep? step;
    Search? inner;

    public bool Done { get; protected set; }

    public bool IsCompleted => Done;

    /// <summary>Runs to the next step, and gives that; null when the search is done.</summary>
    public SearchStep? GoOn()
    {
        while (!Done)
        {
            if (inner?.GoOn() is { } innerStep)
                return innerStep;
            (step, inner) = (null, null);
            method!.MoveNext();
            if (step != null)
                return step;
        }
        return null;
    }

    public void Begin(IAsyncStateMachine body) => method = body;

    public void Await(INotifyCompletion awaited) => (step, inner) = (awaited as SearchStep, awaited as Search);

    public void OnCompleted(Action goOn) => throw new NotSupportedException("Only another search can await a search.");
}
