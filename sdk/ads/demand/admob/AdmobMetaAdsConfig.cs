using Tarvik.Services.RemoteConfig;
using Tarvik.Services.RemoteConfigCms;

namespace Tarvik.Ads;

/// <summary>
/// The name under which both sources of remote values know the second network's ad units. The units themselves come with the ladder's rows.
/// </summary>
public sealed class AdmobMetaAdsConfig : ITarvikConfig
{
    public string? moMulAdmobMetaConfig;
}

/// <inheritdoc cref="AdmobMetaAdsConfig"/>
public sealed class AdmobMetaAdsConfigCms : ITarvikConfigCms
{
    public string? moMulAdmobMetaConfig;
}
