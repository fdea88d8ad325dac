using System.Runtime.InteropServices;
using Raylib_cs;

namespace OVMod.Window.Ui;

/// <summary>
/// Lets Windows' input method have the keys only while a text field has the keyboard. At other times it would keep the letter
/// keys from the game.
/// </summary>
internal static unsafe class WindowsInputMethod
{
    private const uint UsualContext = 0x10, SyllableInProgress = 0x8;

    private static bool s_isOpen = true;

    public static string Composed { get; private set; } = "";

    public static void Open(bool on)
    {
        if (on == s_isOpen)
            return;
        s_isOpen = on;
        _ = ImmAssociateContextEx((nint)Raylib.GetWindowHandle(), 0, on ? UsualContext : 0);
    }

    /// <summary>Reads the syllable in progress. Returns true when it has changed.</summary>
    public static bool Read()
    {
        var window = (nint)Raylib.GetWindowHandle();
        var context = s_isOpen ? ImmGetContext(window) : 0;
        var composed = "";
        if (context != 0)
        {
            var letters = stackalloc char[64];
            var bytes = ImmGetCompositionStringW(context, SyllableInProgress, letters, 64 * sizeof(char));
            composed = new string(letters, 0, Math.Max(0, bytes / sizeof(char)));
            _ = ImmReleaseContext(window, context);
        }
        var hasChanged = composed != Composed;
        Composed = composed;
        return hasChanged;
    }

    [DllImport("imm32.dll")]
    private static extern int ImmAssociateContextEx(nint window, nint context, uint flags);

    [DllImport("imm32.dll")]
    private static extern nint ImmGetContext(nint window);

    [DllImport("imm32.dll")]
    private static extern int ImmReleaseContext(nint window, nint context);

    [DllImport("imm32.dll")]
    private static extern int ImmGetCompositionStringW(nint context, uint what, char* letters, uint bytes);
}
