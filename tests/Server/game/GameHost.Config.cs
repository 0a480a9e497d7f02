using Newtonsoft.Json.Linq;

namespace Server;

// The game's remote values, which are pushed after each login. The file values.json may hold others, and be edited at any time.
public sealed partial class GameHost
{
    string ValuesFile => Server.InFolder("values.json");

    public JObject Values
    {
        get => File.Exists(ValuesFile) ? JObject.Parse(File.ReadAllText(ValuesFile)) : Usual;
        set => File.WriteAllText(ValuesFile, value.ToString());
    }

    JObject Usual => new(AdvertValues.Prepend(new JProperty("enableSaveProgress", true)));

    void SendValues(Peer peer) => peer.Send("sc_remote_configs", new() { ["configs"] = Values });
}
