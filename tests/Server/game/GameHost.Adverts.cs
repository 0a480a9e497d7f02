using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Server;

// What steers the adverts: the player's country, the units, the limits of each placement, the price floors and the script. The samples are
// put into the folder, where they may be edited at any time; with an empty script the floors alone steer.
public sealed partial class GameHost
{
    const string AdvertsFile = "adverts.json", ScriptFile = "adverts.lua";

    JObject Adverts => JObject.Parse(Sample(AdvertsFile));

    string? Country => (string?)Adverts["country"];

    /// <summary>The values that are JSON themselves go as texts.</summary>
    IEnumerable<JProperty> AdvertValues => ((JObject)Adverts["values"]!).Properties()
        .Select(value => value.Value is JObject json ? new JProperty(value.Name, json.ToString(Formatting.None)) : value);

    void PointAtAdverts(JObject settings) => settings.Merge(Adverts["settings"]!.DeepClone());

    void AnswerAdverts() =>
        answers["cs_country_code_req"] = (peer, message) => peer.Send("sc_country_code_rsp", new() { ["countryCode"] = Country }, message);

    void SendAdverts(Peer peer)
    {
        foreach (var message in ((JObject)Adverts["messages"]!).Properties())
            peer.Send(message.Name, (JObject)message.Value);
        string script = Sample(ScriptFile);
        peer.Send("sc_ad_monetize_lua_script", new()
        {
            ["luaScript"] = script,
            ["md5LuaScript"] = Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(script))),
            ["idLuaScript"] = "sample",
        });
    }

    string Sample(string name)
    {
        string file = Server.InFolder(name);
        if (!File.Exists(file))
        {
            using var shipped = typeof(GameHost).Assembly.GetManifestResourceStream(name)!;
            using var copy = File.Create(file);
            shipped.CopyTo(copy);
        }
        return File.ReadAllText(file);
    }
}
