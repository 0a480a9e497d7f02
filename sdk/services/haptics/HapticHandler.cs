/*
 * Gates all rumble behind one number, the vibration setting. InitHapticNative starts the vibrator
 * and registers the bus handlers, which reach that number through Instance. The instance is made
 * on first use and asks the settings module for its first state; later the save event keeps it
 * current. The Play methods check the state before they hand anything to Vibrator.
 */
namespace Tarvik.Services;

/// <summary>The one way to the vibrator, under the player's vibration switch.</summary>
public sealed class HapticHandler
{
    static HapticHandler? _instance;

    public Action? onChangeState;

    int _state;

    /// <summary>
    /// After a stop the next use of Instance builds a new handler, which reads the setting again.
    /// </summary>
    static HapticHandler() => App.Stopped += () => _instance = null;

    public static HapticHandler Instance
    {
        get
        {
            if (_instance == null)
            {
                // Assigned before Init, so code that asks for Instance while the settings request
                // runs gets this object instead of starting another.
                _instance = new HapticHandler();
                _instance.Init();
            }
            return _instance;
        }
    }

    /// <summary>0 is off.</summary>
    public int State => _state;

    public static void InitHapticNative()
    {
        Vibrator.Init();
        RegisterEvents();
    }

    public static void RegisterEvents()
    {
        GameEvent.Register(HapticConst.EVENT_PLAY_DEFAULT, () => Instance.Play(HapticPatternType.LightImpact));
        GameEvent<HapticPatternType>.Register(HapticConst.EVENT_PLAY_PRESET, pattern => Instance.Play(pattern));
        GameRequest<int>.Register(HapticConst.EVENT_GET_STATE, () => Instance.State);
        GameEvent<(string Name, int Value)>.Register(HapticConst.UI_SETTINGS_EVENT_SAVE, setting =>
        {
            if (setting.Name == "vibrate")
                Instance.SetState(setting.Value);
        });
    }

    public void Init() => SetState(GameRequest<(int, int Haptic, int, int)>.Request(HapticConst.UI_SETTINGS_EVENT_GET).Haptic);

    public bool IsActive() => _state > 0;

    public void SetState(int state)
    {
        // Listeners hear only of real changes. A new handler starts at 0, so a setting of 0 read
        // by Init raises nothing.
        if (state == _state)
            return;
        _state = state;
        onChangeState?.Invoke();
    }

    public void Play(HapticPatternType presetType)
    {
        if (_state != 0)
            Vibrator.PlayPreset(HapticConst.Convert(presetType));
    }

    public void PlayWithDuration(float duration, float amplitude, float freq)
    {
        // The order changes here: Vibrator takes the duration last.
        if (_state != 0)
            Vibrator.PlayConstant(amplitude, freq, duration);
    }

    public void PlayEmphasis(float amplitude, float freq)
    {
        if (_state != 0)
            Vibrator.PlayEmphasis(amplitude, freq);
    }
}
