using System.Globalization;
using KeraLua;

namespace Tarvik.Ads;

/// <summary>Between the game's values and a script's. All of it is raw: none of the script's code runs by it.</summary>
static class LuaValues
{
    // Up to here, every whole number is exact in either form.
    const double LargestWhole = 1L << 53;

    /// <summary>In the table on top. None takes the field away.</summary>
    public static void Set(this Lua lua, string key, object? value)
    {
        lua.PushString(key);
        lua.Push(value);
        lua.RawSet(-3);
    }

    /// <summary>Puts the field of the table on top above it.</summary>
    public static LuaType Get(this Lua lua, string key)
    {
        lua.PushString(key);
        return lua.RawGet(-2);
    }

    /// <summary>None for what's no text.</summary>
    public static string? Text(this Lua lua, int index) => lua.Type(index) switch
    {
        LuaType.String => lua.ToString(index, false),
        LuaType.Number => lua.ToNumber(index).ToString(CultureInfo.InvariantCulture),
        _ => null,
    };

    /// <summary>0 for what's no number.</summary>
    public static double Number(this Lua lua, int index)
    {
        double number = lua.Type(index) switch
        {
            LuaType.Number => lua.ToNumber(index),
            LuaType.String when double.TryParse(lua.ToString(index, false), CultureInfo.InvariantCulture, out double parsed) => parsed,
            _ => 0,
        };
        return double.IsFinite(number) ? number : 0;
    }

    static void Push(this Lua lua, object? value)
    {
        switch (value)
        {
            case null:
                lua.PushNil();
                break;
            case string text:
                lua.PushString(text);
                break;
            case bool yes:
                lua.PushBoolean(yes);
                break;
            case DateTime time:
                lua.Push((time.ToUniversalTime() - DateTime.UnixEpoch).TotalSeconds);
                break;
            case int or long or float or double or decimal or short or byte or uint or ulong:
                lua.Push(Convert.ToDouble(value, CultureInfo.InvariantCulture));
                break;
            default:
                lua.PushString(Convert.ToString(value, CultureInfo.InvariantCulture));
                break;
        }
    }

    /// <summary>Scripts are written for a Lua with one kind of number, whose 2 isn't printed as 2.0.</summary>
    static void Push(this Lua lua, double number)
    {
        if (number == Math.Floor(number) && Math.Abs(number) <= LargestWhole)
            lua.PushInteger((long)number);
        else
            lua.PushNumber(number);
    }
}
