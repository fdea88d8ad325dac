/*
 * Translates fixed key codes into characters with the active keyboard layout, through Carbon and
 * CoreFoundation. Read fetches the layout's data once and has SignOf translate each code of the
 * three rows. KeyboardLayout looks the characters up by row and column, so the codes must stand in
 * the same order as its own keys.
 */
using System.Runtime.InteropServices;

namespace OVMod.Window.Ui;

/// <summary>Asks macOS for the letters on the keys.</summary>
internal static unsafe partial class MacKeyboard
{
    private const string Carbon = "/System/Library/Frameworks/Carbon.framework/Carbon";
    private const string Foundation = "/System/Library/Frameworks/CoreFoundation.framework/CoreFoundation";
    private const ushort ForDisplay = 3;
    private const uint WithoutDeadKeys = 1;

    /// <summary>The codes that macOS gives to the three rows of letters, each from left to right.</summary>
    private static readonly ushort[][] s_rows =
        [[12, 13, 14, 15, 17, 16, 32, 34, 31, 35], [0, 1, 2, 3, 5, 4, 38, 40, 37, 41], [6, 7, 8, 9, 11, 45, 46, 43, 47, 44]];

    /// <summary>The characters of the three rows of letters, or nothing if the active layout does not tell them.</summary>
    public static string[] Read()
    {
        try
        {
            var source = TISCopyCurrentKeyboardLayoutInputSource();
            if (source == 0)
                return [];
            // The export is the address of a variable that holds the property's key, so the key
            // must be read from there.
            var property = Marshal.ReadIntPtr(NativeLibrary.GetExport(NativeLibrary.Load(Carbon), "kTISPropertyUnicodeKeyLayoutData"));
            var data = TISGetInputSourceProperty(source, property);
            var rows = data == 0 ? [] : Array.ConvertAll(s_rows, codes => string.Concat(codes.Select(code => SignOf(CFDataGetBytePtr(data), code))));
            // The layout data belongs to the source, which is therefore released only after all
            // rows have become strings.
            CFRelease(source);
            return rows;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return [];
        }
    }

    private static char SignOf(nint layout, ushort code)
    {
        const int room = 4;
        var signs = stackalloc char[room];
        uint deadKey = 0;
        // No modifiers are passed, so letters come unshifted. A failure, or anything but a single
        // character, gives a space: it keeps later keys in their columns, and KeyboardLayout takes
        // it as no sign.
        return UCKeyTranslate(layout, code, ForDisplay, 0, LMGetKbdType(), WithoutDeadKeys, ref deadKey, room, out var length, signs) == 0 && length == 1 ? signs[0] : ' ';
    }

    [LibraryImport(Carbon)]
    private static partial nint TISCopyCurrentKeyboardLayoutInputSource();

    [LibraryImport(Carbon)]
    private static partial nint TISGetInputSourceProperty(nint source, nint key);

    [LibraryImport(Carbon)]
    private static partial byte LMGetKbdType();

    [LibraryImport(Carbon)]
    private static partial int UCKeyTranslate(
        nint layout, ushort key, ushort action, uint modifiers, uint keyboard, uint options, ref uint deadKey, nuint room, out nuint length, char* signs);

    [LibraryImport(Foundation)]
    private static partial nint CFDataGetBytePtr(nint data);

    [LibraryImport(Foundation)]
    private static partial void CFRelease(nint item);
}
