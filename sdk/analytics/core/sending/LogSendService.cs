using System.Net;

namespace Tarvik.Analytics;

public enum SendResult
{
    Accepted,

    /// <summary>The platform answered, and doesn't want this content.</summary>
    Refused,

    /// <summary>No answer, or one that says nothing about the content.</summary>
    Failed,
}

/// <summary>Posts records to the data platform and reads its answers.</summary>
public sealed class LogSendService(AnalyticConfigService config) : MySingleton<LogSendService>
{
    const string Accepted = "Request processed successfully.";
    const int LongestReplyInLog = 200;

    static string SingleAddress => DataPlatform.Address("/event-log-v2");
    static string BatchAddress => DataPlatform.Address("/batch/event-log-v2");

    public async Task<SendResult> Send(DataWrapper envelope, CancellationToken token = default)
    {
        if (config.ShouldNotSendLogToServer)
            return SendResult.Accepted;

        var (result, reply) = await Post(SingleAddress, envelope, token).ConfigureAwait(false);
        // Any gate on the way, such as a hotel's login page, answers 200 too.
        if (result == SendResult.Accepted && !SaysAccepted(reply))
        {
            Log.ErrorOnce($"{envelope.@event} has been sent failed with the response of: {Cut(reply)}");
            result = SendResult.Refused;
        }
        if (result == SendResult.Accepted)
            Copy(config.TestingSingleUrl, envelope, token);
        return result;
    }

    /// <summary>A record that the platform reports as faulty counts as accepted with the others; when it reports all, none was.</summary>
    public async Task<SendResult> SendBatch(IReadOnlyList<DataWrapper> envelopes, CancellationToken token = default)
    {
        if (envelopes.Count == 0 || config.ShouldNotSendLogToServer)
            return SendResult.Accepted;
        if (envelopes.Count == 1)
            return await Send(envelopes[0], token).ConfigureAwait(false);

        var (result, reply) = await Post(BatchAddress, TextsOf(envelopes), token).ConfigureAwait(false);
        if (result != SendResult.Accepted)
            return result;
        if (ErrorsIn(reply) is not { } errors)
            return SendResult.Failed;
        foreach (var error in errors)
            Log.ErrorOnce($"Message has been sent failed with the response of: {Cut(error.exception)}");
        if (errors.Count >= envelopes.Count)
            return SendResult.Refused;
        Copy(config.TestingBatchUrl, envelopes, token);
        return SendResult.Accepted;
    }

    /// <summary>For a breakdown: true when the platform took everything. It never throws, logs or asks the configuration.</summary>
    public static async Task<bool> TrySendQuiet(IReadOnlyList<DataWrapper>? envelopes, TimeSpan timeOut)
    {
        if (envelopes is null or [])
            return true;
        using var limit = new CancellationTokenSource(timeOut);
        if (envelopes is [var only])
        {
            var (result, reply) = await Post(SingleAddress, only, limit.Token).ConfigureAwait(false);
            return result == SendResult.Accepted && SaysAccepted(reply);
        }
        var (all, answer) = await Post(BatchAddress, TextsOf(envelopes), limit.Token).ConfigureAwait(false);
        return all == SendResult.Accepted && ErrorsIn(answer) is [];
    }

    static bool SaysAccepted(string reply) => reply.TrimEnd() == Accepted;

    static string[] TextsOf(IReadOnlyList<DataWrapper> envelopes) => [.. envelopes.Select(envelope => envelope.ToJson())];

    /// <summary>Null when the reply isn't the platform's.</summary>
    static List<MessageProcessErrorInfo>? ErrorsIn(string reply)
    {
        try
        {
            return reply.JsonToObj<BatchProcessResponse>() is { } response ? response.errors ?? [] : null;
        }
        catch (Newtonsoft.Json.JsonException)
        {
            return null;
        }
    }

    static async Task<(SendResult result, string reply)> Post(string address, object body, CancellationToken token)
    {
        try
        {
            var response = await new PostRequest(address).SetJsonBody(body).Execute(token).ConfigureAwait(false);
            string reply = await response.StrBody().ConfigureAwait(false);
            return (ResultOf(response.Status), reply);
        }
        catch (Exception)
        {
            return (SendResult.Failed, "");
        }
    }

    /// <summary>For testing, on request. Nobody waits for it, and what becomes of it changes nothing.</summary>
    void Copy(string address, object body, CancellationToken token)
    {
        // The address comes from a server.
        if (config.Testing && ServerAddress.Parse(address) is not null)
            _ = Post(address, body, token);
    }

    static SendResult ResultOf(HttpStatusCode status) => status switch
    {
        HttpStatusCode.BadRequest or HttpStatusCode.RequestEntityTooLarge or HttpStatusCode.UnprocessableEntity => SendResult.Refused,
        _ => (int)status is >= 200 and < 300 ? SendResult.Accepted : SendResult.Failed,
    };

    static string? Cut(string? reply) => reply?.Length > LongestReplyInLog ? reply[..LongestReplyInLog] : reply;
}
