namespace OVMod;

/// <summary>The options that belong to the device. They are saved in the group System, which a sign-out does not clear.</summary>
public partial class App
{
    public enum Options
    {
        GRAPHIC_LEVEL = 0,
        FRAME_RATE = 1,
        NO_SLEEP_DEVICE = 2,
        VIBRATION = 3,
        NOTIFICATION = 4,
        DEVICEID = 5,
    }

    public enum GraphicLevel { LOW = 0, MIDDLE = 1, HIGH = 2 }

    public enum FPSLevel { LOW = 0, MIDDLE = 1, HIGH = 2 }

    /// <summary>The highest grade of units and items.</summary>
    public const int MAX_GRADE = 6;

    /// <summary>The volume of sound effects, 0 to 1, whether muted or not.</summary>
    public static float FXVolume
    {
        get => Prefs.GetFloat(Prefs.Type.System, "FX_VOLUME", 1);
        set
        {
            Prefs.SetFloat(Prefs.Type.System, "FX_VOLUME", Math.Clamp(value, 0, 1));
            ApplySFX(false);
        }
    }

    /// <inheritdoc cref="FXVolume"/>
    public static float BGVolume
    {
        get => Prefs.GetFloat(Prefs.Type.System, "BG_VOLUME", 1);
        set
        {
            Prefs.SetFloat(Prefs.Type.System, "BG_VOLUME", Math.Clamp(value, 0, 1));
            ApplyBGM(false);
        }
    }

    /// <summary>Game ticks per second. Pictures are drawn at the display's own rate.</summary>
    public static int TicksPerSecond { get; private set; } = 25;

    /// <summary>Gives units a plain round shadow; set by the graphic level at the start.</summary>
    public static bool UsingSimpleShadow { get; set; }

    /// <summary>The window draws more simply than the graphic level says, because the machine is too slow.</summary>
    public static bool IsGraphicReduced { get; set; }

    /// <summary>The highest graphic level that the window can draw at present. Choosing a level lifts it, and the window tries again.</summary>
    public static int MostGraphicLevel { get; set; } = (int)GraphicLevel.HIGH;

    /// <summary>False until the player has changed the graphic level in the options.</summary>
    public static bool HasChosenGraphicLevel => Prefs.HasKey(Prefs.Type.System, nameof(Options.GRAPHIC_LEVEL));

    public static int GetGraphicLevel() => Prefs.GetInt(Prefs.Type.System, nameof(Options.GRAPHIC_LEVEL), 1);

    public static void SetGraphicLevel(int graphic)
    {
        if (graphic is < 0 or > 2)
            return;
        Prefs.SetInt(Prefs.Type.System, nameof(Options.GRAPHIC_LEVEL), graphic);
        MostGraphicLevel = (int)GraphicLevel.HIGH;
        Bus.Send(Message.UPDATE_GRAPHIC_LEVEL);
    }

    public static int GetFPSLevel() => Prefs.GetInt(Prefs.Type.System, nameof(Options.FRAME_RATE), 1);

    public static void SetFPSLevel(int fpsLevel)
    {
        if (fpsLevel is < 0 or > 2)
            return;
        Prefs.SetInt(Prefs.Type.System, nameof(Options.FRAME_RATE), fpsLevel);
        ApplyFPSLevel();
    }

    /// <summary>Whether an option is on. All are until the player switches them off.</summary>
    public static bool IsOn(string option) => Prefs.GetInt(Prefs.Type.System, option, 1) > 0;

    public static void Switch(string option, bool on) => Prefs.SetInt(Prefs.Type.System, option, on ? 1 : 0);

    public static bool IsNeverSleep => IsOn(nameof(Options.NO_SLEEP_DEVICE));

    public static void SetNeverSleep(bool neverSleep)
    {
        Switch(nameof(Options.NO_SLEEP_DEVICE), neverSleep);
        ApplyNeverSleep(false);
    }

    /// <summary>On a desktop this switches the battle camera's shake.</summary>
    public static bool UsingVibration => IsOn(nameof(Options.VIBRATION));

    public static void UseVibration(bool on) => Switch(nameof(Options.VIBRATION), on);

    public static bool IsMutedBGM
    {
        get => !IsOn("BGM_ON");
        set
        {
            Switch("BGM_ON", !value);
            ApplyBGM(false);
        }
    }

    public static bool IsMutedSFX
    {
        get => !IsOn("SFX_ON");
        set
        {
            Switch("SFX_ON", !value);
            ApplySFX(false);
        }
    }

    /// <summary>The movement stick is on the left.</summary>
    public static bool DPad4LeftHands
    {
        get => IsOn("OPTIONS_DPAD_4_LEFTHANDS");
        set => Switch("OPTIONS_DPAD_4_LEFTHANDS", value);
    }

    /// <summary>Saves the device's push token. Returns true when it has changed.</summary>
    public static bool IsUpdateDeviceID(string DeviceId)
    {
        if (Prefs.GetString(Prefs.Type.System, nameof(Options.DEVICEID)) == DeviceId)
            return false;
        Prefs.SetString(Prefs.Type.System, nameof(Options.DEVICEID), DeviceId);
        return true;
    }

    public static void ApplyFPSLevel()
    {
        TicksPerSecond = GetFPSLevel() switch { 2 => 30, 1 => 25, 0 => 20, _ => TicksPerSecond };
        Logger.Trace("FPS : " + TicksPerSecond);
    }

    /// <summary>Applies the graphic level at the start. A later change only switches the scenes' bloom.</summary>
    public static void ApplyGraphicLevel(bool isInit)
    {
        if (isInit && GetGraphicLevel() is >= 0 and <= 2 and var level)
            UsingSimpleShadow = level != 2;
    }

    /// <summary>Keeps the screen on, or leaves it to the system's own settings.</summary>
    public static void ApplyNeverSleep(bool isInit) => Engine.Screen.NeverSleeps = IsNeverSleep;

    public static void ApplyBGM(bool isInit)
    {
        if (!Audio.Manager.IsValidInstance)
            return;
        Audio.Manager.Instance!.MuteMusic(IsMutedBGM);
        Audio.Manager.Instance!.ApplyMusicVolume();
    }

    public static void ApplySFX(bool isInit)
    {
        if (!Audio.Manager.IsValidInstance)
            return;
        Audio.Manager.Instance!.MuteEffect(IsMutedSFX);
        Audio.Manager.Instance!.ApplyEffectVolume();
    }
}
