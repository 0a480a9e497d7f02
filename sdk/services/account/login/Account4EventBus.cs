namespace Tarvik.Services;

/// <summary>Tells modules that don't know the account how each login came out.</summary>
public static class Account4EventBus
{
    /// <summary>A bool event.</summary>
    public const string LOGIN = "tarvik.modules.account.login";

    public static void Initialize() => AccountManager.Instance.OnLoginEvent += OnLogin;

    public static void OnLogin(bool success) => GameEvent<bool>.Emit(LOGIN, success);
}
