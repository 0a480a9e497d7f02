/*
 * Checks that AdQualityBoot.Start calls its Sdk hook only when the settings hold a key and a hook
 * is set. The key travels through a temporary settings file, which Rig.Run receives with
 * Settings.Switch.
 */
using Tarvik;

namespace GameTests;

public class AdQualityTests
{
    [Theory]
    [InlineData("", true, "")]
    [InlineData("0123abcde", true, "started 0123abcde")]
    [InlineData("0123abcde", false, "")]
    public void TheServiceStartsOnlyWithItsKey(string key, bool there, string expected)
    {
        string file = Path.GetTempFileName();
        File.WriteAllText(file, $"{{ads: {{adQualityKey: '{key}'}}}}");
        Rig.Run(() =>
        {
            App.RunSteps([.. ServiceLayer.Earliest]);
            // Only the empty key is logged; a missing hook passes without this message.
            if (key.Length == 0)
                Rig.ExpectLog("no app key is set");
            string heard = "";
            if (there)
            {
                AdQualityBoot.Sdk = (given, user, _) =>
                {
                    heard = "started " + given;
                    Assert.InRange(user!.Length, 2, 100);
                };
            }
            AdQualityBoot.Start();
            Assert.Equal(expected, heard);
        }, Settings.Switch, file);
        File.Delete(file);
    }
}
