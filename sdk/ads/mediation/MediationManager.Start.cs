namespace Tarvik.Ads;

// Which network serves this run.
public sealed partial class MediationManager
{
    TarvikMaxService? _mediationMax;

    /// <summary>Valid once the run's network was chosen.</summary>
    public MediationType CurrentMediationType { get; private set; }

    public TarvikMaxService MediationMax => _mediationMax ??= new TarvikMaxService();

    /// <summary>The bid floors and the script that decide how this run loads are known.</summary>
    public static bool LuaDecided => false;

    /// <summary>The network of this run.</summary>
    public IAdsService GetAdsService() => MediationMax;

    /// <summary>Where the settings leave the start to the game.</summary>
    public void InitMediation()
    {
    }
}
