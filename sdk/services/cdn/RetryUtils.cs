/*
 * Runs a function until it returns or its tries are used up, in a blocking and an awaiting form.
 * The overloads without a result wrap their action in a function that returns null, so the generic
 * ones hold the only loops.
 */
namespace Tarvik.Services.Cdn;

/// <summary>Tries again at once, as often as told beyond the first try, and throws what the last try threw.</summary>
public static class RetryUtils
{
    public static void Retry(Action action, int retryAttempts) => Retry<object?>(() =>
    {
        action();
        return null;
    }, retryAttempts);

    public static T Retry<T>(Func<T> func, int retryAttempts)
    {
        // A count of 2 allows three calls; 0 or less allows one. On the last try the filter
        // doesn't match, so the exception passes out uncaught.
        for (int left = Math.Max(retryAttempts, 0); ; left--)
        {
            try
            {
                return func();
            }
            catch when (left > 0)
            {
            }
        }
    }

    public static Task RetryTask(Func<Task> action, int retryAttempts, CancellationToken cancellationToken = default) =>
        RetryTask<object?>(async () =>
        {
            await action().ConfigureAwait(false);
            return null;
        }, retryAttempts, cancellationToken);

    public static async Task<T> RetryTask<T>(Func<Task<T>> func, int retryAttempts, CancellationToken cancellationToken = default)
    {
        for (int left = Math.Max(retryAttempts, 0); ; left--)
        {
            try
            {
                // Checked before each try. The exception thrown here is caught while tries are
                // left, and the rounds that follow end here too, without calling func, until the
                // last lets it out.
                cancellationToken.ThrowIfCancellationRequested();
                return await func().ConfigureAwait(false);
            }
            catch when (left > 0)
            {
            }
        }
    }
}
