/*
 * Decides whether a label may be sent, testing for a blank key, a reserved key and an overlong
 * string in that order, and for user labels keeps a capped set of keys. Check changes that set, so
 * callers must serialise their calls and store UserKeys afterwards.
 */
namespace Tarvik.Analytics;

/// <summary>What a label may be. It also remembers which keys the player's labels use.</summary>
sealed class LabelGuardState
{
    const int MAX_USER_LABEL_KEYS = 20;
    const int MAX_VALUE_LENGTH = 64;

    readonly HashSet<string> _userKeys;

    public LabelGuardState(IEnumerable<string> userKeys) => _userKeys = [.. userKeys.Where(key => !string.IsNullOrEmpty(key))];

    public string[] UserKeys => [.. _userKeys];

    public LabelCheck Check(string? key, object? value, bool userScope)
    {
        if (string.IsNullOrEmpty(key))
            return LabelCheck.BlankKey;
        if (ZWireReservedKeys.IsReserved(key))
            return LabelCheck.ReservedKey;
        if (value is string { Length: > MAX_VALUE_LENGTH })
            return LabelCheck.ValueTooLong;
        if (!userScope)
            return LabelCheck.Ok;
        // Null frees the key's place. With 20 keys held, a 21st is refused while a held key still
        // passes.
        if (value is null)
            _userKeys.Remove(key);
        else if (!_userKeys.Contains(key) && _userKeys.Count >= MAX_USER_LABEL_KEYS)
            return LabelCheck.TooManyUserKeys;
        else
            _userKeys.Add(key);
        return LabelCheck.Ok;
    }
}
