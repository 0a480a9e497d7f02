using Newtonsoft.Json.Linq;

namespace Server;

// The game's remote values, which are pushed after each login. They are the file values.json, which may be edited at any time.
public sealed partial class GameHost
{
    string ValuesFile => Server.InFolder("values.json");

    /// <summary>None by default, and then nothing is pushed.</summary>
    public JObject? Values
    {
        get => File.Exists(ValuesFile) ? JObject.Parse(File.ReadAllText(ValuesFile)) : null;
        set => File.WriteAllText(ValuesFile, (value ?? []).ToString());
    }

    void SendValues(Peer peer)
    {
        if (Values is { } values)
            peer.Send("sc_remote_configs", new() { ["configs"] = values });
    }
}
