using Tarvik.Services.RemoteConfigCms;

namespace Tarvik.Ads;

/// <summary>The tuning of the eighth ladder, as one text.</summary>
public sealed class MultiCallMaxProvider8Config : ITarvikConfigCms
{
    static string? _parsedJson;
    static MultiCallMaxProvider8Settings _settings = new();

    public string moMulMaxProvider8Config = "";

    static MultiCallMaxProvider8Config() => App.Stopped += () => _parsedJson = null;

    /// <summary>Read anew whenever the server has sent another text, so ask each time.</summary>
    public static MultiCallMaxProvider8Settings Current
    {
        get
        {
            string json = ZConfig.Config<MultiCallMaxProvider8Config>().moMulMaxProvider8Config ?? "";
            if (json != _parsedJson)
                (_parsedJson, _settings) = (json, MultiCallMaxProvider8Settings.Parse(json));
            return _settings;
        }
    }
}
