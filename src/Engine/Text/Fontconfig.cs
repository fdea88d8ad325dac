using System.Runtime.InteropServices;

namespace OVMod.Engine.Text;

/// <summary>Asks Linux desktops' font library where this computer's fonts lie. Its settings can name any folder.</summary>
internal static partial class Fontconfig
{
    private const string Library = "libfontconfig.so.1";

    /// <summary>The folders of the system's and the user's settings. Empty where the library is absent.</summary>
    public static List<string> Folders
    {
        get
        {
            List<string> folders = [];
            if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad(Library, out _))
                return folders;
            var settings = FcInitLoadConfig();
            if (settings == 0)
                return folders;
            var list = FcConfigGetFontDirs(settings);
            while (list != 0 && Marshal.PtrToStringUTF8(FcStrListNext(list)) is { } folder)
                folders.Add(folder);
            if (list != 0)
                FcStrListDone(list);
            FcConfigDestroy(settings);
            return folders;
        }
    }

    [LibraryImport(Library)]
    private static partial nint FcInitLoadConfig();

    [LibraryImport(Library)]
    private static partial nint FcConfigGetFontDirs(nint settings);

    [LibraryImport(Library)]
    private static partial nint FcStrListNext(nint list);

    [LibraryImport(Library)]
    private static partial void FcStrListDone(nint list);

    [LibraryImport(Library)]
    private static partial void FcConfigDestroy(nint settings);
}
