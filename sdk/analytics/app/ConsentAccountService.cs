namespace Tarvik.Analytics;

public sealed class ZConsentApi(ConsentAccountService service)
{
    public void OnPrompt(PromptPermission permission, PromptKind kind, PromptTrigger? trigger = null, SoftResult? softResult = null) =>
        service.Prompt(permission, kind, trigger, softResult, null);
}

public sealed class ZAccountApi(ConsentAccountService service)
{
    public void SetLinkedProviders(AccountProvider[]? providers) => service.SetLinkedProviders(providers);
}

public sealed class ConsentAccountService : MySingleton<ConsentAccountService>
{
    public List<string>? LinkedProvidersWire => null;

    public void Prompt(
        PromptPermission permission, PromptKind kind, PromptTrigger? trigger, SoftResult? softResult, SystemResult? systemResult)
    {
    }

    public void SetLinkedProviders(AccountProvider[]? providers) { }
}
