using System.Runtime.CompilerServices;

namespace Velmora.Bench;

/// <summary>What a <see cref="Search"/> awaits where the frame may end.</summary>
public sealed class SearchStep : INotifyCompletion
{
    /// <summary>After a long one, the search has already taken a good part of the frame.</summary>
    public static readonly SearchStep Short = new(), Long = new();

    SearchStep()
    {
    }

    public bool IsCompleted => false;

    public SearchStep GetAwaiter() => this;

    public void GetResult()
    {
    }

    public void OnCompleted(Action action) => throw new NotSupportedException("Only a search has steps.");
}
