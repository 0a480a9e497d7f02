using System.Net.NetworkInformation;

namespace Tarvik.Devkit;

public static class Reachability
{
    /// <summary>Whether there is a network that may lead to this host. This machine is always there, and the system's word leaves it out.</summary>
    public static bool Of(Uri? host) => host is { IsLoopback: true } || NetworkInterface.GetIsNetworkAvailable();
}
