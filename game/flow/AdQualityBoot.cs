namespace Velmora.Flow;

public static class AdQualityBoot
{
    /// <summary>Hears how the start of an advert-quality service went.</summary>
    public sealed class Callback
    {
        public void InitSucceeded() => Log.Info("[adquality] init ok");

        public void InitFailed(string code, string message) => Log.Warn($"[adquality] init failed: {code} {message}");
    }
}
