namespace Tarvik.Services.RemoteConfig;

/// <summary>Asks the gateway for its values, once at the start and on request. A failure leaves the last answer in use, without a word.</summary>
public sealed class ZConfigInitService(IZConfigRepository configRepository, ZCentralUserParamService userParams, IZAppInfoRepository app)
    : MySingleton<ZConfigInitService>, IInit
{
    const string Path = "/gruthgateway/abtestingservice/sdk-request/get-config";

    static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    readonly AtomicRef<bool> _fetching = new();

    /// <summary>After new values were stored, on the thread that brought them.</summary>
    public event Action? OnUpdateFromNet;

    /// <summary>It succeeds only once everyone has the new values.</summary>
    public ExecState InitState { get; private set; }

    /// <summary>True from just before the first <see cref="OnUpdateFromNet"/> on, for whoever comes too late for that.</summary>
    public bool HasNewValues { get; private set; }

    /// <summary>The other services don't wait for the answer: until it comes, the last run's values hold.</summary>
    public Task Init(CancellationToken cancellationToken)
    {
        InitState = ExecState.Processing;
        // The start-up's own token ends with this step.
        _ = FirstFetch(MainGameObj.Instance.DestroyToken);
        return Task.CompletedTask;
    }

    /// <summary>True when new values were stored; false also when a fetch is under way.</summary>
    public async Task<bool> TryFetch(CancellationToken cancellationToken)
    {
        if (!_fetching.CompareAndSet(false, true))
            return false;
        try
        {
            bool fetched = await FetchAndApply(cancellationToken).ConfigureAwait(false);
            if (fetched)
                InitState = ExecState.Succeed;
            return fetched;
        }
        finally
        {
            _fetching.Value = false;
        }
    }

    async Task FirstFetch(CancellationToken hostGone) =>
        InitState = await TryFetch(hostGone).ConfigureAwait(false) ? ExecState.Succeed : ExecState.Failed;

    async Task<bool> FetchAndApply(CancellationToken cancellationToken)
    {
        if (ServerAddress.Parse(SdkSettings.Current.remoteConfigHost) is not { } host || !Reachability.Of(host))
            return false;
        try
        {
            configRepository.Save(await RequestConfig(new Uri(host, Path), cancellationToken).ConfigureAwait(false));
        }
        catch (Exception)
        {
            return false;
        }
        HasNewValues = true;
        try
        {
            OnUpdateFromNet?.Invoke();
        }
        catch (Exception)
        {
            // The values are stored all the same.
        }
        return true;
    }

    async Task<ConfigResponse> RequestConfig(Uri address, CancellationToken cancellationToken)
    {
        var request = new PostRequest(address.AbsoluteUri) { Timeout = Patience }.SetJsonBody(PrepareConfigRequest());
        var response = await request.Execute(cancellationToken).ConfigureAwait(false);
        return await response.SuccessObj<ConfigResponse>().ConfigureAwait(false) ?? throw new InvalidDataException("The gateway's answer is empty.");
    }

    ConfigRequest PrepareConfigRequest() => new()
    {
        runningAbTesting = configRepository.RunningAbTesting,
        packageName = app.PackageName,
        abTestingConfigs = configRepository.TestingConfigs,
        campaignMeta = configRepository.CampaignMeta,
        properties = userParams.GetUserParams(),
    };
}

/// <summary>A module that needs other values once it is known where the player came from derives a service from this.</summary>
public abstract class ARefetchConfigAfterMmp : IMySingleton;

/// <summary>Fetches again when the attribution has answered, for those who asked for it.</summary>
[NoLazy]
public sealed class ConfigRefetchAfterMmpService(ZConfigInitService intake, ARefetchConfigAfterMmp[] optIns)
    : MySingleton<ConfigRefetchAfterMmpService>, IPostConstruct
{
    public const string TARVIK_MMP_STARTED = "tarvik_mmp_started";

    public void OnPostConstruct()
    {
        if (optIns.Length > 0)
            GameEvent.Register(TARVIK_MMP_STARTED, () => new WaitInit(Refetch).Schedule());
    }

    void Refetch() => _ = intake.TryFetch(CancellationToken.None);
}
