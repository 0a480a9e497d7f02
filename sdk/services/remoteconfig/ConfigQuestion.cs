namespace Tarvik.Services.RemoteConfig;

/// <summary>A question to a service that may not be there, or not yet. It has an answer all the same.</summary>
static class ConfigQuestion
{
    public static T Ask<TService, T>(Func<TService, T> question, T otherwise) where TService : MySingleton<TService>
    {
        try
        {
            return question(MySingleton<TService>.Instance);
        }
        catch (Exception)
        {
            return otherwise;
        }
    }
}
