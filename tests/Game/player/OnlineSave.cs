using Tarvik.Devkit;
using Tarvik.Services;

namespace GameTests;

/// <summary>The server's data, as it comes down after a login.</summary>
static class OnlineSave
{
    /// <summary>Everything as it is here, but for what the test changes in the save.</summary>
    public static void Come(Action<CloudSave> change)
    {
        var data = AccountManager.Instance.ClientData.ToJson().JsonToObj<ClientData>()!;
        change((CloudSave)data.gameDatas!["player_save"]);
        AccountManager.Instance.UpdateDataFromServer(data);
    }
}
