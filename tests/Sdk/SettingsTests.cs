/*
 * Checks how a settings file named by a switch combines with the shipped values, and which server
 * addresses are accepted.
 */
namespace SdkTests;

public class SettingsTests
{
    [Fact]
    public void AnotherFilesValuesLieOverTheShippedOnes()
    {
        string file = Path.GetTempFileName();
        File.WriteAllText(file, """{ "sdk": { "dataPlatformHost": "https://data.example" }, "new": { "a": 1 } }""");
        Rig.Run(() =>
        {
            Assert.Equal(("https://data.example", "Velmora"), (SdkSettings.Current.dataPlatformHost, SdkSettings.Current.productName));
            // A section that only the other file has can be read too; one that neither has is
            // null.
            Assert.Equal((1, null), ((int)Settings.Read("new")!["a"]!, Settings.Read("missing")));
        }, Settings.Switch, file);
        // This run has no switch, so the shipped empty host must be back.
        Rig.Run(() => Assert.Equal("", SdkSettings.Current.dataPlatformHost));
        File.Delete(file);
    }

    [Fact]
    public void WithoutThatFileTheShippedValuesHold() => Rig.Run(() =>
    {
        Rig.ExpectLog("[settings] 'no/such' can't be read");
        Assert.Equal("", SdkSettings.Current.dataPlatformHost);
    }, Settings.Switch, "no/such");

    [Theory]
    [InlineData("https://a.example/x", true)]
    [InlineData("wss://a.example", true)]
    [InlineData("http://127.0.0.1:80", true)]
    [InlineData("ws://localhost", true)]
    [InlineData("http://a.example", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("//a.example", false)]
    [InlineData("", false)]
    public void OnlyThisMachineIsTalkedToUnprotected(string address, bool safe) => Assert.Equal(safe, ServerAddress.Parse(address) != null);
}
