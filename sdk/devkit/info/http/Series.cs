/*
 * Sorts HTTP status codes by their hundreds digit and answers questions about the group.
 * TryToSeries does the division and ToSeries turns its null into an exception. The Is checks go
 * through ToSeries, so a code outside 100 to 599 makes them throw rather than answer false.
 */
using System.ComponentModel;
using System.Net;

namespace Tarvik.Devkit;

/// <summary>The hundreds digit of a status code.</summary>
public enum Series
{
    /// <summary>
    /// TryToSeries casts the digit itself, so the values must run from 1 to 5 in this order.
    /// </summary>
    Informational = 1,
    Successful,
    Redirection,
    ClientError,
    ServerError,
}

public static class SeriesExtensions
{
    /// <summary>
    /// Integer division drops the last two digits: 404 gives 4, ClientError, while 99 gives 0 and
    /// 600 gives 6, both null.
    /// </summary>
    public static Series? TryToSeries(this HttpStatusCode code) => (int)code / 100 is >= 1 and <= 5 and var digit ? (Series)digit : null;

    public static Series ToSeries(this HttpStatusCode code) =>
        code.TryToSeries() ?? throw new InvalidEnumArgumentException($"No series found for code {code}");
}

public static class HttpStatusExtensions
{
    public static bool Is1XxInformational(this HttpStatusCode code) => code.ToSeries() == Series.Informational;

    public static bool Is2xxSuccessful(this HttpStatusCode code) => code.ToSeries() == Series.Successful;

    public static bool Is3xxRedirection(this HttpStatusCode code) => code.ToSeries() == Series.Redirection;

    public static bool Is4xxClientError(this HttpStatusCode code) => code.ToSeries() == Series.ClientError;

    public static bool Is5xxServerError(this HttpStatusCode code) => code.ToSeries() == Series.ServerError;

    public static bool IsError(this HttpStatusCode code) => code.ToSeries() is Series.ClientError or Series.ServerError;
}
