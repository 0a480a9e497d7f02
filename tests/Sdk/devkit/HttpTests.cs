/*
 * Checks what the request classes send, how responses report their status, and how the server's
 * time reaches the services. OneReply plays the server and keeps the request text for inspection.
 * Tests of the start-up point SdkSettings at it before Layer.Start, because the services ask for
 * the time while they start.
 */
namespace SdkTests;

public class HttpTests
{
    [Fact]
    public async Task APostCarriesItsParametersHeadersAndJson()
    {
        using var server = new OneReply(200, """{"count":2}""");
        // Adding a parameter discards the query already in the address; without parameters it
        // stays, as the next test shows. A repeated header takes the later value.
        var response = await new PostRequest(server.Address + "/p?dropped=1")
            .AddParam("q", "a b&c").AddHeader("Key", "old").AddHeaders(new() { ["Key"] = "new" }).SetJsonBody(new { n = 1 }).Execute();
        Assert.Equal(2, (await response.SuccessObj<InAppData>())!.count);
        // Reading the object uses the response up, so the body can be read only once.
        await Assert.ThrowsAsync<ObjectDisposedException>(response.StrBody);

        string[] lines = (await server.Request).Split('\n');
        Assert.Equal(("POST /p?q=a+b%26c HTTP/1.1", """{"n":1}"""), (lines[0], lines[^1]));
        Assert.All(["Key: new", "Connection: keep-alive", "Content-Type: application/json; charset=utf-8"], h => Assert.Contains(h, lines));
    }

    [Fact]
    public void OnlyAGetGoesWithoutABody()
    {
        const string Url = "https://example.invalid/?kept=1";
        var get = new GeneralHttpRequest(Url, HttpMethod.Get).SetJsonBody(1).ToRequestMessage();
        Assert.Equal((Url, null), (get.RequestUri!.ToString(), get.Content));
        // Without a body of its own, a Put still carries text content.
        Assert.Equal("text/plain", new GeneralHttpRequest(Url, HttpMethod.Put).ToRequestMessage().Content!.Headers.ContentType!.MediaType);
        // A second authorization is refused, unlike an ordinary header, which is replaced.
        Assert.Throws<ArgumentException>(() => new GetRequest(Url).AddAuthorization("a").AddAuthorization("b"));
    }

    /// <summary>
    /// Execute returns for any status, and only EnsureSuccess throws. 499 has no name in
    /// HttpStatusCode, so its number is shown; 600 lies outside the known series.
    /// </summary>
    [Theory]
    [InlineData(404, "NotFound:not here")]
    [InlineData(499, "499:not here")]
    [InlineData(600, "No series found for code 600")]
    public async Task AnyStatusCompletesButOnlySuccessIsEnsured(int status, string message)
    {
        using var server = new OneReply(status, "not here");
        var response = await new GetRequest(server.Address).Execute();
        Assert.Equal(status, response.StatusCode);
        Assert.Equal(message, Assert.ThrowsAny<Exception>(response.EnsureSuccess).Message);
    }

    [Fact]
    public async Task ASilentServerIsGivenUp()
    {
        using var server = new OneReply(null);
        var request = new GetRequest(server.Address) { Timeout = TimeSpan.FromMilliseconds(50) };
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => request.Execute());
    }

    /// <summary>
    /// Only a plausible number in a successful reply counts, and white space around it is allowed.
    /// A 500, a word, or a time with four more digits leave the offset at 0.
    /// </summary>
    [Theory]
    [InlineData(200, " {0}\n", 90_000)]
    [InlineData(500, "{0}", 0)]
    [InlineData(200, "noon", 0)]
    [InlineData(200, "{0}0000", 0)]
    public void TheServersTimeGivesTheOffsetAndTheFirstLogin(int status, string body, int offsetMillis) => Rig.Run(() =>
    {
        // The clock stands still, so the times below can be compared to the millisecond.
        using var time = new FakeTime();
        long now = MyTime.CurrentTimeMillis;
        using var server = new OneReply(status, string.Format(body, now + 90_000));
        SdkSettings.Current.dataPlatformHost = server.Address;
        Layer.Start();
        var repository = Layer.Get<ReserveTimeRepository>();
        // The start-up does not wait for the measurement, so both have to be awaited.
        Rig.UntilWorkersDo(() => InitService.AllInitState.IsDone() && repository.Measured.IsCompleted);

        Assert.StartsWith("GET /time/millis ", server.Request.GetAwaiter().GetResult());
        Assert.Equal(offsetMillis == 0 ? 1 : 0, Rig.CountLogged("the server's time is unknown"));
        Assert.Equal(now + offsetMillis, repository.CurrentTimeMillis);
        // The first login takes the measured time, or the local time if the measurement failed.
        Rig.UntilWorkersDo(() => Layer.Get<IZPlayerSessionService>().FirstLogInMillis == now + offsetMillis);
    });

    /// <summary>Neither the clock's server nor the gateway of the remote values.</summary>
    [Fact]
    public void NoStartWaitsForASilentServer() => Rig.Run(() =>
    {
        using var server = new OneReply(null);
        SdkSettings.Current.dataPlatformHost = SdkSettings.Current.remoteConfigHost = server.Address;
        Layer.Start();
        Rig.UntilWorkersDo(() => InitService.AllInitState.IsDone());
        // The start-up is over while the question to the server is still open.
        Assert.False(Layer.Get<ReserveTimeRepository>().Measured.IsCompleted);
    });
}
